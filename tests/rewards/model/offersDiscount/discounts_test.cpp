#include "rewards/model/offersDiscount/discounts.h"

#include "rewards/rewards_test.h"
#include "services/model/time/time.h"
#include "services/model/timers/timer_views.h"

namespace model::offersDiscount {
namespace {

class DiscountsTest : public RewardsTest {
protected:
    IDiscounts& discounts() const { return *injector().get<IDiscounts>(); }
    Ref<DiscountAsset> discount() const {
        return injector().get<DiscountAssetsList>()->list().front();
    }
    /// In intervals of the discount; 0 when it doesn't run.
    double left() const {
        for (const Ref<IDiscount>& each : discounts().list().items()) {
            if (each->id() != discount()->name()) continue;
            const auto clock = injector().get<time::ITime>();
            return timers::msToCompletionTimer(*each->timer(), *clock) / discount()->interval->ms();
        }
        return 0;
    }
};

TEST_F(DiscountsTest, OneThatTheBankKnewNothingOfStartsLaterAndLastsAsLongAsItWasGiven) {
    injector().get<bank::NtfRequestBankProducts>()->add(
        nullptr, [](bank::IBankProductsRequest& request) { request.abort(); });
    discounts().activate(discount());
    discounts().activate(discount());
    wait(2);
    EXPECT_EQ(left(), 0);

    crashAndStart();
    arriveHome();
    EXPECT_NEAR(left(), 2, 0.01);
    EXPECT_EQ(discounts().list().length(), 1);
    discounts().activate(discount());
    EXPECT_NEAR(left(), 3, 0.01);
    EXPECT_EQ(discounts().list().length(), 1);
}

}  // namespace
}  // namespace model::offersDiscount
