/*
 * Plays a list of textures on an image by measuring how long the current frame has been up and
 * moving on when its time has run out. The list is shared between clips and never altered in
 * place: an edit builds a new list for this clip alone. The frames' own times belong to the clip,
 * and their list may be shorter than that of the textures.
 */
#include "platform/display/frame_clip.h"

#include <algorithm>

#include "platform/core/error.h"

namespace {

constexpr double SHORTEST_FRAME = 0.001;

}  // namespace

// The base class is built before `frames_`, so `textures` still holds its list when the first
// picture is read from it.
FrameClip::FrameClip(Frames textures, double fps)
    : Image(textures->empty() ? nullptr : textures->front()),
      frames_(std::move(textures)),
      fps_(fps) {}

double FrameClip::duration(int frame) const {
    // The lower limit keeps every frame longer than nothing, so the loop in `advanceTime` uses up
    // its time even when frames are given tiny durations.
    const auto index = static_cast<size_t>(frame);
    const double own = index < durations_.size() ? durations_[index] : 0;
    return std::max(own > 0 ? own : 1 / fps_, SHORTEST_FRAME);
}

void FrameClip::show() {
    if (!frames_->empty()) setTexture((*frames_)[static_cast<size_t>(frame_)]);
}

void FrameClip::setCurrentFrame(int frame) {
    // The lower bound is applied last: an empty film has -1 as its last index, and that becomes 0.
    frame_ = std::max(0, std::min(frame, numFrames() - 1));
    time_ = 0;
    show();
}

void FrameClip::setFps(double fps) {
    // Written as a negation so that NaN is refused too.
    if (!(fps > 0))
        throw RangeError("A film can't run at " + std::to_string(fps) + " frames a second");
    fps_ = fps;
}

void FrameClip::stop() {
    playing_ = false;
    setCurrentFrame(0);
}

void FrameClip::setFrameDuration(int frame, double seconds) {
    if (frame < 0 || frame >= numFrames()) throw RangeError("No frame " + std::to_string(frame));
    durations_.resize(frames_->size());
    durations_[static_cast<size_t>(frame)] = seconds;
}

void FrameClip::insertFrame(int index, Ref<Texture> texture, double seconds) {
    if (index < 0 || index > numFrames()) throw RangeError("No place " + std::to_string(index));
    std::vector<Ref<Texture>> frames = *frames_;
    // Fills up to the old count first, so that the new time lands at the same index as the new
    // texture.
    durations_.resize(frames.size());
    frames.insert(frames.begin() + index, std::move(texture));
    durations_.insert(durations_.begin() + index, seconds);
    frames_ = std::make_shared<const std::vector<Ref<Texture>>>(std::move(frames));
    // The count already includes the new frame. With frame 2 showing, an insertion at 1 makes it
    // 3, which is the same picture; in a film that was empty, the index stays 0.
    if (frame_ >= index && numFrames() > 1) ++frame_;
    show();
}

void FrameClip::reverseFrames() {
    durations_.resize(frames_->size());
    std::reverse(durations_.begin(), durations_.end());
    frames_ = std::make_shared<const std::vector<Ref<Texture>>>(frames_->rbegin(), frames_->rend());
    // Of five frames, number 1 becomes number 3. The picture is the same, so nothing has to be
    // shown anew.
    frame_ = std::max(0, numFrames() - 1 - frame_);
}

void FrameClip::advanceTime(double seconds) {
    if (!playing_) return;
    Turn turn;
    const int before = frame_;
    time_ += seconds;
    while (playing_) {
        if (numFrames() > 0) {
            const double length = duration(frame_);
            if (time_ < length - SAME_MOMENT) break;
            if (frame_ + 1 < numFrames()) {
                // What is left over counts for the next frame: 0.25 s at 10 frames a second passes
                // two frames and leaves 0.05 s. The tolerance above can make the difference
                // slightly negative, hence the limit.
                time_ = std::max(time_ - length, 0.0);
                ++frame_;
                continue;
            }
            if (loop_) {
                time_ = std::max(time_ - length, 0.0);
                frame_ = 0;
            } else {
                time_ = length;
            }
        }
        playing_ = loop_ && numFrames() > 0;
        // Listeners of `completed` may show another frame, or play the film once more.
        show();
        // Taken before the listeners run: if one of them calls `play()`, the film goes on with the
        // next `advanceTime`, not with the rest of this step.
        const bool over = !playing_;
        completed.dispatch();
        if (over) return;
    }
    if (frame_ != before) show();
}

const PropertyTable* FrameClip::properties() const {
    using T = FrameClip;
    static const PropertyTable table =
        PropertyTable(Image::properties())
            .add<&T::fps, &T::setFps>("fps")
            .add<&T::loop, &T::setLoop>("loop")
            .add<&T::currentFrame, &T::setCurrentFrame>("currentFrame");
    return &table;
}
