#pragma once

#include "screens/model/displayAnimation/animation_state.h"
#include "screens/model/displayAnimation/cached_skeleton.h"

namespace model::displayAnimation {

/// A figure on bones. Until its files are there it is an empty place that remembers what to play.
class SkeletonDisplayAnimation final : public IDisplayAnimation {
public:
    SkeletonDisplayAnimation(Ref<Clock> clock, Ref<CachedSkeleton> skeleton);
    void init() override;

    Ref<ITrigger> ready() const override { return ready_; }
    DisplayObject* displayObject() const override;

    std::vector<std::string> animationsList() const override;
    Ref<IAnimationState> playAnimation(const std::string& name, bool loop) override;
    Ref<IAnimationState> pushAnimationToStack(const std::string& name) override;
    void completeCurrentState() override;

    void play() override;
    void pause() override;

    std::vector<std::string> skinsList() const override;
    void setSkin(const std::string& name) override;

    std::vector<std::string> getAnimationPoints() const override;
    Ref<DisplayPoint> getAnimationPoint(const std::string& name) const override;

    /// Whoever waits for what was played is told that it is over.
    void release() override;

protected:
    void onDestroy() override { release(); }

private:
    class Place;
    class BonePoint;

    void install();
    Ref<IAnimationState> start(const std::string& name, bool loop);
    void put(const Ref<AnimationState>& state);
    void completed();
    void finishStack();

    const Ref<Clock> clock_;
    Ref<CachedSkeleton> source_;  // none once it is released
    const Ref<Place> place_;
    Ref<Skeleton> figure_;
    bool playing_ = true;
    const Ref<ReleasebleTrigger> ready_ = make<ReleasebleTrigger>(false);

    Ref<AnimationState> current_;
    std::vector<Ref<AnimationState>> stack_;
};

}  // namespace model::displayAnimation
