/*
 * Holds the player's tables and turns changes of their lists into signals. Adding and removing
 * only touch the list of the row's table; the listeners set up by init then announce the change.
 * These listeners keep references to the tables, so the deque must not lose or reorder its
 * elements afterwards.
 */
#include "services/model/dataStorage/data_proxy.h"

#include <algorithm>

#include "platform/core/error.h"

namespace model::dataStorage {
namespace {

// The fold pushes one table for each type from left to right, so the type list in init sets the
// order of the tables.
template <class... Records>
void addTables(std::deque<DataProxy::Table>& tables) {
    (tables.push_back({TableRecord::tableName(classOf<Records>()), classOf<Records>(),
                       []() -> Ref<TableRecord> { return make<Records>(); },
                       &Records::CAN_STORE_TO}),
     ...);
}

}  // namespace

void DataProxy::init() {
    addTables<UserVariablesRecord, UserTimersRecord, UserNotifyRecord, UserCoinsRecord,
              UserScaleRecord, UserGameLevelsRecord, UserInventoryRecord, UserDecorRecord,
              UserDiaryPageRecord, UserChestSlotRecord, UserInteriorPlaceRecord, UserFriendsRecord,
              UserLocationRecord, UserActiveQuestsRecord, UserCompletedQuestsRecord>(tables_);
    for (Table& each : tables_) follow(each);
}

DataProxy::Table& DataProxy::table(Class record) {
    const auto found = std::ranges::find(tables_, record, &Table::record);
    if (found == tables_.end()) throw Error("Record not found for class " + record->name());
    return *found;
}

// Ids are skipped without using up a value. For the columns id, a, b, a single value goes into a
// and leaves b as it was made; three values are an error. insert calls this before the row joins
// its table, so no update is announced.
void DataProxy::fill(TableRecord& row, const std::vector<Value>& values) {
    auto value = values.begin();
    for (AnyColumn* each : row.columns()) {
        if (dynamic_cast<Column<GUID>*>(each)) continue;
        if (value == values.end()) break;
        each->setValue(*value++);
    }
    if (value != values.end()) throw Error("Too many values for " + row.tableName());
}

void DataProxy::follow(Table& home) {
    // These listeners are the first of each list, so that everybody hears of a new row before a
    // later listener changes it.
    home.rows->itemAdded().add(this, [this, &home](IListView&, const Value& value, int) {
        TableRecord& row = *value.object<TableRecord>();
        // Subscribed before rowInserted goes out, so a change that one of its listeners makes to
        // the new row is announced as an update. The row keeps the connection for its removal.
        row.followed_ = row.propertyChangedSignal().add(
            this, [this, &home, &row](INotifyPropertyChanged&, std::string_view column,
                                      const Value&) { rowUpdated.dispatch(home, row, column); });
        rowInserted.dispatch(home, row);
    });
    home.rows->itemRemoved().add(this, [this, &home](IListView&, const Value& value, int) {
        TableRecord& row = *value.object<TableRecord>();
        // Cut before rowDeleted goes out, so changes its listeners make to the row are no longer
        // announced.
        row.followed_.remove();
        rowDeleted.dispatch(home, row);
    });
}

void DataProxy::add(const Ref<TableRecord>& row) {
    table(row->classInfo()).rows->addItem(row);
}

void DataProxy::remove(const Ref<TableRecord>& row) {
    ViewedArrayList& rows = *table(row->classInfo()).rows;
    // Checked first, so that removing a row twice throws instead of passing unnoticed.
    if (rows.getItemIndex(row) < 0) throw Error("record not exists in table");
    rows.removeItem(row);
}

void DataProxy::flush() {
    for (const Table& each : tables_) {
        for (const Ref<TableRecord>& row : ListOf<TableRecord>(each.rows).items()) row->flush();
    }
}

Ref<ValueRecord> DataProxy::toObject() const {
    const auto object = make<ValueRecord>();
    for (const Table& each : tables_) {
        std::vector<Value> rows;
        for (const Ref<TableRecord>& row : ListOf<TableRecord>(each.rows).items()) {
            rows.push_back(row->toObject());
        }
        // A table without rows is still written, as an empty list under its name.
        object->set(each.name, Value::makeList(std::move(rows)));
    }
    return object;
}

}  // namespace model::dataStorage
