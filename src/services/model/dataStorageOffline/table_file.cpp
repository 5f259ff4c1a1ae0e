/*
 * Turns a table into the content of its file and back. The writer puts out a signature, a version,
 * the column names, the number of rows and then the rows, whose values stand in the order of the
 * names. The reader takes these parts in the same order and checks them against each other. It
 * matches values to columns by name, so the order of the columns may change between builds. Rows
 * are returned only when the whole file could be read; until then the table itself isn't touched.
 */
#include "services/model/dataStorageOffline/table_file.h"

#include <algorithm>
#include <string>

#include "platform/core/error.h"
#include "utils/io/io.h"
#include "utils/text/format.h"

namespace model::dataStorageOffline {
namespace {

using dataStorage::AnyColumn;
using dataStorage::DataProxy;
using dataStorage::TableRecord;

constexpr const char* SIGNATURE = "OTS";
// `readTable` accepts this number and the older one, so another layout needs a new number and its
// own case there.
constexpr int VERSION = 2;
/// The first version had no notes of the storage in its rows.
constexpr int VERSION_WITHOUT_METADATA = 1;

// The names in the file and the values in each row both rely on this order: value i belongs to
// name i.
std::vector<AnyColumn*> sortedColumns(const TableRecord& row) {
    std::vector<AnyColumn*> columns = row.columns();
    std::ranges::sort(columns, {}, &AnyColumn::name);
    return columns;
}

// A row with the columns a and b and one note becomes four items: a, b, a list of one key and a
// list of one value. The last two lists are there even when they are empty, because `rowFromList`
// counts on them.
Value rowToList(const TableRecord& row) {
    std::vector<Value> list;
    for (const AnyColumn* each : sortedColumns(row)) list.push_back(each->value());
    std::vector<Value> keys, values;
    const Ref<ValueRecord> metadata = row.metadata();
    for (const auto& [key, value] : metadata->fields()) {
        keys.push_back(key);
        values.push_back(value);
    }
    list.push_back(Value::makeList(std::move(keys)));
    list.push_back(Value::makeList(std::move(values)));
    return Value::makeList(std::move(list));
}

// The result points into the list of `value`, which has to stay alive as long as the items are
// used.
const std::vector<Value>& itemsOf(const Value& value) {
    if (!value.list()) throw DataError("Not a list: " + value.toText());
    return value.list()->items;
}

/// The digest doesn't cover the names. A build may have some columns more than the one that wrote
/// the file, or some fewer; a strange name in the place of one of ours is damaged.
void checkNames(const std::vector<Value>& names, const TableRecord& row) {
    // Counts the columns of this build that the file names. With the columns a and b, a file with
    // a, b, c gives 2 and passes, as does one with only a, which gives 1 of 1 name. A file with a,
    // x gives 1, fewer than both sides have, and is refused. A renamed column looks just like
    // that.
    const auto known =
        static_cast<size_t>(std::ranges::count_if(row.columns(), [&](const AnyColumn* each) {
            return std::ranges::count(names, Value(each->name())) > 0;
        }));
    if (known < names.size() && known < row.columns().size()) {
        throw DataError("The names of the columns are damaged");
    }
}

Ref<TableRecord> rowFromList(const std::vector<Value>& list, const std::vector<Value>& names,
                             bool hasMetadata, const DataProxy::Table& table) {
    // With three columns a row has five items, or three in the first version. The indexes below
    // depend on this check.
    if (list.size() != names.size() + (hasMetadata ? 2 : 0)) {
        throw DataError("A row of " + std::to_string(list.size()) + " values");
    }
    const auto object = make<ValueRecord>();
    for (size_t i = 0; i < names.size(); ++i) object->set(names[i].toText(), list[i]);
    Ref<TableRecord> row = table.create();
    row->fill(*object);
    if (!hasMetadata) return row;

    const std::vector<Value>& keys = itemsOf(list[names.size()]);
    const std::vector<Value>& values = itemsOf(list[names.size() + 1]);
    // Keys and values are paired by position; what is left over in the longer list is ignored.
    for (size_t i = 0; i < std::min(keys.size(), values.size()); ++i) {
        row->setMetadata(keys[i].toText(), values[i]);
    }
    return row;
}

}  // namespace

void writeTable(BytesWriter& output, const DataProxy::Table& table) {
    std::vector<Value> names, rows;
    // The names come from a fresh row, so an empty table has them in its file too.
    const Ref<TableRecord> sample = table.create();
    for (const AnyColumn* each : sortedColumns(*sample)) names.push_back(each->name());
    for (const Value& row : table.rows->toArray()) {
        rows.push_back(rowToList(*row.object<TableRecord>()));
    }
    // Has to be counted before `rows` is moved from below.
    const auto count = static_cast<int32_t>(rows.size());

    IO::STRING.write(output, SIGNATURE);
    output.writeInt(VERSION);
    IO::OBJECT.write(output, Value::makeList(std::move(names)));
    output.writeInt(count);
    IO::OBJECT_WITH_SIGNATURE.write(output, Value::makeList(std::move(rows)));
}

std::vector<Ref<TableRecord>> readTable(BytesReader& input, const DataProxy::Table& table) {
    if (IO::STRING.read(input) != SIGNATURE) throw DataError("Неверная сигнатура файла");
    const int version = input.readInt();
    if (version != VERSION && version != VERSION_WITHOUT_METADATA) {
        throw DataError(format("Неизвестная версия файла: %d", version));
    }
    const Value names = IO::OBJECT.read(input);
    const int count = input.readInt();
    const bool hasMetadata = version != VERSION_WITHOUT_METADATA;
    const Value rows = IO::OBJECT_WITH_SIGNATURE.read(input);
    if (count != static_cast<int>(itemsOf(rows).size())) {
        throw DataError("A file of " + std::to_string(count) + " rows has another number of them");
    }
    // Checked once for the whole file, and also when it has no rows.
    checkNames(itemsOf(names), *table.create());
    std::vector<Ref<TableRecord>> result;
    for (const Value& each : itemsOf(rows)) {
        result.push_back(rowFromList(itemsOf(each), itemsOf(names), hasMetadata, table));
    }
    return result;
}

}  // namespace model::dataStorageOffline
