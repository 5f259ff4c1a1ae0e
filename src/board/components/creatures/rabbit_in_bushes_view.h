#pragma once

#include "board/animations/component_default_animation.h"
#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// Now and then the rabbit peeps out of its bush.
class RabbitInBushesDefaultAnimation final : public PeriodicallyRepeatFrameClipAnimation,
                                             public IComponentDefaultAnimation {
public:
    RabbitInBushesDefaultAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                                   bool centred = true);

    DisplayObject& displayObject() override { return *this; }

private:
    void preStartAction() override;

    IAnimationFactory& factory_;
};

/// A bush of up to three layers. A rabbit in the last one gives itself away now and then.
class RabbitInBushesView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    bool hasHiddenRabbit() const { return hasHiddenRabbit_; }
    /// It hops into the bush, or out of it.
    void showRabbit(Callback onComplete = {}) { hop(true, std::move(onComplete)); }
    void hideRabbit(Callback onComplete = {}) { hop(false, std::move(onComplete)); }

    DisplayObject* displayObject() const override;
    /// The rabbits' manager only lets one in or out; other hits cost a layer.
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType destroyer,
                                                const DestroyTarget& target) override;
    void release() override;

private:
    void createImage(bool centred) override;
    void showBush();
    void hop(bool in, Callback onComplete);
    void endHop();
    void takeOff();

    bool hasHiddenRabbit_ = false;
    Ref<BaseFrameClip> hop_;
    Callback onHopComplete_;
};

using IRabbitInBushesView = RabbitInBushesView;

/// A bush loses a layer, and with the last one the rabbit in it is caught. Or a rabbit changes
/// bushes: it shows in the new one when it has left the old one.
class RabbitInBushesDestroyAnimation final : public MultilevelComponentDestroyAnimation {
public:
    using MultilevelComponentDestroyAnimation::MultilevelComponentDestroyAnimation;

private:
    void play() override;
    void letOut();
    void letIn();
    void catchRabbit();
    void end();
};

}  // namespace view::games
