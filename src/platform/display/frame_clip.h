#pragma once

#include <memory>
#include <vector>

#include "platform/display/clock.h"
#include "platform/display/images.h"

/// A film of textures. It moves while it is on a clock and plays; until then it shows its first
/// frame. A film without any frame is over at once.
class FrameClip : public Image, public IAnimatable {
public:
    /// Clips of one kind share their list of textures, so a clip is cheap.
    using Frames = std::shared_ptr<const std::vector<Ref<Texture>>>;

    explicit FrameClip(std::vector<Ref<Texture>> textures, double fps = 12)
        : FrameClip(std::make_shared<const std::vector<Ref<Texture>>>(std::move(textures)), fps) {}
    explicit FrameClip(Frames textures, double fps = 12);

    int numFrames() const { return static_cast<int>(frames_->size()); }
    int currentFrame() const { return frame_; }
    /// Shows the frame from its start; beyond the last means the last.
    void setCurrentFrame(int frame);
    double fps() const { return fps_; }
    void setFps(double fps);
    bool loop() const { return loop_; }
    void setLoop(bool loop) { loop_ = loop; }

    /// Goes on from the current frame, also when that is the last one.
    void play() { playing_ = true; }
    void pause() { playing_ = false; }
    /// Back to the first frame.
    void stop();
    /// False as soon as the last frame's own time has run out.
    bool playing() const { return playing_; }

    /// Frames without a time of their own last 1 / fps.
    void setFrameDuration(int frame, double seconds);
    void insertFrame(int index, Ref<Texture> texture, double seconds = 0);
    /// The current picture stays, and the film runs from there to what was its start.
    void reverseFrames();

    /// At the end of every run, looping or not.
    Signal<> completed;

    void advanceTime(double seconds) override;
    const PropertyTable* properties() const override;

private:
    double duration(int frame) const;
    void show();

    Frames frames_;
    std::vector<double> durations_;  // 0 or missing: 1 / fps
    double fps_;
    double time_ = 0;  // since the current frame came up
    int frame_ = 0;
    bool loop_ = true;
    bool playing_ = false;
};
