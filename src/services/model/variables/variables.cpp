/*
 * Indexes one group's rows of the variables table by name, and reads and writes values through
 * that index. After init has copied the rows already there, it listens to the table, and from then
 * on take and lose alone change the index; write leaves that to the listeners. So init has to run
 * before stored values can be found.
 */
#include "services/model/variables/variables.h"

#include <charconv>

#include "utils/text/format.h"

namespace model::variables {
namespace {

std::string_view withoutBlanks(std::string_view text) {
    // from_chars skips neither blanks nor a plus sign. For a text of blanks alone the search gives
    // npos, which the minimum turns into the full length, so nothing is left.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
    if (text.starts_with('+')) text.remove_prefix(1);
    return text;
}

}  // namespace

void Variables::init() {
    const ListOf<Row> list = proxy_->list<Row>();
    for (const Ref<Row>& each : list.items()) take(each);
    list->itemAdded().add(this,
                          [this](IListView&, const Value& row, int) { take(row.object<Row>()); });
    list->itemRemoved().add(this,
                            [this](IListView&, const Value& row, int) { lose(row.object<Row>()); });
}

void Variables::take(const Ref<Row>& row) {
    if (row->group == group_) rows_[row->name] = row;
}

void Variables::lose(const Ref<Row>& row) {
    const auto found = rows_.find(row->name);
    // A row of another group, or one that a later row of the same name has replaced, isn't the one
    // in the index and mustn't erase it.
    if (found == rows_.end() || found->second != row) return;
    rows_.erase(found);
    // Two devices may have written the same variable: the other row counts now.
    for (const Ref<Row>& each : proxy_->list<Row>().items()) {
        if (each->name == row->name) take(each);
    }
}

Value Variables::read(const std::string& name) const {
    const auto found = rows_.find(name);
    return found == rows_.end() ? Value() : found->second->value.value();
}

int Variables::readInt(const std::string& name) const {
    const std::string text = readString(name);
    std::string_view digits = withoutBlanks(text);
    const bool negative = digits.starts_with('-');
    if (negative) digits.remove_prefix(1);
    const bool hexadecimal = digits.starts_with("0x") || digits.starts_with("0X");
    if (hexadecimal) digits.remove_prefix(2);
    // Stays 0 when there are no digits or they exceed 64 bits. The cast below keeps the low 32
    // bits: "0xFFFFFFFF" gives -1, and "-0x10" gives -16.
    uint64_t number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number, hexadecimal ? 16 : 10);
    return static_cast<int32_t>(negative ? -number : number);
}

double Variables::readFloat(const std::string& name) const {
    const std::string text = readString(name);
    const std::string_view digits = withoutBlanks(text);
    // Remains the answer when the text doesn't begin with a number, as from_chars then leaves it
    // untouched.
    double number = NAN;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

void Variables::write(const std::string& name, const Value& value) {
    const auto found = rows_.find(name);
    // Writing an undefined value deletes the row, and does nothing if there is none.
    if (value.isUndefined()) {
        if (found != rows_.end()) proxy_->remove(found->second);
        return;
    }
    const Ref<Row> row = found == rows_.end() ? proxy_->insert<Row>(group_, name) : found->second;
    row->value.setValue(value);
}

const std::string& Variables::orWrite(const std::string& name, const Value& byDefault) {
    // The name is handed back so that the callers can store and read in one expression.
    if (!hasKey(name)) write(name, byDefault);
    return name;
}

void Variables::fail(const std::string& name) const {
    throw Error(format("key %s not exists", name));
}

Ref<Object> VariablesProvider::apply(const Inject& in) {
    if (!variables_) {
        variables_ =
            make<Variables>(in.injector().get<dataStorage::IDataStorage>()->proxy(), group_);
    }
    return variables_;
}

void VariablesProvider::dispose() {
    if (variables_) variables_->destroy();
}

}  // namespace model::variables
