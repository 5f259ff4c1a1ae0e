/*
 * Keeps the unseen things of one group as rows in the data storage and tells listeners when their
 * number changes. Nothing is cached: counts, names and lookups each select the group's rows
 * afresh. Adding and receiving change the table first and notify afterwards, so the count they
 * send is the new one.
 */
#include "screens/model/gameNotify/notify_group.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "platform/core/properties.h"
#include "utils/errors.h"
#include "utils/text/format.h"

namespace model::gameNotify {

std::vector<Ref<NotifyGroup::Row>> NotifyGroup::rows() const {
    return storage_->proxy().select<Row>([this](const Row& each) { return each.group == group_; });
}

// Names needn't be unique. The first match wins, here and for the callers that read or remove by
// name.
Ref<NotifyGroup::Row> NotifyGroup::rowOf(const std::string& name) const {
    for (const Ref<Row>& each : rows()) {
        if (each->name == name) return each;
    }
    throw NoMatchError(format("Record %s not found in %s", name, group_));
}

std::vector<std::string> NotifyGroup::names() const {
    std::vector<std::string> all;
    for (const Ref<Row>& each : rows()) all.push_back(each->name);
    return all;
}

bool NotifyGroup::hasNotify(const std::string& name) const {
    return std::ranges::count(names(), name) > 0;
}

std::string NotifyGroup::nextNotifyName() const {
    const std::vector<std::string> all = names();
    if (all.empty()) throw NoMatchError(format("no more notify in %s", group_));
    return all.front();
}

void NotifyGroup::addNotify(const std::string& name, const Value& data) {
    storage_->proxy().insert<Row>(group_, name, toJson(data));
    notify("notifyCount", notifyCount());
}

Value NotifyGroup::getNotify(const std::string& name) const {
    const std::string& data = rowOf(name)->data;
    try {
        // Data that can't be parsed gives null instead of an error, so such a row can still be
        // received and removed.
        return parseJson(data);
    } catch (const DataError&) {
        return nullptr;  // a badge counts without it
    }
}

Value NotifyGroup::recieveNotify(const std::string& name) {
    // The data is read before its row goes. Both lookups take the first match, so of two rows with
    // one name the same one is read and removed, and the other still counts.
    const Value data = getNotify(name);
    storage_->proxy().remove(rowOf(name));
    notify("notifyCount", notifyCount());
    return data;
}

const PropertyTable* NotifyGroup::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&NotifyGroup::notifyCount>("notifyCount");
    return &table;
}

}  // namespace model::gameNotify
