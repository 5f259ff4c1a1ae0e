#pragma once

#include "board/animations/component_default_animation.h"
#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

enum class SnailState : uint8_t {
    DEFAULT,     // looks about, without end
    PRE_DROP,    // draws into its shell and stays there
    AFTER_DROP,  // lands and comes out again
};

/// The snail itself. It shows nothing until it is given a state.
class SnailAnimation final : public ComponentStatesAnimation {
public:
    SnailAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                   bool centred = true)
        : ComponentStatesAnimation(params.componentType, FILMS, factory, centred) {}

    void setState(SnailState state, std::function<void()> onComplete = {}) {
        showFilm(static_cast<size_t>(state), std::move(onComplete));
    }

private:
    static constexpr Film FILMS[] = {
        {"default", true, 6}, {"pre_drop", false, 24}, {"after_drop", false, 15}};
};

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

/// A snail drops through its exit and off the screen; then the queue goes on, while the snail flies
/// to its goal and looks about there for a moment.
class SnailDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
    void flyUp();
    void arrive();
};

}  // namespace view::games
