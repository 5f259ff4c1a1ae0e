#include "player/model/price/prices.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace model::price {

int MultiplePrice::amount() const {
    // 50 × 1.1 is a hair over 55 for a computer, and that is no reason to ask 56.
    constexpr double hair = 1e-9;
    constexpr double most = std::numeric_limits<int>::max();
    return toInt32(std::min(std::ceil(base_->amount() * factor_ - hair), most));
}

void MultiplePrice::followBase(bool follow) {
    following_.remove();
    if (!follow) return;
    following_ = base_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value& value) {
            changed_.dispatch(*this, property, value);
        });
}

}  // namespace model::price
