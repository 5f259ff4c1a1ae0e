/*
 * Handles a row without knowing its class: columns enter themselves in one list while the row is
 * constructed, and the key, comparison, export and lookup by name walk that list. New values go
 * through the column's setValue, which notifies listeners only on a change. Notes live apart in
 * metadata_ and count neither for the key nor for equality.
 */
#include "services/model/dataStorage/table_record.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "platform/core/error.h"

namespace model::dataStorage {

std::string TableRecord::tableName(Class record) {
    const std::string name = record->name();
    return name.substr(0, name.rfind("Record"));
}

std::string TableRecord::key() const {
    std::string key;
    for (const AnyColumn* each : columns_) {
        if (!each->isKey()) continue;
        // A null part keeps its separator, so "main" and 3 give "main::3", and a null before the 3
        // gives "::3".
        if (each != columns_.front()) key += "::";
        if (const Value value = each->value(); !value.isNull()) key += value.toText();
    }
    return key;
}

bool TableRecord::equals(const TableRecord& other) const {
    // Columns are paired by position and cast to each other's type, which throws on a mismatch:
    // compare only rows of one class.
    return std::ranges::equal(columns_, other.columns_,
                              [](const AnyColumn* a, const AnyColumn* b) { return a->equals(*b); });
}

Ref<ValueRecord> TableRecord::toObject() const {
    const auto object = make<ValueRecord>();
    for (const AnyColumn* each : columns_) object->set(each->name(), each->value());
    return object;
}

std::vector<Value> TableRecord::createRow() const {
    std::vector<Value> values;
    for (const AnyColumn* each : columns_) values.push_back(each->value());
    return values;
}

Value TableRecord::asArray() const {
    std::vector<Value> schema;
    for (const AnyColumn* each : columns_) {
        schema.push_back(Value::makeRecord({{"name", each->name()}, {"type", each->type()}}));
    }
    return Value::makeList(std::move(schema));
}

void TableRecord::fill(const ValueRecord& object) {
    for (AnyColumn* each : columns_) {
        if (const Value* value = object.find(each->name())) each->setValue(*value);
    }
}

void TableRecord::setMetadata(std::string_view name, const Value& value) {
    if (metadata_->get(name).looseEquals(value)) return;
    if (value.isNone()) {
        metadata_->remove(name);
    } else {
        metadata_->set(name, value);
    }
    // The notes aren't sent along; a listener fetches a copy through getProperty.
    notify(METADATA, nullptr);
}

AnyColumn* TableRecord::find(std::string_view name) const {
    const auto found = std::ranges::find(columns_, name, &AnyColumn::name);
    return found == columns_.end() ? nullptr : *found;
}

bool TableRecord::hasProperty(std::string_view name) const {
    return find(name) || name == METADATA;
}

Value TableRecord::getProperty(std::string_view name) const {
    if (name == METADATA) return metadata();
    const AnyColumn* column = find(name);
    return column ? column->value() : Value();
}

void TableRecord::setProperty(std::string_view name, const Value& value) {
    AnyColumn* column = find(name);
    // Metadata ends here too: getProperty reads it, but it is changed through setMetadata.
    if (!column) throw Error(tableName() + " has no column " + std::string(name));
    column->setValue(value);
}

std::string TableRecord::toString() const {
    std::string text = tableName() + "( ";
    for (const AnyColumn* each : columns_) {
        text += std::string(each->name()) + "=" + each->value().toText() + " ";
    }
    return text + toJson(metadata_) + " )";
}

AnyColumn::AnyColumn(TableRecord* row, std::string_view name, bool isKey)
    : row_(row), name_(name), isKey_(isKey) {
    // Members are constructed in declaration order, which gives the list its order. The derived
    // column isn't built yet, so only its address may be used here.
    row->columns_.push_back(this);
}

}  // namespace model::dataStorage
