#pragma once

#include "board/animations/core/composite_animations.h"
#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// The barberry bush, which ripens with each hit.
class BarbarisView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// Grows into the stage that the hit leaves. `onComplete` is called at once.
    void updateStateAfterDestroy(DestroyerType, const DestroyTarget& target,
                                 const Callback& onComplete = {});

    DisplayObject* displayObject() const override;
    void release() override;

private:
    void createImage(bool centred) override;
    void showStage();
    void grow();
    void takeOff();

    Ref<BaseFrameClip> growth_;
};

/// Berries pop out of a ripe bush and fly to the cells whose items they replace, and the bush
/// begins anew. The cell views take the berries for their items while this is made.
class BarbarisGameItemCreationAnimation final : public ParallelAnimation {
public:
    BarbarisGameItemCreationAnimation(const GameItemCreationPlan& plan, IAnimationFactory& factory);
};

/// The barberry bush ripens by one stage, or begins anew.
class BarbarisDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override {
        viewAs<BarbarisView>().updateStateAfterDestroy(node_.destroyerType, target_,
                                                       later([this] { report(); }));
    }
};

}  // namespace view::games
