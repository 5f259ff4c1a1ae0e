/*
 * Keeps a list of objects in step with what a server reports, matching them by `itemId()`. An
 * update marks the list busy, sends a request, and on completion compares the answer with the
 * entries, then goes through `removeItem` and `addItem`, the same way that outside callers take.
 * Entries, the visible list and the responders' news change together there.
 */
#include "utils/remote/remote_service_list.h"

#include <algorithm>

#include "utils/functional/collections.h"
#include "utils/text/format.h"

namespace utils {

void RemoteServiceList::update() {
    const Ref<ISuspended> updating = busy_->suspend(this);
    // Whatever is thrown on the way, the list must not stay busy for ever.
    const auto releaseWhenThrown = [updating](const auto& work) {
        try {
            work();
        } catch (...) {
            updating->release();
            throw;
        }
    };
    releaseWhenThrown([&] {
        const Ref<IRemoteServiceRequest> request = createRequest();
        // Sent before the handler joins: a request that nobody holds back yet counts as complete,
        // and the handler would run before there is an answer.
        callRequest(request);
        // The handler has a bare pointer to the request, since the request may store the handler,
        // and a `Ref` would make it keep itself alive.
        request->addCompleteHandler(this,
                                    [this, releaseWhenThrown, updating, asked = request.get()] {
                                        releaseWhenThrown([&] { apply(asked->items()); });
                                        updating->release();
                                    });
    });
}

// With entries 1 and 2 and the answer 2, 3, 3, the second 3 is logged and skipped, 1 goes and 3
// comes. Item 2 keeps its object and its old description.
void RemoteServiceList::apply(const std::vector<Ref<IRemoteServiceItem>>& items) {
    std::vector<Value> keys;
    std::vector<Ref<IRemoteServiceItem>> added;
    for (const Ref<IRemoteServiceItem>& each : items) {
        const Value key = each->itemId();
        // Both would pass `find` below, as nothing is added yet, and the second would make
        // `addItem` throw.
        if (std::ranges::count(keys, key) > 0) {
            logger_->warn("Duplicate key {0}", {key});
            continue;
        }
        keys.push_back(key);
        if (!find(key)) added.push_back(each);
    }
    // Collected first, because `removeItem` erases from `entries_`.
    std::vector<Ref<IRemoteServiceItem>> gone;
    for (const Entry& each : entries_) {
        if (std::ranges::count(keys, each.key) == 0) gone.push_back(each.description);
    }
    for (const auto& each : gone) removeItem(each);
    for (const auto& each : added) addItem(each);
}

Ref<Object> RemoteServiceList::addItem(const Ref<IRemoteServiceItem>& description) {
    const Value key = description->itemId();
    if (find(key)) {
        throw RemoteServiceError(
            format("Дублирование элемента %s в списке %s", key, static_cast<Object*>(this)));
    }
    // Until the entry is stored, a throw leaves the list unchanged.
    const Ref<Object> item = createItem(*description);
    onBeforeAdded(*item, *description);
    entries_.push_back({key, description, item});
    list_->addItem(item);
    tell(&IRemoteServiceResponder::onRemoteServiceItemAdded, *description, *item);
    return item;
}

Ref<Object> RemoteServiceList::removeItem(const Ref<IRemoteServiceItem>& description) {
    const Value key = description->itemId();
    const Entry* found = find(key);
    if (!found) {
        throw RemoteServiceError(
            format("Не удалось удалить элемент %s из списка %s", key, static_cast<Object*>(this)));
    }
    // A copy, since erasing makes `found` invalid, and the item must outlive the calls below.
    const Entry entry = *found;
    entries_.erase(entries_.begin() + (found - entries_.data()));
    list_->removeItem(entry.item);
    tell(&IRemoteServiceResponder::onRemoteServiceItemRemoved, *description, *entry.item);
    onAfterRemove(*entry.item, *entry.description);
    return entry.item;
}

bool RemoteServiceList::hasItem(const IRemoteServiceItem& description) const {
    return find(description.itemId()) != nullptr;
}

std::vector<Ref<IRemoteServiceItem>> RemoteServiceList::serviceItemsList() const {
    std::vector<Ref<IRemoteServiceItem>> result;
    for (const Entry& each : entries_) result.push_back(each.description);
    return result;
}

void RemoteServiceList::removeResponder(IRemoteServiceResponder* responder) {
    // Drops responders that have ended, too.
    std::erase_if(responders_, [&](const auto& each) { return !each || each.get() == responder; });
}

// The pointer holds only until `entries_` changes.
const RemoteServiceList::Entry* RemoteServiceList::find(const Value& key) const {
    const auto found = std::ranges::find(entries_, key, &Entry::key);
    return found == entries_.end() ? nullptr : &*found;
}

void RemoteServiceList::tell(Call call, IRemoteServiceItem& description, Object& item) {
    // Goes through a copy, so responders may join or leave while they are told.
    for (const auto& each : std::vector(responders_)) {
        if (each) ((*each).*call)(*this, description, item);
    }
}

UrlVariables getURLVariablesFromObject(const Value& object) {
    UrlVariables variables;
    for (const Value& name : keys(object)) {
        variables.emplace_back(name.toText(), valueAt(object, name).toText());
    }
    return variables;
}

}  // namespace utils
