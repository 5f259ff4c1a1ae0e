/*
 * Keeps a stat's two terms, a sum and a factor, and recomputes the value whenever a handle adds
 * its amount or takes it back.
 */
#include "services/model/stats/stats.h"

#include "utils/workflow/hold.h"

namespace model::stats {

Ref<ISuspended> AbstractStat::change(double AbstractStat::*member, double amount) {
    const auto add = [self = Ref(this), member](double more) {
        (*self).*member += more;
        self->update();
    };
    // Undoing adds the opposite amount, so handles may end in any order: base 10 with +3 and a
    // share of 0.5 gives 18, then 15 without the +3.
    const auto handle = make<SuspendedWithCallback>([=] { add(-amount); });
    return holdBy(handle, [&] { add(amount); });
}

void AbstractStat::update() {
    const double value = calc(base_);
    if (value == value_) return;
    const double old = std::exchange(value_, value);
    logger_->info("Значение изменено с {0} на {1}: [base * {2} +{3}]",
                  {old, value, relative_, absolute_});
    notify("value", value);
}

const PropertyTable* AbstractStat::properties() const {
    static const PropertyTable table = PropertyTable().add<&AbstractStat::value>("value");
    return &table;
}

}  // namespace model::stats
