#pragma once

#include "board/animations/core/composite_animations.h"
#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/creatures/skeletal_creature_view.h"
#include "match3/components/barriers/spider.h"

namespace view::games {

/// A spider: it waits, throws its web, or sees stars after a hit.
class SpiderView final : public SkeletalCreatureView {
public:
    using SkeletalCreatureView::SkeletalCreatureView;

    SpiderState currentState() const { return state_; }
    /// `onComplete` is called when the change has played; at once for a stun, which lasts.
    void setState(SpiderState state, Callback onComplete = {});

private:
    void createImage(bool centred) override;
    std::string idleAnimation() const override { return animation("active"); }
    /// The name of an animation for this size of spider.
    std::string animation(const std::string& name) const;
    void enter(SpiderState state, Callback onComplete);

    SpiderState state_ = SpiderState::DEFAULT;
};

using ISpiderView = SpiderView;

/// A spider takes a swing and throws its web at a cell. When the web gets there, it shrinks into
/// the chain that appears or thickens.
class CreateChainBySpiderAnimation final : public SerialAnimation {
public:
    CreateChainBySpiderAnimation(GameComponentView& chain, Ref<IAnimation> appearance,
                                 const GameComponent& spider, IAnimationFactory& factory);

    void start(Completed onComplete = {}) override;

private:
    Ref<GameComponentView> chain_;
    Ref<IAnimation> appearance_;
    Ref<SpiderView> spider_;
    IAnimationFactory& factory_;
};

/// A spider is stunned, or comes to itself again.
class SpiderDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override {
        viewAs<SpiderView>().setState(
            Spider::getStateByLevel(target_.targetComponentLevelAfterDestroy));
        report();
    }
};

}  // namespace view::games
