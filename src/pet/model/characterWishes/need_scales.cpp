/*
 * Makes the scales of energy and mood and lets them rise, the one with sleep, the other with
 * strokes. While the pet sleeps, a timer turns the time since countedUntil_ into energy. That time
 * is stored, so sleep goes on counting while the game is closed.
 */
#include "pet/model/characterWishes/need_scales.h"

#include <cmath>

#include "pet/model/character/character_signals.h"
#include "player/model/profile/property_scales.h"
#include "services/model/time/time.h"
#include "services/model/variables/variables.h"
#include "utils/trigger/trigger_handler.h"

namespace model::characterWishes {
namespace {

/// Sleep counts by this.
constexpr double UNIT = profile::IProfilePropertyScale::UPDATE_INTERVAL;
constexpr double SLEEP_TICK_MS = 1000;

}  // namespace

EnergyFactory::EnergyFactory(Inject in)
    : injector_(in.injector()),
      clock_(in),
      sleeping_(in.named("character_sleeping")),
      stored_(make<settings::SettingsWithPrefix>(in.named("wishScale").get<variables::IVariables>(),
                                                 "energy.")) {}

Ref<profile::IProfilePropertyScale> EnergyFactory::produce(
    const Ref<profile::ProfilePropertyScaleAsset>& asset) {
    const Ref<profile::IProfilePropertyScale> energy =
        injector_.create<profile::ProfilePropertyScale>(asset);
    // Set before the handler is made, since a pet already asleep may bring rest() at once, and
    // that does nothing without a scale.
    energy_ = energy.get();
    // The end of the game isn't the end of its sleep.
    hold(make<TriggerHandler>(sleeping_, [this](bool asleep) {
             asleep ? fallAsleep() : wake();
         })->keepValueOnRelease());
    return energy;
}

void EnergyFactory::fallAsleep() {
    // If this is still true, the pet slept through the end of the game. The old time is kept, and
    // rest() below makes up for the absence.
    if (!restStarted_->value()) {
        countedUntil_->setValue(clock_->ms());
        restStarted_->setValue(true);
    }
    timer_ = Timers::every(this, SLEEP_TICK_MS, [this] { rest(); });
    rest();
}

void EnergyFactory::wake() {
    restStarted_->setValue(false);
    if (timer_) std::exchange(timer_, nullptr)->release();
}

void EnergyFactory::rest() {
    const double now = clock_->ms();
    // It fell asleep while the clock was ahead.
    if (now < countedUntil_->value()) countedUntil_->setValue(now);
    const double slept = now - countedUntil_->value();
    if (slept <= UNIT || !energy_) return;
    const double minutes = std::floor(slept / UNIT);
    // Moves on by the counted units only: after 2.5 units of sleep two are credited, and the half
    // waits for a later tick.
    countedUntil_->setValue(countedUntil_->value() + minutes * UNIT);
    energy_->setValue(energy_->value() + minutes * energy_->restPerUnit());
}

Ref<profile::IProfilePropertyScale> MoodFactory::produce(
    const Ref<profile::ProfilePropertyScaleAsset>& asset) {
    const Ref<profile::IProfilePropertyScale> mood =
        injector_.create<profile::ProfilePropertyScale>(asset);
    // For mood, restPerUnit is what a single stroke adds, not a gain over time.
    injector_.get<character::NtfStrokedPhase>()->add(
        mood.get(), [&mood = *mood] { mood.setValue(mood.value() + mood.restPerUnit()); });
    return mood;
}

}  // namespace model::characterWishes
