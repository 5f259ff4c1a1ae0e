/*
 * Plays the animations of a skeleton whose files may arrive later. Until `install` runs, `put`
 * only records in `current_` what should play; `install` then takes a figure from `source_`,
 * starts it and shows it. `stack_` holds what was interrupted by pushed animations, and
 * `completed` goes back to it. Handlers called through `finish` may play, push or release in their
 * turn, so members are changed before such a call and checked again after it. A null `source_`
 * marks an animation that is released.
 */
#include "screens/model/displayAnimation/skeleton_display_animation.h"

#include <algorithm>

#include "utils/trigger/on_triggered.h"

namespace model::displayAnimation {

/// Holds the figure. Its size is that of the first pose, so that what is placed by it stands still.
class SkeletonDisplayAnimation::Place final : public Container {
public:
    explicit Place(SkeletonDisplayAnimation* animation) : animation_(animation) {}

    void show(const Ref<Skeleton>& figure) {
        bounds_ = figure->ownBounds();
        addChild(figure);
    }
    /// What the figure is shown in may end before anybody releases it.
    void dispose() override {
        // `release` disposes of the place and this calls `release`; the check here and the one on
        // `source_` there end the circle.
        if (disposed()) return;
        Container::dispose();
        if (animation_) animation_->release();
    }

protected:
    Rectangle boundsUnder(const Matrix& transform) const override {
        return transform.bounds(bounds_);
    }

private:
    // Weak, because the animation owns its place: a `Ref` back would keep both alive.
    const Weak<SkeletonDisplayAnimation> animation_;
    Rectangle bounds_;
};

/// Follows a bone. When the figure has gone it stays where it was last seen.
class SkeletonDisplayAnimation::BonePoint final : public DisplayPoint {
public:
    BonePoint(const SkeletonDisplayAnimation* animation, int bone)
        : animation_(animation), bone_(bone) {}

    double x() const override { return place().x; }
    double y() const override { return place().y; }

private:
    const Point& place() const {
        // Each read refreshes the stored point while there is a figure, so the last one read is
        // what remains afterwards.
        if (animation_ && animation_->figure_) {
            place_ = animation_->figure_->bone(bone_).apply({0, 0});
        }
        return place_;
    }

    const Weak<const SkeletonDisplayAnimation> animation_;
    const int bone_;
    mutable Point place_;
};

SkeletonDisplayAnimation::SkeletonDisplayAnimation(Ref<Clock> clock, Ref<CachedSkeleton> skeleton)
    : clock_(std::move(clock)), source_(std::move(skeleton)), place_(make<Place>(this)) {}

void SkeletonDisplayAnimation::init() {
    onTriggered(this, source_->ready(), [this] { install(); });
}

DisplayObject* SkeletonDisplayAnimation::displayObject() const {
    return place_.get();
}

void SkeletonDisplayAnimation::install() {
    if (!source_) return;
    figure_ = source_->create();
    figure_->completed.add(this, [this] { completed(); });
    figure_->happened.add(this, [this](const std::string& event) {
        // The extra `Ref` keeps the state alive while its handlers run, since one of them may
        // replace `current_`.
        if (current_) Ref(current_)->happened(event);
    });
    const std::vector<std::string>& names = source_->animations();
    // What was asked for during loading comes first. It is already current, so `put` finishes
    // nothing and just starts the figure on it.
    if (current_) {
        put(current_);
    } else if (!names.empty()) {
        const bool idle = std::ranges::find(names, "idle") != names.end();
        playAnimation(idle ? "idle" : names.front(), true);
    }
    // `pause` may have been called before there was a figure.
    if (playing_) clock_->add(figure_);
    place_->show(figure_);
    // Comes last, so that whoever waited finds the figure playing and in its place.
    ready_->release();
}

// ---- What it plays.

std::vector<std::string> SkeletonDisplayAnimation::animationsList() const {
    return figure_ ? source_->animations() : std::vector<std::string>();
}

Ref<IAnimationState> SkeletonDisplayAnimation::playAnimation(const std::string& name, bool loop) {
    if (source_) finishStack();
    return start(name, loop);
}

Ref<IAnimationState> SkeletonDisplayAnimation::pushAnimationToStack(const std::string& name) {
    // The interrupted state is moved without `finish`, as it will be played again. With A playing,
    // pushing B and then C leaves A, B here; when C ends B starts over, and after it A.
    if (source_ && current_) stack_.push_back(std::exchange(current_, nullptr));
    return start(name, false);
}

Ref<IAnimationState> SkeletonDisplayAnimation::start(const std::string& name, bool loop) {
    const auto state = make<AnimationState>(name, loop);
    put(state);
    // Whoever heard that something else is over may have released the figure.
    if (!source_) return make<TimeoutAnimationState>();
    return state;
}

void SkeletonDisplayAnimation::put(const Ref<AnimationState>& state) {
    if (current_ && current_ != state) {
        // Cleared before `finish`, so that anything found in `current_` afterwards was put there
        // by a handler.
        std::exchange(current_, nullptr)->finish();
        // Whoever heard of it may have played something at once: that was asked for before this.
        if (current_) state->overrule(current_);
    }
    if (!source_) return;
    current_ = state;
    // Without a figure the state waits in `current_` for `install`.
    if (!figure_) return;
    figure_->play(source_->nameOfArtist(state->name()), state->loop());
    figure_->advanceTime(0);
}

void SkeletonDisplayAnimation::completed() {
    const Ref<AnimationState> done = current_;
    if (!done) return;
    // What is pushed from here on doesn't go back to something that is over.
    if (!done->loop()) current_ = nullptr;
    done->finish();
    // A handler has started something else or released the animation, so there is nothing to
    // resume.
    if (current_ || !source_) return;
    if (stack_.empty()) {
        // Nothing to go back to: the finished state stays current, and a later push will return to
        // it.
        current_ = done;
        return;
    }
    const Ref<AnimationState> before = stack_.back();
    stack_.pop_back();
    put(before);
}

void SkeletonDisplayAnimation::completeCurrentState() {
    if (current_) Ref(current_)->finish();
}

void SkeletonDisplayAnimation::finishStack() {
    // Taken out first, so that handlers which push fill a new `stack_` and don't disturb this
    // loop. The last one pushed is finished first.
    std::vector<Ref<AnimationState>> stack = std::exchange(stack_, {});
    for (; !stack.empty(); stack.pop_back()) stack.back()->finish();
}

void SkeletonDisplayAnimation::play() {
    // The flag is kept even without a figure, for `install`. Returning early keeps a figure from
    // being added to the clock twice.
    if (std::exchange(playing_, true)) return;
    if (figure_) clock_->add(figure_);
}

void SkeletonDisplayAnimation::pause() {
    if (!std::exchange(playing_, false)) return;
    if (figure_) clock_->remove(figure_.get());
}

// ---- What it looks like.

std::vector<std::string> SkeletonDisplayAnimation::skinsList() const {
    std::vector<std::string> names;
    if (!figure_) return names;
    for (const SkeletonData::Skin& each : figure_->data().skins()) {
        if (each.name != "default") names.push_back(each.name);
    }
    return names;
}

void SkeletonDisplayAnimation::setSkin(const std::string& name) {
    // Call it once the figure is ready: unlike an animation, a skin isn't remembered for
    // `install`.
    if (figure_) figure_->setSkin(name);
}

std::vector<std::string> SkeletonDisplayAnimation::getAnimationPoints() const {
    std::vector<std::string> names;
    if (!figure_) return names;
    for (const SkeletonData::Bone& each : figure_->data().bones()) names.push_back(each.name);
    return names;
}

Ref<DisplayPoint> SkeletonDisplayAnimation::getAnimationPoint(const std::string& name) const {
    // Also -1 before the figure is there, so points are to be asked for after `ready`.
    const int bone = figure_ ? figure_->data().boneNamed(name) : -1;
    return bone < 0 ? nullptr : make<BonePoint>(this, bone);
}

void SkeletonDisplayAnimation::release() {
    // Cleared before all else: a second call returns at once, and handlers below meet an animation
    // that is already released.
    const Ref<CachedSkeleton> source = std::exchange(source_, nullptr);
    if (!source) return;
    // A handler may drop the last `Ref` to this object, so one is held to the end, unless it is
    // being destroyed already.
    const Ref<SkeletonDisplayAnimation> self(destroyed() ? nullptr : this);
    // Needs `figure_` still set, to take it off the clock.
    pause();
    const Ref<Skeleton> figure = std::exchange(figure_, nullptr);
    place_->removeFromParent();
    place_->dispose();
    if (const auto current = std::exchange(current_, nullptr)) current->finish();
    finishStack();
}

}  // namespace model::displayAnimation
