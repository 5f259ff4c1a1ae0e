/*
 * Moves one place from locked through waiting to opened and keeps that in a saved row: no row
 * means locked, a row with opened false means waiting. init() must run before start(), since it
 * makes the timer and the trigger that start() uses. Unlocking and a later start both lead to
 * openAfterTimeout(), which calls open() once the timer is not running. The row is changed before
 * anybody is told.
 */
#include "home/model/location/location_status.h"

#include "services/model/dataStorage/data_storage.h"
#include "story/model/questsGoals/goal_assets.h"
#include "utils/binding/value_handle.h"
#include "utils/trigger/on_triggered.h"

namespace model::location {

using dataStorage::UserLocationRecord;

LocationStatus::LocationStatus(Inject in, Ref<LocationAsset> asset)
    : asset_(std::move(asset)),
      logger_(in),
      storage_(in),
      timers_(in),
      locationUnlocked_(in),
      locationOpened_(in) {}

void LocationStatus::init() {
    timer_ = timers_->getTimer(asset_->name());
    unlockedStatus_->setTriggerValue(findRow() != nullptr);
    openedStatus_->setTriggerValue(opened());

    // A place without a goal gets a constant true here, so its rules alone decide.
    Ref<ITrigger> goal = StaticTrigger::TRUE;
    if (asset_->goal) goal = asset_->goal->getInstance()->completed();
    enabledStatus_ = make<AndTrigger>(hold(asset_->unlockRules->createInstance())->active(), goal);
}

void LocationStatus::start() {
    // A place that is already opened comes this way too; open() then returns false and changes
    // nothing.
    if (unlocked()) return openAfterTimeout();
    // Places with a price, a wait or a timer item stay locked until somebody calls unlock() or
    // open().
    if (asset_->free()) onTriggered(this, enabledStatus_, [this] { open(); });
}

Ref<UserLocationRecord> LocationStatus::findRow() const {
    return storage_->proxy().selectFirst<UserLocationRecord>(
        [this](const UserLocationRecord& row) { return row.location_id == asset_->name(); });
}

// Read from the row rather than from openedStatus_, so it is already true while open() completes
// the timer, before that trigger changes.
bool LocationStatus::opened() const {
    const Ref<UserLocationRecord> row = findRow();
    return row && row->opened;
}

bool LocationStatus::unlock() {
    if (unlocked()) return false;
    if (!findRow()) storage_->proxy().insert<UserLocationRecord>(asset_->name(), false);
    // The timer must run before openAfterTimeout() watches it; otherwise the place would be taken
    // as due and opened without its wait.
    if (asset_->openTimeout) timer_->restartInterval(*asset_->openTimeout);
    logger_->info("Локация {0} разблокирована", {asset_->name()});
    unlockedStatus_->setTriggerValue(true);
    notify("unlocked", true);
    locationUnlocked_->call(asset_);
    // Comes last, so that listeners hear of the unlocking before the opening that may follow at
    // once.
    openAfterTimeout();
    return true;
}

bool LocationStatus::open() {
    if (opened()) return false;
    if (!unlocked()) return unlock();
    // First the row: the end of the timer leads here again.
    if (const Ref<UserLocationRecord> row = findRow()) {
        row->opened = true;
    } else {
        storage_->proxy().insert<UserLocationRecord>(asset_->name(), true);
    }
    // Ends what is left of the wait when the place is opened early, as after buying the rest of
    // it.
    timer_->complete();
    logger_->info("Локация {0} открыта", {asset_->name()});
    notify("opened", true);
    openedStatus_->setTriggerValue(true);
    locationOpened_->call(asset_);
    return true;
}

void LocationStatus::openAfterTimeout() {
    hold(make<ValueHandle>(timer_, "isRunning", [this](bool running) {
        if (!running) open();
    }));
}

const PropertyTable* LocationStatus::properties() const {
    // One table serves all statuses; its names must match those passed to notify().
    static const PropertyTable table = PropertyTable()
                                           .add<&LocationStatus::unlocked>("unlocked")
                                           .add<&LocationStatus::opened>("opened");
    return &table;
}

}  // namespace model::location
