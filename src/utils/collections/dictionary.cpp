/*
 * Lets several objects be read as if they were one. `find` picks the object that answers for a
 * name, and `getProperty` reads through it at each call, so nothing is cached and a changed source
 * counts at once. `keys` gathers the names by way of `keysOf`, which lists a single object
 * according to its kind.
 */
#include "utils/collections/dictionary.h"

#include <algorithm>

#include "platform/core/properties.h"

namespace utils {
namespace {

std::vector<std::string> keysOf(const Object& source) {
    if (const auto* several = dynamic_cast<const MultiDictionary*>(&source)) return several->keys();
    std::vector<std::string> keys;
    if (const auto* record = dynamic_cast<const ValueRecord*>(&source)) {
        for (const auto& [name, value] : record->fields()) keys.push_back(name);
    }
    if (!source.properties()) return keys;
    for (const Property& each : source.properties()->all()) {
        // Leaves out properties that are dictionaries: an object may hand out the one that it is
        // part of.
        if (!source.getProperty(each.name).object<MultiDictionary>()) keys.emplace_back(each.name);
    }
    return keys;
}

}  // namespace

const Object* MultiDictionary::find(std::string_view name) const {
    for (const Value& each : sources_->items) {
        const Object* source = each.object();
        if (source && source->hasProperty(name)) return source;
    }
    // The parent comes last, so a source that has the name hides the parent's value.
    const Object* parent = parent_.object();
    return parent && parent->hasProperty(name) ? parent : nullptr;
}

Value MultiDictionary::getProperty(std::string_view name) const {
    const Object* source = find(name);
    return source ? source->getProperty(name) : Value();
}

std::vector<std::string> MultiDictionary::keys() const {
    // Works on a copy, so that the parent can be appended without getting into the list of
    // sources.
    std::vector<Value> sources = sources_->items;
    sources.push_back(parent_);
    std::vector<std::string> keys;
    for (const Value& each : sources) {
        if (!each.isObject()) continue;
        for (const std::string& key : keysOf(*each.object())) {
            // Sources with a, b and b, c give a, b, c.
            if (std::ranges::find(keys, key) == keys.end()) keys.push_back(key);
        }
    }
    return keys;
}

}  // namespace utils
