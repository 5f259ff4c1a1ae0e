#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"
#include "view/games/components/game_component_view.h"
#include "view/games/components/moving_down/snail_animation.h"

namespace view::games {

/// A snail on its way down. It draws into its shell for each fall.
class SnailView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    void setState(SnailState state, Callback onComplete = {});

    DisplayObject* displayObject() const override { return defaultAnimationAs<SnailAnimation>(); }
    bool hasOnMoveStartAction() const override { return true; }
    bool hasOnCompleteMoveAction() const override { return true; }
    void onMoveStartAction(Callback onComplete = {}) override;
    void onMoveCompleteAction(Callback onComplete = {}) override;
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType, const DestroyTarget&) override;

private:
    void createImage(bool centred) override;

    bool leaving_ = false;
};

/// It drops through its exit and off the screen; then the queue goes on, while it flies to its goal
/// and looks about there for a moment.
class SnailDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
    void flyUp();
    void arrive();
};

}  // namespace view::games
