/*
 * Makes a request body out of changed rows and brings the server's answer back into them. A
 * written row without an id is sent as an insert, one with an id as an update. Inserted and
 * removed rows are remembered in the order in which they were sent, because the answer names the
 * new keys by position alone. An answer is checked for all tables before the first row is changed.
 */
#include "services/model/dataStorageRemote/buffer_patch.h"

#include <algorithm>

namespace model::dataStorageRemote {
namespace {

using dataStorage::MetaField;

// Gives an empty value when `record` is no record, so that lookups in an incomplete answer need no
// checks of their own.
Value memberOf(const Value& record, std::string_view name) {
    return record.record() ? record.record()->get(name) : Value();
}

}  // namespace

TablePatch::TablePatch(const TableChanges& changes) : name_(changes.name) {
    std::vector<Value> inserts, removals, updates;
    for (const auto& row : changes.written) {
        std::vector<Value> values = row->createRow();
        if (const Value id = row->getMetadata(MetaField::ID); id.isNone()) {
            inserted_.push_back(row);
            inserts.push_back(Value::makeList(std::move(values)));
        } else {
            // An update carries its id in front: id 5 with the values a, b is sent as 5, a, b,
            // while an insert would be a, b.
            values.insert(values.begin(), id);
            updates.push_back(Value::makeList(std::move(values)));
        }
    }
    for (const auto& row : changes.removed) {
        const Value id = row->getMetadata(MetaField::ID);
        // The server has given this row no id, so there is nothing to ask it to remove.
        if (id.isNone()) continue;
        removed_.push_back(row);
        removals.push_back(id);
    }
    // At least one of the two lists must have a row, since the schema is read from the first one.
    const Rows& any = changes.written.empty() ? changes.removed : changes.written;
    patch_ = Value::makeRecord({{"schema", any.front()->asArray()}});
    for (const auto& [kind, list] :
         {std::pair("insert", &inserts), {"remove", &removals}, {"update", &updates}}) {
        if (!list->empty()) patch_.record()->set(kind, Value::makeList(std::move(*list)));
    }
}

void TablePatch::apply(ILogger& logger, const ValueRecord& answer) const {
    const auto checkCount = [&](const Rows& rows, const char* kind, const char* warning) {
        // Another count, or none, is only logged; the keys are still handed out.
        const Value count = memberOf(answer.get(kind), "count");
        if (!rows.empty() && count != Value(rows.size()))
            logger.warn(warning, {rows.size(), count});
    };
    checkCount(inserted_, "insert", "Inserts count not match {0} and {1}");
    checkCount(removed_, "remove", "Deleted  count not match  {0} and {1}");

    if (const ValueList* keys = memberOf(answer.get("insert"), "keys").list()) {
        // If two rows were inserted and one key came back, the second row stays without an id and
        // is sent as an insert when it is next written.
        for (size_t i = 0; i < std::min(inserted_.size(), keys->items.size()); ++i) {
            const Value& key = keys->items[i];
            if (key.isText() || key.isNumber()) inserted_[i]->setMetadata(MetaField::ID, key);
        }
    }
    // A row that is put back later is a new one for the server.
    for (const auto& row : removed_) row->setMetadata(MetaField::ID, nullptr);
}

Value BufferPatch::patch() const {
    const auto tables = make<ValueRecord>();
    for (const TablePatch& each : tables_) tables->set(each.tableName(), each.patch());
    return Value::makeRecord({{"tables", tables}});
}

bool BufferPatch::apply(ILogger& logger, const ValueRecord& result) const {
    const auto answerTo = [&](const TablePatch& table) {
        return memberOf(result.get("tables"), table.tableName()).record();
    };
    // Must come before the loop: a table without an answer found halfway would leave the earlier
    // ones already changed.
    if (!result.get("patchTime").isNumber() || !std::ranges::all_of(tables_, answerTo))
        return false;
    for (const TablePatch& each : tables_) each.apply(logger, *answerTo(each));
    return true;
}

}  // namespace model::dataStorageRemote
