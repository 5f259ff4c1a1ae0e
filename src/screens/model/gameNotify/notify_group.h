#pragma once

#include <string>
#include <vector>

#include "services/model/dataStorage/data_storage.h"
#include "utils/binding/notify_property_changed.h"

namespace model::gameNotify {

/// Things of one kind that the player hasn't looked at yet: new food in the store, new pages of the
/// diary. They are rows of the player's tables. Tells of "notifyCount", which a badge shows.
class NotifyGroup : public ObservableObject {
public:
    NotifyGroup(Inject in, std::string group) : storage_(in), group_(std::move(group)) {}

    int notifyCount() const { return static_cast<int>(rows().size()); }
    std::vector<std::string> names() const;
    bool hasNotify(const std::string& name) const;
    /// The oldest. An empty group is an error.
    std::string nextNotifyName() const;

    /// Adds something new, also when there is one of that name already.
    void addNotify(const std::string& name, const Value& data = nullptr);
    /// The data of the first of that name. Without one it is an error.
    Value getNotify(const std::string& name) const;
    /// Gives the data of the first of that name, which the player has now seen.
    Value recieveNotify(const std::string& name);

    const PropertyTable* properties() const override;

private:
    using Row = dataStorage::UserNotifyRecord;

    std::vector<Ref<Row>> rows() const;
    Ref<Row> rowOf(const std::string& name) const;

    Ref<dataStorage::IDataStorage> storage_;
    const std::string group_;
};
using INotifyGroup = NotifyGroup;
using INotifyGroupView = NotifyGroup;

}  // namespace model::gameNotify
