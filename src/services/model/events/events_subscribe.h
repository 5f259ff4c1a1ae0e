/*
 * Connects records of a data file to the game's event signals. `init` groups the events of all
 * records by name and listens once to each name that has a signal. When a signal fires, `handle`
 * tests the arguments against the group and passes the records that fit to the handlers, first
 * singly and then as a list. The groups in `bound_` are shared by these steps and have to outlive
 * the listening, which `release` ends.
 */
#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "services/model/events/game_events.h"
#include "utils/workflow/suspended.h"

namespace model::events {

/// Tells which records of a data file answer to what happens: the dialogs that begin now, the pages
/// that the diary gets.
///
///     hold(make<EventsSubscribe<Dialog>>(injector, dialogs, &Dialog::events))
///         ->handleItem([this](Dialog& dialog) { … });
template <class Item>
class EventsSubscribe final : public ISuspended {
public:
    using Items = std::vector<Ref<Item>>;
    /// The events of a record, or null when it has none.
    using EventsOf = std::function<Ref<EventAssetsList>(const Item&)>;

    EventsSubscribe(Injector& injector, const Items& items, EventsOf eventsOf);
    void init() override;

    /// `handleItem` hears of the records that fit one after another, and then `handleItems` of all
    /// of them at once. With `Ext` they also get the event.
    Ref<EventsSubscribe> handleItem(std::function<void(Item&)> handler) {
        // The short form wraps the handler and goes through the `Ext` form, so both kinds stand in
        // one signal.
        return handleItemExt(
            [handler](Item& item, const std::string&, const EventArguments&) { handler(item); });
    }
    Ref<EventsSubscribe> handleItemExt(
        std::function<void(Item&, const std::string& event, const EventArguments&)> handler) {
        item_.add(this, std::move(handler));
        return this;
    }
    Ref<EventsSubscribe> handleItems(std::function<void(const Items&)> handler) {
        return handleItemsExt([handler](const Items& items, const std::string&,
                                        const EventArguments&) { handler(items); });
    }
    Ref<EventsSubscribe> handleItemsExt(
        std::function<void(const Items&, const std::string& event, const EventArguments&)>
            handler) {
        items_.add(this, std::move(handler));
        return this;
    }

    void release() override;

private:
    struct Bound {
        Ref<IGameEventSignal> signal;
        std::vector<std::pair<Ref<Item>, Ref<EventAsset>>> items;
        Slot slot;
    };

    void bind(const Ref<Item>& item, const Ref<EventAsset>& event);
    void handle(const Bound& bound, const EventArguments& arguments);

    Injector& injector_;
    // A copy of the list, so records that the caller adds to its own list later aren't bound.
    const Items all_;
    const EventsOf eventsOf_;
    std::map<std::string, Bound> bound_;
    Signal<Item&, const std::string&, const EventArguments&> item_;
    Signal<const Items&, const std::string&, const EventArguments&> items_;
};

template <class Item>
EventsSubscribe<Item>::EventsSubscribe(Injector& injector, const Items& items, EventsOf eventsOf)
    : injector_(injector), all_(items), eventsOf_(std::move(eventsOf)) {}

template <class Item>
void EventsSubscribe<Item>::init() {
    for (const Ref<Item>& item : all_) {
        const Ref<EventAssetsList> events = eventsOf_(*item);
        if (!events) continue;
        for (const Ref<EventAsset>& event : events->list()) bind(item, event);
    }
}

template <class Item>
void EventsSubscribe<Item>::bind(const Ref<Item>& item, const Ref<EventAsset>& event) {
    // An event without a signal costs only itself: the other events of the same record are still
    // bound.
    if (!injector_.has<IGameEventSignal>(event->name())) {
        injector_.get<ILogger>()->warn("No signal for event {0}", {event->name()});
        return;
    }
    // Records that name the same event share one entry. Three dialogs that wait for "DropViewed"
    // make one entry with three pairs and one slot.
    Bound& bound = bound_[event->name()];
    bound.items.emplace_back(item, event);
    // The entry already listens, and a second slot would run `handle` twice for one event.
    if (bound.signal) return;
    // Asking for the signal is also what makes the observer that produces this event, if none of
    // its events was wanted before.
    bound.signal = injector_.get<IGameEventSignal>(event->name());
    // The handler keeps a reference to the map's entry. Entries of a `std::map` stay where they
    // are when others are added, but erasing this one while the slot is in place would leave the
    // reference dangling.
    bound.slot = bound.signal->add(
        this, [this, &bound](const EventArguments& arguments) { handle(bound, arguments); });
}

template <class Item>
void EventsSubscribe<Item>::handle(const Bound& bound, const EventArguments& arguments) {
    const std::string event = bound.signal->eventName;
    // The fitting records are gathered before any handler runs, so the single and the list
    // handlers work on the same set. A record is added once for each of its pairs that fits.
    Items fitting;
    for (const auto& [item, asset] : bound.items) {
        if (asset->test(arguments)) fitting.push_back(item);
    }
    // List handlers are therefore never called with an empty list.
    if (fitting.empty()) return;
    for (const Ref<Item>& item : fitting) item_.dispatch(*item, event, arguments);
    items_.dispatch(fitting, event, arguments);
}

template <class Item>
void EventsSubscribe<Item>::release() {
    // The signals belong to the container and can live on, so the slots that point to this object
    // must be taken off them.
    for (auto& [event, bound] : bound_) bound.slot.remove();
    item_.removeAll();
    items_.removeAll();
}

}  // namespace model::events
