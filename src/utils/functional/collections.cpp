#include "utils/functional/collections.h"

#include <algorithm>
#include <cmath>

#include "platform/core/error.h"
#include "utils/text/format.h"

namespace utils {

std::vector<int> range(double start, double stop, double stride) {
    const int64_t last = toInt32(stop);
    const int64_t step = toInt32(stride);
    std::vector<int> result;
    for (int64_t next = toInt32(start); step > 0 ? next < last : step < 0 && next > last;
         next += step) {
        result.push_back(static_cast<int>(next));
    }
    return result;
}

std::vector<Value> keys(const Value& collection) {
    std::vector<Value> result;
    if (const ValueList* list = collection.list()) {
        for (size_t i = 0; i < list->items.size(); ++i) result.emplace_back(i);
    } else if (const ValueRecord* record = collection.record()) {
        for (const auto& [name, value] : record->fields()) result.emplace_back(name);
    } else if (const Object* object = collection.object(); object && object->properties()) {
        for (const Property& each : object->properties()->all()) result.emplace_back(each.name);
    }
    return result;
}

std::vector<Value> values(const Value& collection) {
    if (const ValueList* list = collection.list()) return list->items;
    std::vector<Value> result;
    if (const ValueRecord* record = collection.record()) {
        for (const auto& [name, value] : record->fields()) result.push_back(value);
    } else {
        for (const Value& each : keys(collection)) result.push_back(valueAt(collection, each));
    }
    return result;
}

Value zipToObject(const Value& keys, const Value& values, Value target) {
    const std::vector<Value> names = utils::values(keys);
    const std::vector<Value> items = utils::values(values);
    for (size_t i = 0; i < std::min(names.size(), items.size()); ++i) {
        target.object()->setProperty(names[i].toText(), items[i]);
    }
    return target;
}

Predicate matchTest(const Value& match) {
    if (match.isNull()) return IsNull;
    if (match.isText()) return [match](const Value& value) { return value.looseEquals(match); };
    if (match.isFunction()) {
        return [match](const Value& value) { return match.call({&value, 1}).toBool(); };
    }
    throw Error(format("%s is incorrect match object", match));
}

Predicate matchTest(const std::regex& match) {
    return [match](const Value& value) {
        if (!value.isText()) throw Error(format("%s is no text to search in", value));
        return std::regex_search(value.text(), match);
    };
}

void disputes(
    const Value& a, const Value& b,
    const std::function<Value(const Value&, const Value&, const Value&)>& decide,
    const std::function<void(const Value&, const Value&, const Value&, const Value&)>& apply) {
    std::vector<Value> names = keys(a);
    for (const Value& each : keys(b)) {
        if (!a.record() || !a.record()->find(each.text())) names.push_back(each);
    }
    for (const Value& key : names) {
        const Value ofA = defValue(a, {}, key);
        const Value ofB = defValue(b, {}, key);
        const Value decision = decide(key, ofA, ofB);
        if (!decision.isNone()) apply(key, decision, ofA, ofB);
    }
}

double notNaN(double number) {
    return std::isnan(number) ? 0 : number;
}

}  // namespace utils
