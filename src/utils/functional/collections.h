#pragma once

#include <algorithm>
#include <concepts>
#include <vector>

#include "platform/core/color.h"
#include "platform/core/properties.h"
#include "platform/core/random.h"
#include "utils/collections/dictionary.h"
#include "utils/functional/converters.h"

namespace utils {

// ---- Typed lists --------------------------------------------------------------------------------

/// A dynamic list with its elements as `T`.
template <class T>
std::vector<T> toVector(const Value& list) {
    std::vector<T> result;
    if (!list.list()) return result;
    for (const Value& each : list.list()->items) result.push_back(fromValue<T>(each));
    return result;
}

/// The items' values by the items' keys. An item without a key is left out; of two with the same
/// key the later one stays.
template <class Item, class KeyOf, class ValueOf>
auto toMap(const std::vector<Item>& items, KeyOf keyOf, ValueOf valueOf) {
    Dictionary<decltype(keyOf(items[0])), decltype(valueOf(items[0]))> result;
    for (const Item& each : items) {
        const auto key = keyOf(each);
        if (!isAbsent(key)) result.insert_or_assign(key, valueOf(each));
    }
    return result;
}

/// Sorts the items into lists under `keyOf(index, item)`.
template <class Item, class KeyOf, class Key = std::invoke_result_t<KeyOf&, int, const Item&>>
Dictionary<Key, std::vector<Item>> groupBy(const std::vector<Item>& items, KeyOf keyOf,
                                           Dictionary<Key, std::vector<Item>> target = {}) {
    int index = 0;
    for (const Item& each : items) target[keyOf(index++, each)].push_back(each);
    return target;
}

/// One result, `combine(key, items)`, for each group of items with the same key, in the order in
/// which the keys first appear.
template <class Item, class KeyOf, class Combine>
auto foldBy(const std::vector<Item>& items, KeyOf keyOf, Combine combine) {
    using Key = decltype(keyOf(items[0]));
    std::vector<std::pair<Key, std::vector<Item>>> groups;
    for (const Item& each : items) {
        const Key key = keyOf(each);
        const auto sameKey = [&key](const auto& group) { return group.first == key; };
        auto group = std::find_if(groups.begin(), groups.end(), sameKey);
        if (group == groups.end()) group = groups.insert(group, {key, {}});
        group->second.push_back(each);
    }
    std::vector<decltype(combine(groups[0].first, groups[0].second))> result;
    for (const auto& [key, group] : groups) result.push_back(combine(key, group));
    return result;
}

/// Folds the items from the left, beginning with `initial`.
template <class Item, class Result, class Combine>
Result reduce(const std::vector<Item>& items, Combine combine, Result initial) {
    for (const Item& each : items) initial = combine(initial, each);
    return initial;
}
/// The same beginning with the first item; without any the result is empty.
template <class Item, class Combine>
Item reduce(const std::vector<Item>& items, Combine combine) {
    if (items.empty()) return Item();
    Item result = items[0];
    for (size_t i = 1; i < items.size(); ++i) result = combine(result, items[i]);
    return result;
}

template <class Item>
std::vector<Item> arrayConcat(std::vector<Item> a, const std::vector<Item>& b) {
    a.insert(a.end(), b.begin(), b.end());
    return a;
}

/// An element, or an empty one when the list is too short.
template <class Item>
Item arrayFirst(const std::vector<Item>& items) {
    return items.empty() ? Item() : items[0];
}
template <class Item>
Item arraySecond(const std::vector<Item>& items) {
    return items.size() < 2 ? Item() : items[1];
}
template <class Item>
Item arrayLast(const std::vector<Item>& items) {
    return items.empty() ? Item() : items.back();
}

/// The first item for which the test holds, or an empty one.
template <class Item, class Test>
Item firstMatch(const std::vector<Item>& items, Test test) {
    for (const Item& each : items) {
        if (holds(test(each))) return each;
    }
    return Item();
}

/// A copy in random order.
template <class Item>
std::vector<Item> shuffle(std::vector<Item> items) {
    Random::shared().shuffle(items);
    return items;
}

/// Any item with equal chances, or an empty one when there is none.
template <class Item>
Item peekRandom(const std::vector<Item>& items) {
    if (items.empty()) return Item();
    return items[static_cast<size_t>(Random::shared().below(static_cast<int>(items.size())))];
}

/// Whole numbers from `start`, `stride` apart, up to but not including `stop`.
std::vector<int> range(double start, double stop, double stride = 1);
inline std::vector<int> range(double stop) {
    return range(0, stop);
}

/// Every combination of one element of each list. The first list changes fastest, the others move
/// on with its second element; an empty list gives an empty element.
template <class Item>
std::vector<std::vector<Item>> combinaciones(const std::vector<std::vector<Item>>& lists) {
    size_t count = lists.empty() ? 0 : 1;
    for (const auto& list : lists) count *= std::max<size_t>(list.size(), 1);
    if (lists.size() == 1) count = lists[0].size();

    std::vector<std::vector<Item>> result;
    for (size_t number = 0; number < count; ++number) {
        std::vector<Item> combination;
        size_t rest = number;
        for (const auto& list : lists) {
            if (list.empty()) {
                combination.emplace_back();
                continue;
            }
            combination.push_back(list[rest % list.size()]);
            rest = (rest + list.size() - 1) / list.size();
        }
        result.push_back(std::move(combination));
    }
    return result;
}
/// What `make` gives for each combination.
template <class Item, class Make>
auto combinaciones(Make make, const std::vector<std::vector<Item>>& lists) {
    std::vector<decltype(make(lists[0]))> result;
    for (const auto& combination : combinaciones(lists)) result.push_back(make(combination));
    return result;
}

// ---- Dynamic lists and records ------------------------------------------------------------------

/// The indices of a list, the names of a record's fields or of an object's properties.
std::vector<Value> keys(const Value& collection);
std::vector<Value> values(const Value& collection);

template <class Function>
void forEach(const Value& collection, Function function) {
    for (const Value& each : values(collection)) function(each);
}

/// What `function(key, value)` gives for each entry.
template <class Function>
auto enumirate(const Value& collection, Function function) {
    const std::vector<Value> names = keys(collection);
    const std::vector<Value> items = values(collection);
    std::vector<decltype(function(names[0], items[0]))> result;
    for (size_t i = 0; i < names.size(); ++i) result.push_back(function(names[i], items[i]));
    return result;
}

/// A record, or `target`, with the values under the keys, as far as both go.
Value zipToObject(const Value& keys, const Value& values, Value target = Value::makeRecord());

/// The test that `match` stands for: null finds what is absent, a text what is loosely equal to it,
/// a function what it accepts. Anything else is an error.
Predicate matchTest(const Value& match);
/// Finds texts that contain a match.
Predicate matchTest(const std::regex& match);
template <std::predicate<const Value&> Test>
Predicate matchTest(Test test) {
    return test;
}

/// The first element that matches, or null.
template <class Match>
Value firstMatch(const Value& collection, const Match& match) {
    const Predicate test = matchTest(match);
    for (const Value& each : values(collection)) {
        if (test(each)) return each;
    }
    return nullptr;
}
/// The first element whose property matches, or null.
template <class Match>
Value firstMatch(const Value& collection, const std::string& property, const Match& match) {
    const Predicate test = matchTest(match);
    for (const Value& each : values(collection)) {
        if (test(valueAt(each, property))) return each;
    }
    return nullptr;
}

/// Walks over the fields that `a` or `b` has. Where `decide(key, of a, of b)` finds something, it
/// is passed to `apply(key, found, of a, of b)`.
void disputes(
    const Value& a, const Value& b,
    const std::function<Value(const Value&, const Value&, const Value&)>& decide,
    const std::function<void(const Value&, const Value&, const Value&, const Value&)>& apply);

// ---- Numbers ------------------------------------------------------------------------------------

/// 0 for not-a-number.
double notNaN(double number);

using ::colorMix;

}  // namespace utils
