/*
 * Answers requests for a class and a name from a map of entries, whose kind decides how the answer
 * comes about. `Inject` looks into its `Given` first and then asks `Injector::find`, which returns
 * values, follows aliases, asks providers or constructs. Requests under construction stand on a
 * stack, where a repeated one shows up as a circle. Values and finished singletons get rising
 * numbers, by which the end of the container runs backwards.
 */
#include "platform/core/injector.h"

#include <algorithm>
#include <optional>

#include "platform/core/error.h"

namespace {

std::string describe(Class type, const std::string& name) {
    return name.empty() ? type->qualifiedName() : type->qualifiedName() + " named \"" + name + "\"";
}

}  // namespace

/// Marks a request for as long as it is answered. One that comes again meanwhile would never end.
class Injector::Answering {
public:
    // Lists everything from the earlier, equal request on: if A needs B and B needs A, the message
    // reads "A -> B -> A". When this throws, nothing was pushed and no destructor runs, so the
    // stack stays balanced.
    Answering(Injector& injector, Request request) : requests_(injector.answering_) {
        std::string circle;
        for (auto each = std::ranges::find(requests_, request); each != requests_.end(); ++each) {
            circle += describe(each->key.first, each->key.second) + " -> ";
        }
        if (!circle.empty()) {
            throw Error("A circle of injections: " + circle +
                        describe(request.key.first, request.key.second));
        }
        requests_.push_back(std::move(request));
    }
    // Requests nest like the calls that make them, so the last one is always its own.
    ~Answering() { requests_.pop_back(); }
    Answering(const Answering&) = delete;
    Answering& operator=(const Answering&) = delete;

private:
    std::vector<Request>& requests_;
};

// Not in the header: GCC 14 fails on it there, once that is precompiled.
Given::Given() = default;

// Of two entries for one class the first wins. The pointer holds until something is put in.
const Instance* Given::find(Class type) const {
    for (const auto& [given, instance] : entries_) {
        if (given == type) return &instance;
    }
    return nullptr;
}

Instance Inject::find(Class type) const {
    // What is given has no names, so a named request goes straight to the container.
    if (given_ && name_.empty()) {
        if (const Instance* given = given_->find(type)) return *given;
    }
    return injector_->find({type, name_}, consumer_, optional_);
}

std::any Inject::findValue(Class type, const std::type_info& expected) const {
    const Instance found = find(type);
    const auto* provided = dynamic_cast<const PlainValue*>(found.object.get());
    // A provider can only return objects, so its plain values come wrapped; mapped values lie in
    // the instance itself.
    const std::any& value = provided ? provided->value : found.value;
    const bool isMissing = !found.object && !value.has_value();
    // Optional excuses only a mapping that gives nothing: a value of another type is an error all
    // the same. The empty result becomes `T()` in `Inject::value`.
    if (value.type() == expected || (isMissing && optional_)) return value;
    throw Error("The mapping of " + describe(type, name_) + " gives no value of that type");
}

void Injector::setMapping(const Key& key, Kind kind, Ref<IProvider> provider,
                          Ref<Object> (*make)(Injector&, const Given&)) {
    Entry entry;
    entry.kind = kind;
    entry.provider = std::move(provider);
    entry.make = make;
    add(key, std::move(entry));
}

void Injector::setValue(const Key& key, Instance instance, bool owned) {
    Entry entry;
    entry.instance = std::move(instance);
    entry.owned = owned;
    entry.madeAs = ++made_;
    add(key, std::move(entry));
}

void Injector::setAlias(const Key& key, const Key& other) {
    Entry entry;
    entry.kind = Kind::Alias;
    entry.alias = other;
    add(key, std::move(entry));
}

// An existing mapping stays untouched by the failed attempt. The signal comes last, so listeners
// can already request what was mapped.
void Injector::add(const Key& key, Entry entry) {
    if (!entries_.emplace(key, std::move(entry)).second) {
        throw Error(describe(key.first, key.second) + " is mapped already");
    }
    mapped.dispatch(key.first, key.second);
}

bool Injector::has(Class type, const std::string& name) const {
    return entries_.contains({type, name});
}

void Injector::unmap(Class type, const std::string& name) {
    const auto found = entries_.find({type, name});
    if (found == entries_.end()) return;
    // Out of the map first: whoever asks while the instance ends is told that there is none.
    Entry entry = std::move(found->second);
    entries_.erase(found);
    end(entry);
}

void Injector::end(Entry& entry) {
    if (entry.provider) entry.provider->dispose();
    // Only singletons and objects mapped by `toOwned` are owned; those from `toValue` live on.
    if (entry.owned && entry.instance.object) entry.instance.object->destroy();
}

// Empties the map before anything ends, so that requests made meanwhile find no mapping. Entries
// without a number, such as providers and singletons that were never requested, have 0 and come
// last. An error in one doesn't keep the others from ending.
void Injector::onDestroy() {
    std::vector<Entry> made;
    for (auto& [key, entry] : entries_) made.push_back(std::move(entry));
    entries_.clear();
    std::ranges::stable_sort(made, std::greater<>(), &Entry::madeAs);
    for (Entry& entry : made) uncaught::guard([&] { end(entry); });
}

void Injector::begin(Object& object) {
    const Turn turn;
    try {
        object.init();
    } catch (...) {
        object.destroy();  // it may have handed itself out already
        throw;
    }
    constructed.dispatch(object);
}

void Injector::keptByNobody(const Key& key) {
    throw Error(describe(key.first, key.second) +
                " is made anew for each request, and a Later doesn't keep it");
}

Instance Injector::find(const Key& key, Class consumer, bool optional) {
    const auto found = entries_.find(key);
    if (found == entries_.end()) {
        if (optional) return {};
        const std::string who = consumer ? consumer->qualifiedName() + " needs " : std::string();
        throw Error(who + describe(key.first, key.second) + ", which isn't mapped");
    }
    // A map's elements keep their place while others come and go; this one stays while it is built.
    Entry& entry = found->second;
    switch (entry.kind) {
        case Kind::Value:
            return entry.instance;
        case Kind::Alias:
            // Copies the key, since the alias may be unmapped while the request runs. The consumer
            // is passed on, so a provider behind the alias still learns who asks.
            return find(Key(entry.alias), consumer, optional);
        case Kind::Provider: {
            // Keeps the provider alive even if its mapping is removed during the call.
            const Ref<IProvider> provider = entry.provider;
            std::optional<Answering> answering;
            if (!provider->answersWhileBusy()) answering.emplace(*this, Request{key, consumer});
            const Inject in(*this, consumer, nullptr);
            return {provider->apply(in.named(key.second)), {}};
        }
        case Kind::Type: {
            const Answering answering(*this, {key, consumer});
            return {entry.make(*this, {}), {}};
        }
        case Kind::Singleton:
            break;
    }
    if (entry.instance.object) return entry.instance;
    // Without a consumer, unlike above: there is one instance for all, so any request for it
    // during its construction is a circle.
    const Answering answering(*this, {key});
    const Ref<Object> made = entry.make(*this, {});
    // The construction itself may have removed the mapping.
    const auto still = entries_.find(key);
    // If the mapping is gone or of another kind by now, the caller still gets the object, but the
    // container doesn't keep it.
    if (still != entries_.end() && still->second.kind == Kind::Singleton) {
        still->second.instance.object = made;
        still->second.owned = true;
        // Numbered when finished, not when requested: a singleton that this one needed in its
        // constructor has a lower number and therefore ends after it.
        still->second.madeAs = ++made_;
    }
    return {made, {}};
}
