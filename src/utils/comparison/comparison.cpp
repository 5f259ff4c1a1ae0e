/*
 * Ranks values by chained rules and finds places in lists sorted by them. A Comparison that
 * returns 0 passes the pair on to its next order; without one the tie stands.
 */
#include "utils/comparison/comparison.h"

namespace utils {
namespace {

Value propertyOf(const Value& item, const std::string& name) {
    if (item.isNone()) return nullptr;
    return item.isObject() ? item.object()->getProperty(name) : Value();
}

}  // namespace

double Comparison::compare(const Value& a, const Value& b) const {
    const double result = comparator_(a, b);
    return result == 0 && next_ ? next_->compare(a, b) : result;
}

ByObjectProperty::ByObjectProperty(std::string property, bool reverse, Ref<IComparison> next)
    : Comparison(
          [property = std::move(property), reverse](const Value& a, const Value& b) {
              const Value first = propertyOf(a, property), second = propertyOf(b, property);
              // `reverse` turns only the order by this property; ties go on to `next` as it is.
              if (first < second) return reverse ? 1 : -1;
              if (first > second) return reverse ? -1 : 1;
              return 0;
          },
          std::move(next)) {}

double ClassFirstComparison::compare(const Value& a, const Value& b) const {
    const bool first = type_->isInstance(a.object()), second = type_->isInstance(b.object());
    if (first != second) return first ? -1 : 1;
    // Here both objects are of the class or neither is, so testing one picks the order for the
    // pair.
    const Ref<IComparison>& decisive = first ? typeComparison_ : next_;
    return decisive ? decisive->compare(a, b) : 0;
}

// The list must already be sorted by `comparison`. For 25 in an ascending 10, 20, 30, 40, middle 2
// holds 30, so the end becomes 2; middle 1 holds 20, so the start becomes 2. The search stops with
// nearestIndex 2 and index still -1.
BinarrySearchPosition::BinarrySearchPosition(int length, const std::function<Value(int)>& itemAt,
                                             const Value& item, const IComparison& comparison) {
    int end = length;
    while (nearestIndex < end) {
        const int middle = (nearestIndex + end) / 2;
        const double order = comparison.compare(itemAt(middle), item);
        if (order == 0) {
            index = nearestIndex = middle;
            return;
        }
        if (order > 0) {
            end = middle;
        } else {
            nearestIndex = middle + 1;
        }
    }
}

}  // namespace utils
