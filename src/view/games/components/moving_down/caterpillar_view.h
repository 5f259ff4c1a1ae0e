#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"
#include "view/games/components/game_component_view.h"
#include "view/games/components/moving_down/caterpillar_animation.h"

namespace view::games {

/// A caterpillar on its way down, in a cocoon that grows with each move.
class CaterpillarView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// `level` counts the stages that are not wrapped yet.
    void setState(CaterpillarState state, int level, Callback onComplete = {});

    DisplayObject* displayObject() const override {
        return defaultAnimationAs<CaterpillarAnimation>();
    }
    bool hasOnMoveStartAction() const override { return true; }
    bool hasOnCompleteMoveAction() const override { return true; }
    void onMoveStartAction(Callback onComplete = {}) override;
    void onMoveCompleteAction(Callback onComplete = {}) override;
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType,
                                                const DestroyTarget& target) override;

private:
    void createImage(bool centred) override;

    bool leaving_ = false;
};

/// Its cocoon grows or is torn. At an exit it leaps for joy and flies to its goal; one that is
/// wrapped up before it gets there becomes a butterfly and flutters off.
class CaterpillarDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
};

}  // namespace view::games
