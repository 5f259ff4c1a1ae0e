#pragma once

#include <string>
#include <type_traits>
#include <typeinfo>

class Object;

/// A class as a value: a key of maps, a type to test objects against, a name for messages. There is
/// one per class, so descriptors are compared by address.
class ClassInfo {
public:
    using Test = bool (*)(const Object*);

    constexpr ClassInfo(const std::type_info& type, Test test, const char* group)
        : type_(&type), test_(test), group_(group) {}
    ClassInfo(const ClassInfo&) = delete;
    ClassInfo& operator=(const ClassInfo&) = delete;

    /// "ServerTime"
    std::string name() const;
    /// "model.time"; empty for a class outside any package.
    std::string package() const;
    /// "model.time::ServerTime"
    std::string qualifiedName() const;

    /// Whether the object is of this class or of one derived from it.
    bool isInstance(const Object* object) const { return object && test_ && test_(object); }

    /// The text under which the class keeps its persistent timers, or null.
    const char* timerGroup() const { return group_; }

    /// How many objects made as exactly this class are alive.
    int living() const { return living_; }

private:
    friend class Object;

    const std::type_info* type_;
    Test test_;
    const char* group_;

    // Classes of which an object was ever made form a list, for the report of living objects.
    mutable int living_ = 0;
    mutable bool listed_ = false;
    mutable const ClassInfo* next_ = nullptr;
};

/// How a class is handed about.
using Class = const ClassInfo*;

namespace core {

template <class T>
bool isInstance(const Object* object) {
    return dynamic_cast<const T*>(object) != nullptr;
}

template <class T>
constexpr ClassInfo::Test testFor() {
    if constexpr (std::is_base_of_v<Object, T>) return &isInstance<T>;
    return nullptr;
}

template <class T>
constexpr const char* timerGroupOf() {
    if constexpr (requires { T::TIMER_PROVIDER_GROUP; }) return T::TIMER_PROVIDER_GROUP;
    return nullptr;
}

template <class T>
inline constinit ClassInfo classInfo{typeid(T), testFor<T>(), timerGroupOf<T>()};

}  // namespace core

template <class T>
constexpr Class classOf() {
    return &core::classInfo<std::remove_cv_t<T>>;
}
