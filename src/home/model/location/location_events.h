#pragma once

#include "datafiles/model/script/script_command.h"
#include "home/model/location/current_location.h"
#include "services/model/events/game_events.h"
#include "services/model/localNotify/local_notify.h"
#include "services/model/time/time.h"
#include "social/model/social/shared.h"

// What the places do for data files and for the device.

namespace model::location {

/// Makes events of what happens to places, each with the place's name.
class LocationEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {"LocationEntered", "LocationUnlocked",
                                             "LocationOpened"};
    explicit LocationEvents(Inject in);
    void init() override;

private:
    Ref<NtfLocationWorldViewOpened> viewOpened_;
    Ref<NtfLocationUnlocked> unlocked_;
    Ref<NtfLocationOpened> opened_;
    Ref<events::IGameEventSignal> onEntered_;
    Ref<events::IGameEventSignal> onUnlocked_;
    Ref<events::IGameEventSignal> onOpened_;
};

class RegisterLocationEvents final : public Command {
public:
    explicit RegisterLocationEvents(Inject in) : request_(in) {}
    void execute() override { request_->registerObserver<LocationEvents>(); }

private:
    Ref<events::IGameEventsRequest> request_;
};

/// "GotoLocation": takes the player home, to the place of that name.
class GotoLocation final : public script::IScriptCommand {
public:
    explicit GotoLocation(Inject in);
    void execute() override;

private:
    Ref<script::ICommandCall> call_;
    Injector& injector_;
};

class RequestLocationScript final : public Command {
public:
    explicit RequestLocationScript(Inject in) : scripts_(in) {}
    void execute() override { scripts_->map<GotoLocation>("GotoLocation"); }

private:
    Ref<script::IScriptCommandRequest> scripts_;
};

/// The device tells the player when a place has woken up that he is waiting for.
class RegisterLocationOpenedNotify final : public Command {
public:
    explicit RegisterLocationOpenedNotify(Inject in)
        : request_(in), locations_(in), world_(in), texts_(in), time_(in) {}
    void execute() override;

private:
    Ref<localNotify::ILocalNotifyRequest> request_;
    Ref<LocationAssetsList> locations_;
    Ref<ICurrentLocation> world_;
    Ref<text::ITextStorage> texts_;
    Ref<model::time::ITime> time_;
};

}  // namespace model::location
