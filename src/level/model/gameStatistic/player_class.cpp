/*
 * Works out the player's class again as the order count or the paid sum changes. Classes whose
 * testCase isn't "A" are passed over, and exactly meeting both thresholds is enough.
 */
#include "level/model/gameStatistic/player_class.h"

namespace model::gameStatistic {

void PlayerClassFromBilling::init() {
    billing_->ordersAmount().connect(this, [this] { update(); });
    billing_->totalPaid().connectNow(this, [this] { update(); });
}

void PlayerClassFromBilling::update() {
    std::string reached;
    for (const Ref<PlayerClassAsset>& each : classes_->list()) {
        if (each->testCase == "A" && each->totalCount <= billing_->ordersAmount().value() &&
            each->totalSum <= billing_->totalPaid().value()) {
            reached = each->name();
        }
    }
    name_->setValue(reached);
}

}  // namespace model::gameStatistic
