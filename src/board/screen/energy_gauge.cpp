/*
 * Turns the number of energy units into a chain of gauge animations: the fills from the old stage
 * to the new one, then a loop. check() works out the stages as soon as the number changes, and
 * update() plays them when the queue gets there. As stage_ moves on in check() already, changes
 * that wait in the queue join end to end. While the gauge is frozen check() does nothing, and the
 * thaw makes up for it without the queue.
 */
#include "board/screen/energy_gauge.h"

#include <algorithm>

#include "board/animations/animation_factory.h"
#include "board/animations/animation_queue.h"
#include "board/screen/game_view.h"
#include "match3/energy/energy_accumulator.h"
#include "screens/model/displayAnimation/display_animation.h"
#include "ui/game_gui.h"
#include "utils/binding/value_handle.h"

namespace view::games {
namespace {

using model::displayAnimation::IDisplayAnimation;

/// One animation of the gauge. One that loops is complete at once.
class EnergyStatusAnimation final : public CommandAnimation {
public:
    EnergyStatusAnimation(int stage, IDisplayAnimation& gauge, std::string name, bool loop,
                          double scale, IAnimationFactory& factory)
        : stage_(stage),
          gauge_(gauge),
          name_(std::move(name)),
          loop_(loop),
          scale_(scale),
          factory_(factory) {}

private:
    void execute() override {
        if (stage_ > 0) {
            factory_.eventDispatcher().dispatchEvent(GameEventType::ENERGY_ADD,
                                                     GameEventTargetType::BLENDER);
        }
        gauge_.displayObject()->setScale(scale_);
        gauge_.play();
        const auto state = gauge_.playAnimation(name_, loop_);
        if (loop_) return complete();
        state->onComplete(this, [this] { complete(); });
    }

    int stage_;
    IDisplayAnimation& gauge_;
    std::string name_;
    bool loop_;
    double scale_;
    IAnimationFactory& factory_;
};

// The place in the list serves as the stage's number, and the order is alphabetical: "stage10"
// would come before "stage2".
std::vector<std::string> animationsOf(const IDisplayAnimation& figure, std::string_view prefix) {
    std::vector<std::string> names = figure.animationsList();
    std::erase_if(names, [&](const std::string& each) { return !each.starts_with(prefix); });
    std::ranges::sort(names);
    return names;
}

}  // namespace

EnergyMediator::EnergyMediator(Inject in)
    : injector_(in.injector()), view_(in), factory_(in), energy_(in) {}

void EnergyMediator::init() {
    injector_.map<EnergyMediator>().toValue(this);
    gauge_ = factory_->getDisplayAnimation("blender");
    gauge_->displayObject()->setPosition(0, 0);
    // The layout around the figure must not follow its size.
    gauge_->displayObject()->setIncludeInLayout(false);
    view_->clip().blender_status_container()->addChild(gauge_->displayObject());
    onTriggered(this, gauge_->ready(), [this] { follow(); });
}

void EnergyMediator::follow() {
    stages_ = animationsOf(*gauge_, "stage");
    fills_ = animationsOf(*gauge_, "fill");
    // Without a stage nothing is listened to, so update() can count on stages_[0].
    if (stages_.empty()) return;
    hold(make<ValueHandle>(energy_, "totalUnitsCount", [this](int) { check(true); }));
    frozen_->triggerSignal().add(this, [this] { check(false); });
}

void EnergyMediator::onDestroy() {
    injector_.unmap<EnergyMediator>();
    // The steps refer to the gauge without owning it, so they stop before it is released.
    if (steps_) steps_->stop();
    if (gauge_) gauge_->release();
}

DisplayObject& EnergyMediator::energyDisplayObject() const {
    return *view_->clip().blender_status_container();
}

Container& EnergyMediator::energyFlyAnimationContainer() const {
    return *view_->clip().game_screen_top();
}

void EnergyMediator::check(bool inTurn) {
    if (frozen_->triggerValue()) return;
    const int units = energy_->totalUnitsCount();
    const int measure = std::max(energy_->unitsCountToCreateComponent(), 1);
    const int count = static_cast<int>(stages_.size());
    // Multiplies before it divides, or the result would always be 0. With 4 stages and a measure
    // of 10, 7 units give stage 2. With 13 units the gauge is sent to 4, full, but stage_ keeps 1,
    // from the 3 units left over, and the next change starts there.
    const int from = std::exchange(stage_, count * (units % measure) / measure);
    const int to = units >= measure ? count : stage_;
    if (!inTurn) return update(from, to);
    factory_->animationQueue().add([self = Weak(this), from, to] {
        if (self) self->update(from, to);
    });
}

void EnergyMediator::update(int from, int to) {
    if (steps_) steps_->stop();
    const Ref<SerialAnimation> steps = factory_->getSerialAnimation();
    const auto add = [&](int stage, const std::string& name, bool loop, double scale = 1) {
        steps->addAnimation(
            make<EnergyStatusAnimation>(stage, *gauge_, name, loop, scale, *factory_));
    };
    const int fills = static_cast<int>(fills_.size());
    // Fill i leads from stage i to the next. On the way down there are none, and the gauge goes
    // straight to its loop.
    for (int i = from; i < std::min(to, fills); ++i) add(i, fills_[size_t(i)], false);
    // Stage 0 has its loop however few fills there are; the last bound keeps the index inside
    // stages_. With 4 stages and 4 fills, stages 0 to 2 loop as themselves, and from 3 on the
    // gauge is active.
    if (to == 0 || (to < fills - 1 && to < std::ssize(stages_))) {
        add(to, stages_[size_t(to)], true);
    } else {
        add(to, "active", true, FULL_SCALE);
    }
    steps_ = steps;
    steps->start();
}

}  // namespace view::games
