#pragma once

#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "home/model/panelNotifies/panel_notifies.h"
#include "player/model/profile/property_scale.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/settings/settings_io.h"
#include "services/model/time/time.h"
#include "services/model/timers/timer.h"
#include "utils/collections/viewed_array_list.h"

// Events that come at most once a week, on some of its days, and last for a while. This module
// knows when; what happens is up to a provider for each kind.

namespace model::weeklyEvents {

class WeeklyEventAsset;

/// An event that runs. `release()` ends it for good; a game that closes only lets go of it, and
/// resumes it the next time.
class IWeeklyEventHandle : public virtual ISuspended {
public:
    /// Once it is false, the event is over before its time.
    virtual Ref<ITrigger> active() const = 0;
    /// Shows its icon until the handle is released.
    virtual Ref<ISuspended> displayNotify(panelNotifies::IPanelNotifyView& panel) = 0;
};

/// A kind of weekly event, which serves one record. The container gives it under the name that the
/// record has as its `provider`.
class IWeeklyEventsProvider : public virtual Object {
public:
    /// A kind may read more of its record.
    virtual Ref<WeeklyEventAsset> createAsset(assets::IAssetsContainer& container,
                                              XmlElement& element) const;

    /// Where the schedule of the kind is remembered: "lastEventTime", "eventIndex", "isStarted".
    virtual Ref<settings::ISettingsIO> getStorage() = 0;
    /// Whether there is an event to start.
    virtual bool canStart() = 0;
    /// Starts the event with that number, or resumes it after the game was closed. Both the clock
    /// and the timer are the server's.
    virtual Ref<IWeeklyEventHandle> startEvent(int eventIndex, const Ref<WeeklyEventAsset>& asset,
                                               const Ref<time::ITime>& clock,
                                               const Ref<timers::ITimerView>& timer) = 0;
    /// Its time has run out, maybe while the game was closed: tell the player, if there is
    /// anything to say. He may be on any screen.
    virtual void displayTimeoutDialog(int eventIndex, const Ref<WeeklyEventAsset>& asset) = 0;
};

/// A `WeeklyEvent` of weekly_events.xml.
class WeeklyEventAsset : public assets::AssetItem {
public:
    WeeklyEventAsset(assets::IAssetsContainer& container, XmlElement& element);

    Ref<IWeeklyEventsProvider> getEventHandleProvider() const;
    /// `NoImage` when it has none.
    Ref<displayImage::IImage> notificationIcon() const;

    /// It may start on `numDays` days from this one on, where 0 is Sunday. Then it lasts for
    /// `eventDuration` milliseconds, whatever the day.
    const int startDayOfWeek;
    const int numDays;
    const double eventDuration;

private:
    const std::string notificationIcon_;
    const std::string provider_;
};

/// A record that is wrong is reported and left out.
class WeeklyEventAssetsList final : public assets::AssetStorage<WeeklyEventAsset> {
public:
    WeeklyEventAssetsList(assets::IAssetsContainer& container, XmlElement& document);
};

/// The schedule of one record: starts its event when it is due, ends it when its time is over, and
/// remembers both.
class WeeklyEvent final : public virtual Object {
public:
    /// `running` is the list in which its event stands for as long as it runs.
    WeeklyEvent(Inject in, Ref<WeeklyEventAsset> asset, Ref<timers::ITimer> timer,
                Ref<ViewedArrayList> running);
    /// An event that ran when the game was closed goes on, or has missed its end.
    void init() override;

    void startWhenDue();

private:
    bool maySomeStart(double now) const;
    void start();
    void end();

    Ref<dataStorage::DataStorage> saving_;
    Ref<time::IServerTime> clock_;
    const Ref<WeeklyEventAsset> asset_;
    const Ref<timers::ITimer> timer_;
    const Ref<ViewedArrayList> running_;
    const Ref<IWeeklyEventsProvider> provider_;
    const Ref<settings::ISettingsIO> storage_;
    Ref<IWeeklyEventHandle> event_;
};

/// All weekly events.
class WeeklyEventsFacade final : public virtual Object {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "weekly_events";
    /// The player must have got this far for an event to start.
    static constexpr int FIRST_LEVEL = 30;

    explicit WeeklyEventsFacade(Inject in)
        : injector_(in.injector()), assets_(in), timers_(in), level_(in.named("level")) {}
    void init() override;

    /// The events that run. Asking is what starts those that are due: the home screen does.
    ListOf<IWeeklyEventHandle> activeEventsList();

private:
    void begin();

    Injector& injector_;
    Ref<WeeklyEventAssetsList> assets_;
    Ref<timers::IServerTimers> timers_;
    Ref<profile::IProfilePropertyScale> level_;
    std::vector<Ref<WeeklyEvent>> events_;
    const Ref<ViewedArrayList> running_ = make<ViewedArrayList>();
};
using IWeeklyEventsFacade = WeeklyEventsFacade;

}  // namespace model::weeklyEvents
