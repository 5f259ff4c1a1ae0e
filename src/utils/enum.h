#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/class_info.h"
#include "platform/core/object.h"

namespace utils {

/// One member of an enumeration, whichever it is. It reads as its name wherever a text is wanted.
class NamedConstant : public virtual Object {
public:
    const std::string& name() const { return name_; }
    /// What the order means (a tab's place, a sort key, a bit) is the enumeration's own matter.
    int order() const { return order_; }
    std::string toString() const override { return name_; }

protected:
    explicit NamedConstant(std::string name, int order = 0)
        : name_(std::move(name)), order_(order) {}

private:
    const std::string name_;
    const int order_;
};

/// The base of all enumerations: a fixed set of named constants that may carry data of any kind.
/// They are handed about as plain pointers and compared by address; null means "none".
///
///     /// A side of the screen.
///     class Side final : public Enum<Side> {
///     public:
///         static Constant LEFT, RIGHT;
///         Side(std::string name, double factor) : Enum(std::move(name)), sign(factor) {}
///         const double sign;
///     };
///     inline Side::Constant Side::LEFT = define("left", -1);
///     inline Side::Constant Side::RIGHT = define("right", 1);
///
/// `define` them right here in the header, `inline`: then they exist before everything that
/// includes it, tables of other files too.
template <class Self>
class Enum : public NamedConstant {
public:
    using Constant = Self* const;

    /// The constant of that name. Without a default, a name that no constant bears is an error;
    /// with one, only a name that isn't empty is.
    static Self* parse(std::string_view name) { return required(name); }
    static Self* parse(std::string_view name, Self* otherwise) {
        return name.empty() ? parseSafe(name, otherwise) : required(name);
    }
    static Self* parse(std::string_view name, std::string_view otherwise) {
        return name.empty() ? parseSafe(name, otherwise) : required(name);
    }

    /// The same, but any name that no constant bears gives the default.
    static Self* parseSafe(std::string_view name) { return required(name); }
    static Self* parseSafe(std::string_view name, Self* otherwise) {
        Self* found = find(name);
        if (!found) found = otherwise;
        return found ? found : required({});
    }
    static Self* parseSafe(std::string_view name, std::string_view otherwise) {
        Self* found = find(name);
        return found ? found : required(otherwise);
    }

    /// All constants, in the order of their definition.
    static const std::vector<Self*>& getList() { return constants(); }

    using NamedConstant::NamedConstant;

protected:
    template <class... Args>
    static Self* define(Args&&... args) {
        return constants().emplace_back(new Self(std::forward<Args>(args)...));
    }

private:
    static std::vector<Self*>& constants() {
        static auto* all = new std::vector<Self*>;  // constants never end
        return *all;
    }
    static Self* find(std::string_view name) {
        for (Self* each : constants()) {
            if (each->name() == name) return each;
        }
        return nullptr;
    }
    static Self* required(std::string_view name);
};

/// "Value 'x' not exists in [class X]"; an absent name (a default `string_view`) reads as null.
[[noreturn]] void throwNoSuchConstant(std::string_view name, Class enumeration);

template <class Self>
Self* Enum<Self>::required(std::string_view name) {
    Self* found = find(name);
    if (!found) throwNoSuchConstant(name, classOf<Self>());
    return found;
}

}  // namespace utils
