#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "utils/binding/value_function.h"

namespace utils {

/// Picks values: the rows of one owner, the items of one place.
class ISelector : public virtual Object {
public:
    virtual bool test(const Value& value) const = 0;
};

/// An order of values: negative when `a` goes first, positive when `b` does, 0 when they rank
/// equal.
class IComparison : public virtual Object {
public:
    virtual double compare(const Value& a, const Value& b) const = 0;
};

/// An order made of a function and, for what ranks equal by it, a next order:
///
///     make<Comparison>([](const Item& a, const Item& b) { return a.level() - b.level(); }, byName)
class Comparison : public virtual IComparison {
public:
    template <class Comparator>
    explicit Comparison(Comparator comparator, Ref<IComparison> next = nullptr)
        : comparator_(adapt(std::move(comparator))), next_(std::move(next)) {}

    /// Everything ranks equal.
    static const Ref<Comparison> ZERO;

    double compare(const Value& a, const Value& b) const final;

private:
    using Function = std::function<double(const Value&, const Value&)>;

    template <class Comparator>
    static Function adapt(Comparator comparator) {
        if constexpr (std::is_constructible_v<Function, Comparator>) {
            return comparator;
        } else {
            return [comparator](const Value& a, const Value& b) -> double {
                using Item = FirstParameter<Comparator>;
                return comparator(valueAs<Item>(a), valueAs<Item>(b));
            };
        }
    }

    Function comparator_;
    Ref<IComparison> next_;
};
inline const Ref<Comparison> Comparison::ZERO =
    make<Comparison>([](const Value&, const Value&) { return 0; });

/// Orders objects by a property, numbers by size and texts by their characters. What has no such
/// property ranks equal with everything.
class ByObjectProperty final : public Comparison {
public:
    explicit ByObjectProperty(std::string property, bool reverse = false,
                              Ref<IComparison> next = nullptr);
};

/// Objects of one class go first, in an order of their own; the next order decides about the rest.
class ClassFirstComparison final : public IComparison {
public:
    explicit ClassFirstComparison(Class type, Ref<IComparison> typeComparison = nullptr,
                                  Ref<IComparison> next = nullptr)
        : type_(type), typeComparison_(std::move(typeComparison)), next_(std::move(next)) {}

    double compare(const Value& a, const Value& b) const override;

private:
    Class type_;
    Ref<IComparison> typeComparison_;
    Ref<IComparison> next_;
};

/// Where an item belongs in a sorted list, found by halving it. Among equal elements the item goes
/// just before the one that the search meets first.
struct BinarrySearchPosition {
    /// For lists that are costly to copy.
    BinarrySearchPosition(int length, const std::function<Value(int)>& itemAt, const Value& item,
                          const IComparison& comparison);
    BinarrySearchPosition(const std::vector<Value>& list, const Value& item,
                          const IComparison& comparison)
        : BinarrySearchPosition(
              static_cast<int>(list.size()),
              [&](int i) { return list[static_cast<size_t>(i)]; }, item, comparison) {}

    bool exists() const { return index >= 0; }

    /// The equal element that was met, or -1.
    int index = -1;
    /// The place at which to insert the item.
    int nearestIndex = 0;
};

}  // namespace utils
