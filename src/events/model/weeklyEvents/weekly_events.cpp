/*
 * Decides when weekly events start and end, and remembers it between sessions. Once the server
 * timers are ready, the facade makes a WeeklyEvent for each record, which resumes or closes what
 * an earlier session left. Later, each call of activeEventsList() lets them start if they are due.
 * The provider's storage holds the last start, the event's number and a started flag, while the
 * timer holds the time left; init() compares flag and timer to learn what happened in between.
 */
#include "events/model/weeklyEvents/weekly_events.h"

#include <cmath>

#include "story/model/quests/record_looks.h"
#include "utils/binding/value_handle.h"
#include "utils/errors.h"
#include "utils/trigger/trigger_listener.h"
#include "utils/workflow/finally.h"

namespace model::weeklyEvents {
namespace {

// Players' tables have these keys.
constexpr const char* lastTimeKey = "lastEventTime";
// Counts the starts, so the first event has number 1. Resuming doesn't raise it.
constexpr const char* indexKey = "eventIndex";
// Stands from start() to end(). If it is still there while the timer no longer runs, the event ran
// out during a closed game.
constexpr const char* startedKey = "isStarted";

/// Weeks change on Thursday, 00:00 UTC, wherever the player lives.
double weekOf(double utcMs) {
    // Day 0 of the epoch was a Thursday, so whole weeks since then change on that day: Wednesday,
    // 7 January 1970 is day 6 and week 0, the next day is day 7 and week 1.
    return std::floor(utcMs / IntervalUnits::DAY->toMS(7));
}

/// 0 is Sunday; 1 January 1970 was a Thursday.
int dayOfWeek(const Date& date) {
    // The offset makes this the day in the date's own zone, whereas weekOf() stays in UTC.
    const double wall = date.ms() + date.zoneOffsetMs();
    const double days = std::floor(wall / IntervalUnits::DAY->ms) + 4;
    // Sunday, 4 January 1970 is day 3: 3 + 4 = 7, less 7, gives 0. floor() instead of truncation
    // keeps days before 1970 within 0 to 6 as well.
    return static_cast<int>(days - std::floor(days / 7) * 7);
}

/// Reads a record as the class that its provider makes.
class WeeklyEventAssetFabric final : public assets::IItemsFabric<WeeklyEventAsset> {
public:
    Ref<WeeklyEventAsset> createAssetItem(assets::IAssetsContainer& container,
                                          XmlElement& element) const override {
        // The provider chooses the class of the asset, so its name must be read from the raw
        // element before there is an asset.
        const XmlElement* provider = element.first("provider");
        if (!provider) throw DataError("A weekly event without a provider");
        return container.env()
            .injector()
            .get<IWeeklyEventsProvider>(provider->text)
            ->createAsset(container, element);
    }
};

}  // namespace

Ref<WeeklyEventAsset> IWeeklyEventsProvider::createAsset(assets::IAssetsContainer& container,
                                                         XmlElement& element) const {
    return make<WeeklyEventAsset>(container, element);
}

WeeklyEventAsset::WeeklyEventAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      startDayOfWeek(getFirstInt("startDayOfWeek")),
      numDays(getFirstInt("numDays")),
      eventDuration(IntervalUnits::msFromString(getFirst("eventDuration"))),
      notificationIcon_(getFirst("notifycationIcon", "")),
      provider_(getFirst("provider")) {
    // The days may not run past Saturday, because maySomeStart() takes a plain difference of
    // weekdays. Start 5 with 2 days makes 7 and passes; start 6 with 2 days would need Sunday,
    // which is 0 and not 7.
    if (startDayOfWeek + numDays > 7)
        throw NoMatchError("(Start day + numDays) couldn't be more than week");
}

Ref<IWeeklyEventsProvider> WeeklyEventAsset::getEventHandleProvider() const {
    return env().injector().get<IWeeklyEventsProvider>(provider_);
}

Ref<displayImage::IImage> WeeklyEventAsset::notificationIcon() const {
    return quests::pictureNamed(*this, notificationIcon_);
}

WeeklyEventAssetsList::WeeklyEventAssetsList(assets::IAssetsContainer& container,
                                             XmlElement& document)
    : AssetStorage(container, document, "WeeklyEvent",
                   assets::GoodItemsFabric(WeeklyEventAssetFabric())) {}

// Members are set in the order of their declaration: provider_ needs asset_, and storage_ needs
// provider_. Keep that order in the class.
WeeklyEvent::WeeklyEvent(Inject in, Ref<WeeklyEventAsset> asset, Ref<timers::ITimer> timer,
                         Ref<ViewedArrayList> running)
    : saving_(in),
      clock_(in),
      asset_(std::move(asset)),
      timer_(std::move(timer)),
      running_(std::move(running)),
      provider_(asset_->getEventHandleProvider()),
      storage_(provider_->getStorage()) {}

void WeeklyEvent::init() {
    if (timer_->isRunning()) {
        if (provider_->canStart()) return start();
        // The flag is still set, so the code below reports this event as timed out.
        timer_->complete();  // the game no longer has what ran
    }
    if (!storage_->readBoolDef(startedKey, false)) return;
    // Cleared before the dialog, so that the player is told once.
    storage_->deleteKey(startedKey);
    provider_->displayTimeoutDialog(storage_->readIntDef(indexKey, 0), asset_);
}

void WeeklyEvent::startWhenDue() {
    const double now = clock_->ms();
    if (event_ || !maySomeStart(now)) return;
    const Finally save([step = saving_->beginTransaction(this)] { step->release(); });
    // A timer that still runs keeps the time it has left.
    if (!timer_->isRunning()) timer_->restart(asset_->eventDuration, IntervalUnits::MS);
    storage_->writeFloat(lastTimeKey, now);
    // Must come before start(), which reads the number back and hands it to the provider.
    storage_->writeInt(indexKey, storage_->readIntDef(indexKey, 0) + 1);
    start();
}

bool WeeklyEvent::maySomeStart(double now) const {
    // Without a stored time this compares with week 0, so a first event isn't held back.
    if (weekOf(now) == weekOf(storage_->readFloatDef(lastTimeKey, 0))) return false;
    if (!provider_->canStart()) return false;
    // With start 5 and 2 days, Friday gives 0 and Saturday 1, which pass; Thursday gives -1 and
    // Sunday -5, which don't. A running timer passes on any day.
    const int day = dayOfWeek(Date(now)) - asset_->startDayOfWeek;
    return timer_->isRunning() || (day >= 0 && day < asset_->numDays);
}

// The timer must run already, as both callers see to: once it stops, or the event turns inactive,
// end() follows.
void WeeklyEvent::start() {
    storage_->writeBool(startedKey, true);
    event_ = provider_->startEvent(storage_->readIntDef(indexKey, 0), asset_, clock_, timer_);
    running_->addItem(event_);
    const Ref<ITrigger> inTime =
        valuePasses(timer_, "isRunning", [](bool running) { return running; });
    onTriggered(this, notTrue(allTrue(event_->active(), inTime)), [this] { end(); });
}

// The icons go first, and whatever fails on the way, the event is over.
void WeeklyEvent::end() {
    const Finally save([step = saving_->beginTransaction(this)] { step->release(); });
    // Emptying event_ first lets startWhenDue() see that nothing runs, while the local reference
    // keeps the handle until its release.
    const Ref<IWeeklyEventHandle> event = std::exchange(event_, nullptr);
    uncaught::guard([&] { running_->removeItem(event); });
    uncaught::guard([&] {
        // Still active with a stopped timer means that time ran out. An event that ended by itself
        // gets no dialog.
        if (event->active()->triggerValue() && !timer_->isRunning())
            provider_->displayTimeoutDialog(storage_->readIntDef(indexKey, 0), asset_);
    });
    uncaught::guard([&] { event->release(); });
    storage_->deleteKey(startedKey);
    // Comes after the check above, which reads the timer. It stops one that an early end left
    // running, or init() would resume the event next time.
    timer_->complete();
}

void WeeklyEventsFacade::init() {
    // WeeklyEvent::init() asks its timer at once whether it runs, so the events can't be made
    // earlier.
    onTriggered(this, timers_->ready(), [this] { begin(); });
}

// One that fails doesn't keep the others from running.
void WeeklyEventsFacade::begin() {
    for (const Ref<WeeklyEventAsset>& each : assets_->list()) {
        uncaught::guard([&] {
            events_.push_back(
                injector_.create<WeeklyEvent>(each, timers_->getTimer(each->name()), running_));
        });
    }
}

ListOf<IWeeklyEventHandle> WeeklyEventsFacade::activeEventsList() {
    // At level 29 nothing new starts, but an event that was resumed stays in the list.
    if (level_->value() >= FIRST_LEVEL) {
        for (const Ref<WeeklyEvent>& each : events_) {
            uncaught::guard([&] { each->startWhenDue(); });
        }
    }
    return running_;
}

}  // namespace model::weeklyEvents
