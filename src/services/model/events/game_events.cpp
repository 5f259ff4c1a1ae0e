/*
 * Makes event signals available by name and starts their observers on demand.
 * `GameEventsSystem::init` collects the registered observers and maps each of their events to a
 * producer. The first request for one of those events makes the observer, which then calls the
 * signals that it got from the same producer.
 */
#include "services/model/events/game_events.h"

namespace model::events {
namespace {

/// An observer and the signals of its events.
class Producer final : public IProvider {
public:
    Producer(Injector& injector, Ref<ILogger> logger, Maker observer)
        : injector_(injector), logger_(std::move(logger)), maker_(observer) {}

    Ref<Object> apply(const Inject& in) override {
        // The reference stays valid while the observer below asks for further signals, because a
        // `std::map` doesn't move its entries.
        Ref<IGameEventSignal>& signal = signals_[in.name()];
        // The signal is stored before the observer is made, so an observer that asks for this same
        // event gets this very signal.
        if (!signal) signal = injector_.create<GameEventSignal>(in.name());
        // The observer asks for its own events in turn, which mustn't make another one.
        if (!std::exchange(started_, true)) {
            observer_ = maker_.make(injector_, {});
            logger_->debug("Инициализирован генератор {0}", {observer_});
        }
        return signal;
    }
    void dispose() override {
        // The member is emptied before the observer is destroyed, so a second call finds nothing
        // to do.
        if (const auto observer = std::exchange(observer_, nullptr)) observer->destroy();
    }

private:
    Injector& injector_;
    Ref<ILogger> logger_;
    const Maker maker_;
    bool started_ = false;
    Ref<Object> observer_;
    std::map<std::string, Ref<IGameEventSignal>> signals_;
};

}  // namespace

void GameEventSignal::apply(const EventArguments& arguments) {
    logger_->debug(eventName + ": {0}", {Value::makeList(arguments)});
    dispatch(arguments);
}

void GameEventsSystem::init() {
    const auto request = make<GameEventsRequest>();
    request_->call(*request);
    for (const GameEventsRequest::Registered& each : request->observers) {
        // One producer serves all events of an observer, so whichever is asked for first, the
        // observer is made once.
        const auto producer = make<Producer>(injector_, logger_, each.observer);
        for (const std::string& event : each.events) {
            injector_.map<IGameEventSignal>(event).toProvider(producer);
            events_.push_back(event);
        }
        logger_->debug(
            "Зарегистрирован генератор {0} событий {1}",
            {each.observer.type, Value::makeList({each.events.begin(), each.events.end()})});
    }
}

void GameEventsSystem::onDestroy() {
    while (!events_.empty()) {
        injector_.unmap<IGameEventSignal>(events_.back());
        events_.pop_back();
    }
}

}  // namespace model::events
