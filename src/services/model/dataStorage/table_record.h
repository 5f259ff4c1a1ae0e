#pragma once

#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/system/machine.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/date/date.h"
#include "utils/package.h"

namespace model::dataStorage {

class AnyColumn;

/// Where tables are kept: in the device's files, on the game server.
enum class StoreType { OFFLINE, REMOTE };

/// The notes about a row that the server has: its id there, and the server's times.
struct MetaField {
    static constexpr const char* ID = "rdc:id";
    static constexpr const char* CREATED = "rdc:ct";
    static constexpr const char* UPDATED = "rdc:ut";
};

/// A row of one of the player's tables. It tells of each change of its values; whoever saves rows
/// listens to that.
///
/// A class of rows is named after its table, "UserCoins", and "Record"; its columns are named after
/// those of the table. Files and the server know them by these names.
class TableRecord : public ObservableObject {
public:
    /// Marks the columns that tell a row from all others of its table.
    enum Role { KEY };
    /// The property that holds the notes about a row, beside its columns.
    static constexpr std::string_view METADATA = "metadata";

    /// "UserCoins"
    std::string tableName() const { return tableName(classInfo()); }
    static std::string tableName(Class record);
    /// A table that must stay out of a store has its own function of this name.
    static bool CAN_STORE_TO(StoreType) { return true; }

    /// In the order of their declaration.
    const std::vector<AnyColumn*>& columns() const { return columns_; }
    /// The values of the key, joined by "::".
    std::string key() const;
    /// Whether the rows agree, as far as files and servers can tell.
    bool equals(const TableRecord& other) const;

    /// All values by name.
    Ref<ValueRecord> toObject() const;
    /// For the server: all values in the order of the columns, and the name and type of each.
    std::vector<Value> createRow() const;
    Value asArray() const;
    /// Takes the values that the object has; what it lacks stays as it is.
    void fill(const ValueRecord& object);

    /// What the storage notes about the row, such as the server's id for it. Null removes a note.
    Value getMetadata(std::string_view name) const { return metadata_->get(name); }
    void setMetadata(std::string_view name, const Value& value);
    /// A copy of all notes.
    Ref<ValueRecord> metadata() const { return make<ValueRecord>(metadata_->fields()); }

    /// The row is about to be written: whoever keeps a newer value elsewhere puts it in now.
    void flush() { onFlush.dispatch(*this); }
    Signal<TableRecord&> onFlush;

    bool hasProperty(std::string_view name) const override;
    Value getProperty(std::string_view name) const override;
    void setProperty(std::string_view name, const Value& value) override;
    std::string toString() const override;

private:
    friend class AnyColumn;
    friend class DataProxy;

    AnyColumn* find(std::string_view name) const;

    std::vector<AnyColumn*> columns_;
    Ref<ValueRecord> metadata_ = make<ValueRecord>();
    Slot followed_;  // by the table that it is in
};

/// One value of a row, whatever its kind.
class AnyColumn {
public:
    AnyColumn(const AnyColumn&) = delete;
    AnyColumn& operator=(const AnyColumn&) = delete;

    std::string_view name() const { return name_; }
    bool isKey() const { return isKey_; }
    /// How the server calls this kind of value.
    virtual const char* type() const = 0;

    virtual Value value() const = 0;
    /// Takes what files and the server give, whatever its kind.
    virtual void setValue(const Value& value) = 0;
    virtual bool equals(const AnyColumn& other) const = 0;

protected:
    AnyColumn(TableRecord* row, std::string_view name, bool isKey);
    ~AnyColumn() = default;
    void tell() const { row_->notify(name_, value()); }

private:
    TableRecord* const row_;
    const std::string_view name_;
    const bool isKey_;
};

/// Tells rows apart that have nothing else to tell them by: each new row has an id that no other
/// row has, on any device.
struct GUID {
    std::string text;

    operator Value() const { return text; }
    bool operator==(const GUID&) const = default;
};

/// The kinds of values: how the server calls them, what a new row holds, what is made of a value
/// from a file, and when two rows agree.
template <class T>
struct ColumnKind;

template <>
struct ColumnKind<std::string> {
    static constexpr const char* TYPE = "String";
    static std::optional<std::string> initial() { return {}; }
    static std::string read(const Value& value) { return value.toText(); }
    static bool equal(const std::string& a, const std::string& b) { return a == b; }
};
template <>
struct ColumnKind<int32_t> {
    static constexpr const char* TYPE = "int";
    static std::optional<int32_t> initial() { return 0; }
    static int32_t read(const Value& value) { return value.toInt(); }
    static bool equal(int32_t a, int32_t b) { return a == b; }
};
template <>
struct ColumnKind<double> {
    static constexpr const char* TYPE = "Number";
    static std::optional<double> initial() { return NAN; }
    static double read(const Value& value) { return value.toNumber(); }
    static bool equal(double a, double b) { return std::abs(a - b) < 0.001; }
};
template <>
struct ColumnKind<bool> {
    static constexpr const char* TYPE = "Boolean";
    static std::optional<bool> initial() { return false; }
    static bool read(const Value& value) { return value.toBool(); }
    static bool equal(bool a, bool b) { return a == b; }
};
template <>
struct ColumnKind<Date> {
    static constexpr const char* TYPE = "Date";
    static std::optional<Date> initial() { return {}; }
    static Date read(const Value& value) { return Date(value.toNumber()); }
    static bool equal(const Date& a, const Date& b) { return std::abs(a.ms() - b.ms()) <= 1000; }
};
template <>
struct ColumnKind<GUID> {
    static constexpr const char* TYPE = "GUID";
    static std::optional<GUID> initial() { return GUID{machine::uniqueId()}; }
    static GUID read(const Value& value) { return {value.toText()}; }
    static bool equal(const GUID& a, const GUID& b) { return a == b; }
};

/// One value of a row. It is read and set like any member:
///
///     row->amount = row->amount + 1;
template <class T>
class Column final : public AnyColumn {
public:
    Column(TableRecord* row, std::string_view name) : AnyColumn(row, name, false) {}
    Column(TableRecord* row, std::string_view name, TableRecord::Role)
        : AnyColumn(row, name, true) {}

    /// A text or a date may be missing. It reads as an empty text, or as the first moment of 1970.
    bool isNull() const { return !value_; }
    const T& get() const;
    operator const T&() const { return get(); }
    bool operator==(const T& other) const { return get() == other; }
    bool operator==(const Column& other) const { return get() == other.get(); }

    Column& operator=(T value) { return set(std::move(value)); }
    Column& operator=(
        std::nullptr_t) requires std::is_same_v<T, std::string> || std::is_same_v<T, Date> {
        return set({});
    }

    const char* type() const override { return Kind::TYPE; }
    Value value() const override { return value_ ? Value(*value_) : Value(nullptr); }
    void setValue(const Value& value) override;
    bool equals(const AnyColumn& other) const override;

private:
    using Kind = ColumnKind<T>;
    Column& set(std::optional<T> value);

    std::optional<T> value_ = Kind::initial();
};

template <class T>
const T& Column<T>::get() const {
    static const T none = Kind::read("");
    return value_ ? *value_ : none;
}

template <class T>
void Column<T>::setValue(const Value& value) {
    // Numbers and truths always have a value; what is missing is 0 or false.
    set(value.isNone() && !Kind::initial() ? std::optional<T>() : Kind::read(value));
}

template <class T>
bool Column<T>::equals(const AnyColumn& other) const {
    const auto& same = dynamic_cast<const Column&>(other);
    return isNull() == same.isNull() && Kind::equal(get(), same.get());
}

template <class T>
Column<T>& Column<T>::set(std::optional<T> value) {
    if (value_ == value) return *this;
    value_ = std::move(value);
    tell();
    return *this;
}

}  // namespace model::dataStorage
