#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "services/config/notify.h"
#include "services/model/events/event_assets.h"

namespace model::events {

/// Something that happens in the game, by a name that data files know: "QuestCompleted". There is
/// one signal for each name, and the container gives it under that name.
class GameEventSignal final : public Notice<const EventArguments&> {
public:
    GameEventSignal(Inject in, std::string event) : eventName(std::move(event)), logger_(in) {}

    template <class... Arguments>
    void call(const Arguments&... arguments) {
        apply({Value(arguments)...});
    }
    void apply(const EventArguments& arguments);

    const std::string eventName;

private:
    Ref<ILogger> logger_;
};
using IGameEventSignal = GameEventSignal;

/// Takes those who watch a module and turn what happens there into events.
///
///     class DropEvents final : public virtual Object {
///     public:
///         static constexpr const char* EVENTS[] = {"DropViewed"};
///         explicit DropEvents(Inject in) : viewed_(in.named("DropViewed")), … {}
class GameEventsRequest final : public virtual Object {
public:
    /// The observer is made when somebody first wants one of its events; modules whose events
    /// nobody uses cost nothing.
    template <class Observer>
    void registerObserver() {
        observers.push_back(
            {{std::begin(Observer::EVENTS), std::end(Observer::EVENTS)}, makerOf<Observer>()});
    }

    struct Registered {
        std::vector<std::string> events;
        Maker observer;
    };
    std::vector<Registered> observers;
};
using IGameEventsRequest = GameEventsRequest;
class NtfRequestGameEvents final : public Notice<IGameEventsRequest&> {};

/// Brings events and those who produce them together.
class GameEventsSystem final : public virtual Object {
public:
    explicit GameEventsSystem(Inject in) : injector_(in.injector()), logger_(in), request_(in) {}
    void init() override;

protected:
    void onDestroy() override;

private:
    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<NtfRequestGameEvents> request_;
    std::vector<std::string> events_;
};
using IGameEventsSystem = GameEventsSystem;

class InitEventsSystem final : public Command {
public:
    /// Asking for the system makes it.
    explicit InitEventsSystem(Inject in) { in.get<IGameEventsSystem>(); }
    void execute() override {}
};

class EventsConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        injector().ensure<NtfRequestGameEvents>();
        command<config::NtfInit, InitEventsSystem>();
        map<IGameEventsSystem>().toSingleton();
    }
};

}  // namespace model::events
