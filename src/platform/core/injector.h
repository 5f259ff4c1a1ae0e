#pragma once

#include <any>
#include <functional>
#include <map>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "platform/core/object.h"
#include "platform/core/signal.h"

class Injector;

/// What a mapping gives: an object, or a plain value of any copyable type.
struct Instance {
    Ref<Object> object;
    std::any value;
};

/// How a provider gives a plain value: whoever asks with `Inject::value` gets what is inside.
class PlainValue final : public virtual Object {
public:
    explicit PlainValue(std::any content) : value(std::move(content)) {}
    const std::any value;
};

/// What only one object under construction gets: the payload of a signal, the view of a mediator,
/// the handle of a running step.
class Given {
public:
    Given();

    template <class T>
    Given& put(const Ref<T>& object) {
        entries_.push_back({classOf<T>(), {object, {}}});
        return *this;
    }
    template <class T>
    Given& put(T* object) {
        return put(Ref<T>(object));
    }
    template <class T>
    Given& put(T value) {
        entries_.push_back({classOf<T>(), {nullptr, std::move(value)}});
        return *this;
    }
    Given& put(Class type, Ref<Object> object) {
        entries_.push_back({type, {std::move(object), {}}});
        return *this;
    }
    const Instance* find(Class type) const;

private:
    std::vector<std::pair<Class, Instance>> entries_;
};

/// The whole of injection: a constructor's first parameter that turns into whatever is asked of it.
///
///     explicit ServerTimeMediator(Inject in) : time_(in), log_(in.named("net")),
///     limit_(in.value<int>("limit")) {}
///
/// It lives only during the constructor and knows the class being built, which is how loggers,
/// settings and timers come per consumer.
class Inject {
public:
    /// `Ref` members are filled from it without a word.
    using FillsRefs = void;

    /// A missing mapping is an error that names both classes.
    template <class T>
    Ref<T> get() const {
        return Ref<T>(dynamic_cast<T*>(find(classOf<T>()).object.get()));
    }
    /// A mapping that gives anything but a `T` is an error, too.
    template <class T>
    T value(const std::string& name = {}) const {
        const std::any found = named(name).findValue(classOf<T>(), typeid(T));
        return found.has_value() ? std::any_cast<T>(found) : T();
    }

    Inject named(const std::string& name) const {
        Inject result = *this;
        result.name_ = name;
        return result;
    }
    /// Nothing mapped gives an empty `Ref` or a default value instead of an error.
    Inject optional() const {
        Inject result = *this;
        result.optional_ = true;
        return result;
    }
    template <class T>
    bool has(const std::string& name = {}) const;

    /// The class being built; null when somebody asks the container itself.
    Class consumer() const { return consumer_; }
    Injector& injector() const { return *injector_; }
    const std::string& name() const { return name_; }

private:
    friend class Injector;
    Inject(Injector& injector, Class consumer, const Given* given)
        : injector_(&injector), consumer_(consumer), given_(given) {}

    Instance find(Class type) const;
    std::any findValue(Class type, const std::type_info& expected) const;

    Injector* injector_;
    Class consumer_;
    const Given* given_;
    std::string name_;
    bool optional_ = false;
};

/// A service that is needed after construction only, or that knows its user in turn (board and
/// goals): looked up on first use and not kept alive. What is made anew for each request would end
/// at once, so that is an error: ask the `Injector` each time.
template <class T>
class Later {
public:
    Later() = default;
    Later(const Inject& in) : injector_(&in.injector()), name_(in.name()) {}

    T* get() const;
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    /// Whether there is anything to look up.
    bool mapped() const;

private:
    Injector* injector_ = nullptr;
    std::string name_;
    mutable Weak<T> found_;
};

/// Decides for itself what a mapping gives.
class IProvider : public virtual Object {
public:
    /// Asked at each request; `in` tells who asks.
    virtual Ref<Object> apply(const Inject& in) = 0;
    /// The mapping is gone: ends what was made for it.
    virtual void dispose() {}
    /// Whether the provider can answer a request that comes while it still works on another one.
    /// For all other providers that is an error, a circle.
    virtual bool answersWhileBusy() const { return false; }
};

/// A class as a value that can be made with its injections.
struct Maker {
    Class type = nullptr;
    Ref<Object> (*make)(Injector&, const Given&) = nullptr;

    bool operator==(const Maker& other) const { return type == other.type; }
};
template <class T>
constexpr Maker makerOf();

/// The container: knows for each class or interface, optionally under a name, what to give to
/// whoever asks for it.
class Injector : public virtual Object {
public:
    /// The second half of a mapping: says what it gives.
    template <class T>
    class Mapping {
    public:
        /// One shared instance of `T` itself or of a class that implements it, made on first
        /// request.
        template <class Made = T>
        void toSingleton() const {
            injector_.setMapping(key_, Kind::Singleton, nullptr, makerOf<Made>().make);
        }
        /// A new instance for each request.
        template <class Made = T>
        void toType() const {
            injector_.setMapping(key_, Kind::Type, nullptr, makerOf<Made>().make);
        }
        /// This object; null is legal and means "none".
        void toValue(Ref<T> object) const requires std::is_base_of_v<Object, T> {
            injector_.setValue(key_, {object, {}}, false);
        }
        /// This object, which ends with its mapping.
        void toOwned(Ref<T> object) const requires std::is_base_of_v<Object, T> {
            injector_.setValue(key_, {object, {}}, true);
        }
        void toValue(T value) const requires(!std::is_base_of_v<Object, T>) {
            injector_.setValue(key_, {nullptr, std::move(value)}, false);
        }
        void toProvider(Ref<IProvider> provider) const {
            injector_.setMapping(key_, Kind::Provider, std::move(provider), nullptr);
        }
        /// Whatever another mapping gives.
        template <class Other>
        void toMapping(const std::string& name = {}) const {
            injector_.setAlias(key_, {classOf<Other>(), name});
        }

    private:
        friend class Injector;
        Mapping(Injector& injector, std::string name)
            : injector_(injector), key_(classOf<T>(), std::move(name)) {}

        Injector& injector_;
        std::pair<Class, std::string> key_;
    };

    /// Mapping what is mapped already is an error.
    template <class T>
    Mapping<T> map(const std::string& name = {}) {
        return {*this, name};
    }
    /// Maps a class to one shared instance of itself, unless it is mapped.
    template <class T>
    void ensure() {
        if (!has<T>()) map<T>().toSingleton();
    }
    /// Removes a mapping and ends the instance that was made for it.
    template <class T>
    void unmap(const std::string& name = {}) {
        unmap(classOf<T>(), name);
    }
    void unmap(Class type, const std::string& name = {});

    template <class T>
    bool has(const std::string& name = {}) const {
        return has(classOf<T>(), name);
    }
    bool has(Class type, const std::string& name = {}) const;

    template <class T>
    Ref<T> get(const std::string& name = {}, Class consumer = nullptr) {
        return Inject(*this, consumer, nullptr).named(name).template get<T>();
    }
    template <class T>
    T value(const std::string& name = {}) {
        return Inject(*this, nullptr, nullptr).template value<T>(name);
    }
    Ref<Object> get(Class type, const std::string& name = {}) {
        return find({type, name}, nullptr, false).object;
    }

    /// Makes an object that isn't mapped. Its constructor takes an `Inject` first, or only
    /// `arguments`.
    template <class T, class... Args>
    [[nodiscard]] Ref<T> create(Args&&... arguments) {
        return createWith<T>(Given(), std::forward<Args>(arguments)...);
    }
    template <class T, class... Args>
    [[nodiscard]] Ref<T> createWith(const Given& given, Args&&... arguments) {
        const Inject in(*this, classOf<T>(), &given);
        T* made;
        if constexpr (std::is_constructible_v<T, Inject, Args&&...>) {
            made = new T(in, std::forward<Args>(arguments)...);
        } else {
            made = new T(std::forward<Args>(arguments)...);
        }
        Ref<T> result(made, typename Ref<T>::Adopt{});
        static_cast<Object*>(made)->setClass(classOf<T>());
        if constexpr (requires { made->inject(in); }) made->inject(in);
        begin(*made);
        return result;
    }
    /// Fills an object that was made before its services, through its `void inject(Inject)`.
    template <class T>
    void injectInto(T& object, const Given& given = {}) {
        object.inject(Inject(*this, classOf<T>(), &given));
    }

    /// A mapping was made or changed.
    Signal<Class, const std::string&> mapped;
    /// An object was made with its injections.
    Signal<Object&> constructed;

protected:
    /// Ends what the mappings made, last made first.
    void onDestroy() override;

private:
    friend class Inject;
    template <class T>
    friend class Mapping;
    template <class T>
    friend class Later;

    using Key = std::pair<Class, std::string>;
    enum class Kind { Value, Singleton, Type, Provider, Alias };
    struct Entry {
        Kind kind = Kind::Value;
        Instance instance;
        Ref<IProvider> provider;
        Ref<Object> (*make)(Injector&, const Given&) = nullptr;
        Key alias;
        bool owned = false;
        int madeAs = 0;
    };
    /// A request that is being answered. Providers answer each consumer for itself.
    struct Request {
        Key key;
        Class consumer = nullptr;

        bool operator==(const Request&) const = default;
    };
    class Answering;

    void setMapping(const Key& key, Kind kind, Ref<IProvider> provider,
                    Ref<Object> (*make)(Injector&, const Given&));
    void setValue(const Key& key, Instance instance, bool owned);
    void setAlias(const Key& key, const Key& other);
    void add(const Key& key, Entry entry);
    void end(Entry& entry);
    void begin(Object& object);
    Instance find(const Key& key, Class consumer, bool optional);
    [[noreturn]] static void keptByNobody(const Key& key);

    std::map<Key, Entry> entries_;
    std::vector<Request> answering_;
    int made_ = 0;
};

template <class T>
constexpr Maker makerOf() {
    return {classOf<T>(), [](Injector& injector, const Given& given) -> Ref<Object> {
                return injector.createWith<T>(given);
            }};
}

template <class T>
bool Inject::has(const std::string& name) const {
    return (given_ && name.empty() && given_->find(classOf<T>())) || injector_->has<T>(name);
}

template <class T>
T* Later<T>::get() const {
    if (found_) return found_.get();
    Ref<T> given = injector_->get<T>(name_);
    if (!given) return nullptr;
    found_ = Weak<T>(given);
    const bool ended = given->destroyed();
    given = nullptr;
    if (!found_ && !ended) Injector::keptByNobody({classOf<T>(), name_});
    return found_.get();
}

template <class T>
bool Later<T>::mapped() const {
    return injector_ && injector_->has<T>(name_);
}
