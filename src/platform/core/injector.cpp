#include "platform/core/injector.h"

#include <algorithm>

#include "platform/core/error.h"

namespace {

std::string describe(Class type, const std::string& name) {
    return name.empty() ? type->qualifiedName() : type->qualifiedName() + " named \"" + name + "\"";
}

}  // namespace

const Instance* Given::find(Class type) const {
    for (const auto& [given, instance] : entries_) {
        if (given == type) return &instance;
    }
    return nullptr;
}

Instance Inject::find(Class type) const {
    if (given_ && name_.empty()) {
        if (const Instance* given = given_->find(type)) return *given;
    }
    return injector_->find({type, name_}, consumer_, optional_);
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
    if (entry.owned && entry.instance.object) entry.instance.object->destroy();
}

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
            return find(Key(entry.alias), consumer, optional);
        case Kind::Provider: {
            const Ref<IProvider> provider = entry.provider;
            const Inject in(*this, consumer, nullptr);
            return {provider->apply(in.named(key.second)), {}};
        }
        case Kind::Type:
            return {entry.make(*this, {}), {}};
        case Kind::Singleton:
            break;
    }
    if (entry.instance.object) return entry.instance;
    if (entry.building) {
        std::string circle;
        auto from = std::ranges::find(building_, key.first);
        for (; from != building_.end(); ++from) circle += (*from)->qualifiedName() + " -> ";
        throw Error("A circle of injections: " + circle + key.first->qualifiedName());
    }
    struct Building {
        Injector& injector;
        const Key key;
        ~Building() {
            injector.building_.pop_back();
            const auto built = injector.entries_.find(key);
            if (built != injector.entries_.end()) built->second.building = false;
        }
    } building{*this, key};
    entry.building = true;
    building_.push_back(key.first);
    const Ref<Object> made = entry.make(*this, {});
    // Its own construction may have unmapped it.
    const auto still = entries_.find(key);
    if (still != entries_.end() && still->second.kind == Kind::Singleton) {
        still->second.instance.object = made;
        still->second.owned = true;
        still->second.madeAs = ++made_;
    }
    return {made, {}};
}
