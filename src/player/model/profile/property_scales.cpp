/*
 * Keeps numbers of the player in table rows and moves them as the clock goes on, also for the time
 * the game was closed. At init the row replaces the default value and time, a leftover reservation
 * is charged, and then the time away is applied, each on the result of the one before. Afterwards
 * a timer polls, and step() turns the time since lastTimeout_ into a change of value.
 * Reservations, the mode and the span of the last long step lie in the local settings, apart from
 * the row, so the two may disagree after a sudden end.
 */
#include "player/model/profile/property_scales.h"

#include <algorithm>
#include <cmath>

#include "player/model/flags/flags.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorage/kept_row.h"
#include "services/model/settings/local_settings.h"
#include "services/model/time/time.h"
#include "utils/errors.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/workflow/finally.h"

namespace model::profile {

using dataStorage::KeptRow;
namespace {

constexpr double SCALE_TICK_MS = 3000;

}  // namespace

// ---- Any scale.

StoredScale::StoredScale(Inject in, Ref<ProfilePropertyScaleAsset> asset)
    : asset_(std::move(asset)), storage_(in), clock_(in), value_(asset_->default_) {}

void StoredScale::init() {
    using Record = dataStorage::UserScaleRecord;
    // This can't move to the constructor: accept() and the limits are virtual, and the derived
    // class isn't there yet.
    value_ = accept(value_);
    // A scale without a stored time starts counting now; otherwise its first step would count from
    // 0.
    lastTimeout_ = clock_->ms();
    row_ = hold(make<KeptRow<Record>>(
        storage_->proxy(),
        KeptRow<Record>::Keeper{.owns = [this](const Record& row) { return row.scale == name(); },
                                .read =
                                    [this](const Record& row) {
                                        if (std::isfinite(row.lastTimeout.get()))
                                            lastTimeout_ = row.lastTimeout;
                                        if (std::isfinite(row.value.get()))
                                            moveTo(accept(row.value));
                                    },
                                .write =
                                    [this](Record& row) {
                                        row.scale = name();
                                        row.lastTimeout = lastTimeout_;
                                        row.value = value_;
                                    }}));
}

// Not-a-number leaves the current value as it is, while an infinity ends at a limit. The limits
// must be in order, as std::clamp demands.
double StoredScale::clamp(double value) const {
    return std::isnan(value) ? value_ : std::clamp(value, min(), max());
}

// Unlike moveTo(), this saves and notifies even when the value comes out the same.
void StoredScale::setValue(double value) {
    value_ = clamp(value);
    save();
    notify("value", value_);
}

void StoredScale::moveTo(double value) {
    if (std::exchange(value_, value) != value) notify("value", value);
}

void StoredScale::save() {
    row_->save();
}

// ---- One that time moves.

ProfilePropertyScale::ProfilePropertyScale(Inject in, Ref<ProfilePropertyScaleAsset> asset)
    : StoredScale(in, std::move(asset)),
      injector_(in.injector()),
      settings_(in),
      givenFrom_(make<settings::NumberIO>(settings_, "givenFrom_" + asset_->name(), 0)),
      givenUntil_(make<settings::NumberIO>(settings_, "givenUntil_" + asset_->name(), 0)) {}

void ProfilePropertyScale::init() {
    StoredScale::init();
    // A reservation still here was never settled by the last run. It is charged before any step,
    // so the time away works on the reduced value.
    if (reserved() != 0) charge(reserved());

    if (asset_->modeOppositeFlag.empty()) {
        step(*asset_->defaultMode);
        save();
    } else {
        // The time away counts in the mode in which the game was left.
        if (settings_->hasKey(name())) {
            // mode_ is still null here, so the first switchMode() below won't step again for the
            // same time.
            step(*PropertyScaleMode::parse(settings_->readString(name())));
        }
        hold(make<TriggerHandler>(injector_.get<flags::IFlag>(asset_->modeOppositeFlag),
                                  [this](bool on) {
                                      PropertyScaleMode* usual = asset_->defaultMode;
                                      switchMode(on ? usual->opposite() : usual);
                                  })
                 ->keepValueOnRelease());
    }
    ::Timers::every(this, SCALE_TICK_MS, [this] { tick(); });
}

void ProfilePropertyScale::tick() {
    const bool due = nextUpdate() <= 0 && mode()->checkTimerCondition(*this);
    // More than a whole interval left means that lastTimeout_ lies ahead of the clock. Waiting for
    // the step to fall due would freeze the scale until the clock had caught up.
    const bool clockWasSetBack = nextUpdate() > UPDATE_INTERVAL;
    if (due || clockWasSetBack) step(*mode());
}

void ProfilePropertyScale::step(const PropertyScaleMode& mode) {
    const double now = clock_->ms();
    const double last = std::exchange(lastTimeout_, now);
    // Normally givenUntil_ isn't later than lastTimeout_. If it is, the row is older than the
    // gift, and closing the span makes takeBack() take nothing.
    if (now < last) {
        // What was given after the scale's row was saved, and the game then killed, he never had.
        if (last + 1 < givenUntil_->value()) givenUntil_->setValue(givenFrom_->value());
        return takeBack(mode);
    }
    const double before = value();
    const double after = clamp(mode.getNewValue(*this, (now - last) / UPDATE_INTERVAL));
    // The minutes of play are real ones. Only a longer step may be the work of a wrong clock.
    const bool isCertain = now - last < 2 * UPDATE_INTERVAL;
    // The minutes that really moved the value. At 7 of at most 10, gaining 1 a minute, an hour
    // away gives 3, so the span ends 3 minutes after last, not 60.
    const double units = (after - before) / (mode.getNewValue(*this) - before);
    // With no change the quotient above may be 0/0, and this keeps it from being stored. A short
    // step also clears the span of an earlier long one.
    const bool nothing = isCertain || after == before;
    givenFrom_->setValue(nothing ? 0 : last);
    givenUntil_->setValue(nothing ? 0 : last + units * UPDATE_INTERVAL);
    moveTo(after);
}

void ProfilePropertyScale::takeBack(const PropertyScaleMode& mode) {
    const double until = givenUntil_->value();
    // For a span from minute 0 to 10 and a clock now at 4, this is 4, and the units below are -6:
    // six minutes' worth go back. A clock set before the span takes back all of it, but no more.
    const double stillPast = std::clamp(lastTimeout_, std::min(givenFrom_->value(), until), until);
    givenUntil_->setValue(stillPast);
    moveTo(clamp(mode.getNewValue(*this, (stillPast - until) / UPDATE_INTERVAL)));
    // The shortened span is already stored. Without this save the next start could read the old
    // value and would no longer take the rest away.
    save();
}

void ProfilePropertyScale::switchMode(PropertyScaleMode* mode) {
    if (mode == mode_) return;
    // The time up to now still belongs to the old mode, so it is settled before the change.
    if (mode_) step(*mode_);
    mode_ = mode;
    settings_->writeString(name(), mode->name());
    save();
}

double ProfilePropertyScale::nextUpdate() const {
    // Zero or less means due; the result goes on falling while no step is made.
    return lastTimeout_ + UPDATE_INTERVAL - clock_->ms();
}

Ref<ITimeToReachValue> ProfilePropertyScale::timeToReachValue(double target) {
    return make<TimeToReachValue>(this, target);
}

Ref<ICredit> ProfilePropertyScale::takeCredit(int amount) {
    reserve(amount);
    // The reservation ends either way: charge() lifts it and lowers the value, a refusal only
    // lifts it.
    return make<ProfileCredit>(amount, [self = Ref(this), amount](bool charged) {
        charged ? self->charge(amount) : self->reserve(-amount);
    });
}

double ProfilePropertyScale::reserved() const {
    const double stored = settings_->readFloatDef("credit_" + name(), 0);
    // A stored not-a-number would survive every later addition, so it counts as no reservation.
    return std::isfinite(stored) ? stored : 0;
}

void ProfilePropertyScale::reserve(double amount) {
    settings_->writeFloat("credit_" + name(), reserved() + amount);
}

void ProfilePropertyScale::charge(double amount) {
    // The device forgets the reservation with this turn, so the table must not wait either.
    const Ref<ISuspended> transaction = storage_->beginTransaction(this);
    const Finally commit([&] { transaction->release(); });
    reserve(-amount);
    // The limits hold here too: charging 5 from a value of 3 with a minimum of 0 leaves 0.
    setValue(value() - amount);
}

Ref<IProfilePropertyScale> PropertysProvider::getMappedValue(const Asset& asset) {
    // A factory mapped under the scale's name takes precedence over the common class.
    if (injector().has<IProfilePropertyFactory>(asset->name())) {
        return injector().get<IProfilePropertyFactory>(asset->name())->produce(asset);
    }
    return injector().create<ProfilePropertyScale>(asset);
}

}  // namespace model::profile
