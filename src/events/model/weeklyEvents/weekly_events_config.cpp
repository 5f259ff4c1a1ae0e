/*
 * Ties weekly events into the game's startup and the home screen. The records are loaded with the
 * static data, the facade is mapped with the profile's services, and the mediator of the panel
 * asks the facade for its list, which starts the events that are due.
 */
#include "events/model/weeklyEvents/weekly_events_config.h"

#include "events/model/weeklyEvents/weekly_events.h"
#include "events/model/weeklyEventsCrown/crown_event_config.h"
#include "events/model/weeklyEventsSideLevels/side_levels_event.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/profile/profile_services.h"
#include "utils/collections/list_view_wrapper.h"

namespace model::weeklyEvents {
namespace {

class LoadWeeklyEventsStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        // Provides the list that WeeklyEventsFacade takes from the injector and walks through in
        // begin().
        appendXMLStorage<WeeklyEventAssetsList>(assets().xmlDataFile("weekly_events.xml"));
    }
};

class RegisterWeeklyEventsFacade final : public Command {
public:
    explicit RegisterWeeklyEventsFacade(Inject in) : request_(in) {}
    // The facade needs the player's level, so it is mapped on the request for profile services and
    // not directly in configure().
    void execute() override { request_->mapSingleton<WeeklyEventsFacade>(true); }

private:
    Ref<profile::IProfileServicesRequest> request_;
};

/// The icons of the events that run. Whoever sees the home screen starts those that are due.
class WeeklyEventsMediator final : public Mediator {
public:
    explicit WeeklyEventsMediator(Inject in) : panel_(in), events_(in) {}

    void init() override {
        const auto icon = [this](Object* event) -> Ref<ISuspended> {
            // If the cast or displayNotify() throws, this empty handle is returned instead, and
            // the other icons still appear.
            Ref<ISuspended> shown = NoSuspended::INSTANCE;
            uncaught::guard(
                [&] { shown = dynamic_cast<IWeeklyEventHandle&>(*event).displayNotify(*panel_); });
            return shown;
        };
        // The list is live: an event that starts or ends later gains or loses its icon without
        // another call.
        hold(make<ListViewSuspender>(events_->activeEventsList(), make<SuspendableFunction>(icon)));
    }

private:
    Ref<panelNotifies::IPanelNotifyView> panel_;
    Ref<IWeeklyEventsFacade> events_;
};

}  // namespace

void WeeklyEventsConfig::configure() {
    command<NtfRequestStaticData, LoadWeeklyEventsStaticData>();
    command<profile::NtfRequestProfileServices, RegisterWeeklyEventsFacade>();
    mediator<panelNotifies::IPanelNotifyView, WeeklyEventsMediator, panelNotifies::IsLeftPanel>();

    // A record's provider is looked up by name while the record is read, so the kinds must be
    // bound before weekly_events.xml is loaded.
    Config::configure<weeklyEventsCrown::CrownEventConfig,
                      weeklyEventsSideLevels::GameLevelsEventsConfig>();
}

}  // namespace model::weeklyEvents
