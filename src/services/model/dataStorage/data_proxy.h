#pragma once

#include <deque>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "services/model/dataStorage/tables.h"
#include "utils/collections/viewed_array_list.h"

namespace model::dataStorage {

/// The player's tables in memory. Modules find, add, change and remove rows here; whoever saves
/// them follows the signals.
///
///     const auto row = proxy.selectFirst<UserCoinsRecord>(
///         [](const UserCoinsRecord& each) { return each.currency == "common"; });
class DataProxy final : public virtual Object {
public:
    /// One of the tables, for those who deal with all of them alike.
    struct Table {
        const std::string name;
        const Class record;
        Ref<TableRecord> (*const create)();
        bool (*const CAN_STORE_TO)(StoreType);
        const Ref<ViewedArrayList> rows = make<ViewedArrayList>();
        /// Its file was damaged, so rows may be missing that the server still knows.
        bool broken = false;
    };

    void init() override;

    /// In a fixed order.
    std::deque<Table>& tables() { return tables_; }
    /// A class that isn't one of a table's rows is an error.
    Table& table(Class record);

    template <class Record>
    ListOf<Record> list() {
        return table(classOf<Record>()).rows;
    }
    /// All rows that pass a filter, in the order of the table.
    template <class Record, class Filter>
    std::vector<Ref<Record>> select(Filter filter) {
        std::vector<Ref<Record>> selected;
        for (const Ref<Record>& each : list<Record>().items()) {
            if (filter(*each)) selected.push_back(each);
        }
        return selected;
    }
    /// The first of them, or null.
    template <class Record, class Filter>
    Ref<Record> selectFirst(Filter filter) {
        const std::vector<Ref<Record>> selected = select<Record>(std::move(filter));
        return selected.empty() ? nullptr : selected.front();
    }

    /// Makes a row with these values, in the order of its columns. Ids are not among them.
    template <class Record, class... Values>
    Ref<Record> insert(const Values&... values) {
        const auto row = make<Record>();
        fill(*row, {Value(values)...});
        add(row);
        return row;
    }
    void add(const Ref<TableRecord>& row);
    /// A row that isn't in its table is an error.
    void remove(const Ref<TableRecord>& row);

    /// Lets everybody who keeps newer values for rows put them in.
    void flush();
    /// All values of all tables.
    Ref<ValueRecord> toObject() const;

    Signal<Table&, TableRecord&> rowInserted;
    Signal<Table&, TableRecord&> rowDeleted;
    /// With the name of the column; "metadata" for what the storage notes about the row.
    Signal<Table&, TableRecord&, std::string_view> rowUpdated;

private:
    void follow(Table& home);
    static void fill(TableRecord& row, const std::vector<Value>& values);

    std::deque<Table> tables_;
};

}  // namespace model::dataStorage
