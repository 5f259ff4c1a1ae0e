#pragma once

#include "board/package.h"
#include "platform/core/context.h"
#include "platform/display/display_object.h"
#include "utils/trigger/trigger.h"

namespace match3 {
class EnergyAccumulator;
}

namespace view::games {

class GameView;

/// The blender in the corner that fills with the energy of bombs. It fills when the bombs are seen
/// to go off, not when the model counts them: each change waits its turn in the animation queue.
///
/// While the game screen is shown, the container gives it.
class EnergyMediator final : public Mediator {
public:
    /// The scale of a full gauge, and of the blenders that leave it.
    static constexpr double FULL_SCALE = 1.45;

    explicit EnergyMediator(Inject in);
    void init() override;

    /// Where new blenders set off, and the layer through which they fly.
    DisplayObject& energyDisplayObject() const;
    Container& energyFlyAnimationContainer() const;

    /// The gauge stays as it is until all handles are released, and then catches up at once.
    Ref<ISuspended> suspendUpdate(Object* owner) { return frozen_->suspend(owner); }

protected:
    void onDestroy() override;

private:
    void follow();
    void check(bool inTurn);
    void update(int from, int to);

    Injector& injector_;
    Ref<GameView> view_;
    Ref<IAnimationFactory> factory_;
    Ref<EnergyAccumulator> energy_;
    Ref<model::displayAnimation::IDisplayAnimation> gauge_;
    /// The gauge's animations at rest, and those that lead from one stage to the next.
    std::vector<std::string> stages_;
    std::vector<std::string> fills_;
    /// The stage to which the gauge was last sent.
    int stage_ = 0;
    Ref<IAnimation> steps_;
    const Ref<SuspendedTrigger> frozen_ = make<SuspendedTrigger>(true);
};
using IEnergyStatusView = EnergyMediator;

}  // namespace view::games
