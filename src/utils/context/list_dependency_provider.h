#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "platform/core/injector.h"
#include "platform/core/value.h"

namespace utils {

/// Hands out an object that was made before its services. It gets them, through its `inject`, when
/// somebody first asks for it.
template <class T>
class LazyValueProvider final : public IProvider {
public:
    explicit LazyValueProvider(Ref<T> instance) : instance_(std::move(instance)) {}

    Ref<Object> apply(const Inject& in) override {
        if (!std::exchange(injected_, true)) in.injector().injectInto(*instance_);
        return instance_;
    }
    bool answersWhileBusy() const override { return true; }
    /// Ends the object if anybody ever asked for it.
    void dispose() override {
        const auto instance = std::exchange(instance_, nullptr);
        if (instance && injected_) instance->destroy();
    }
    std::string toString() const override {
        return "LazyValueProvider(" + Value(instance_).toText() + ")";
    }

private:
    Ref<T> instance_;
    bool injected_ = false;
};

/// Maps a list of elements, mostly of a data file, as named objects of one interface: the scales of
/// a profile, the diaries, the places. Each object is made when somebody first asks for it, and
/// ends with its mapping.
template <class T, class Element>
class ListDependencyProvider : public virtual Object {
public:
    ListDependencyProvider(Injector& injector, std::vector<Element> elements)
        : injector_(injector), elements_(std::move(elements)) {}

    void map() {
        for (const Element& each : elements_) {
            const std::string name = getMappedName(each);
            const Ref<IProvider> provider = make<Named>(*this, each);
            injector_.map<T>(name).toProvider(provider);
            elementMapped(each, name, provider);
        }
        postMapped();
    }
    void unmap() {
        preUnmapped();
        for (const Element& each : elements_) {
            const std::string name = getMappedName(each);
            elementUnmapped(each, name);
            injector_.unmap<T>(name);
        }
    }

    /// All objects in the order of their elements, and by their names. Those that weren't asked for
    /// yet are made now.
    std::vector<Ref<T>> valueList() const {
        std::vector<Ref<T>> list;
        for (const Element& each : elements_) list.push_back(injector_.get<T>(getMappedName(each)));
        return list;
    }
    std::map<std::string, Ref<T>> valueMap() const {
        std::map<std::string, Ref<T>> map;
        for (const Element& each : elements_) {
            const std::string name = getMappedName(each);
            map[name] = injector_.get<T>(name);
        }
        return map;
    }
    void initAll() const { (void)valueList(); }

protected:
    Injector& injector() const { return injector_; }

    virtual std::string getMappedName(const Element& element) const = 0;
    /// Makes the object: `injector().create<…>(element)` gives it what it needs.
    virtual Ref<T> getMappedValue(const Element& element) = 0;
    /// Called just before an object ends.
    virtual void destroyMappedValue(T&) {}

    virtual void postMapped() {}
    virtual void preUnmapped() {}
    /// For further mappings of the same object.
    virtual void elementMapped(const Element&, const std::string&, const Ref<IProvider>&) {}
    virtual void elementUnmapped(const Element&, const std::string&) {}

private:
    class Named final : public IProvider {
    public:
        Named(ListDependencyProvider& owner, Element element)
            : owner_(&owner), element_(std::move(element)) {}

        Ref<Object> apply(const Inject&) override {
            if (!instance_) instance_ = owner_->getMappedValue(element_);
            return instance_;
        }
        void dispose() override {
            const auto instance = std::exchange(instance_, nullptr);
            if (!instance) return;
            owner_->destroyMappedValue(*instance);
            instance->destroy();
        }

    private:
        Ref<ListDependencyProvider> owner_;
        Element element_;
        Ref<T> instance_;
    };

    Injector& injector_;
    std::vector<Element> elements_;
};

}  // namespace utils
