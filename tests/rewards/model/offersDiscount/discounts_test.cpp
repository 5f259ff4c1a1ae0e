/*
 * Checks timed discounts: how activations add up, how they outlast a restart, and what the player
 * sees after buying one. Time is measured in intervals of the first discount in the list, so the
 * expected numbers don't depend on its length in the data. Two tests let the player buy, one
 * through the button on the screen and one by applying the description directly.
 */
#include "rewards/model/offersDiscount/discounts.h"

#include <optional>

#include "rewards/rewards_test.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/model/questsGoals/quest_goal.h"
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
            // Two activations give nearly 2 and a third nearly 3, whatever the interval is; the
            // tolerance covers the seconds that have passed.
            return timers::msToCompletionTimer(*each->timer(), *clock) / discount()->interval->ms();
        }
        return 0;
    }
};

TEST_F(DiscountsTest, OneThatTheBankKnewNothingOfStartsLaterAndLastsAsLongAsItWasGiven) {
    // An aborted request leaves the bank without an answer about its products. Both activations
    // must then be remembered, though nothing runs yet.
    injector().get<bank::NtfRequestBankProducts>()->add(
        nullptr, [](bank::IBankProductsRequest& request) { request.abort(); });
    discounts().activate(discount());
    discounts().activate(discount());
    wait(2);
    EXPECT_EQ(left(), 0);

    crashAndStart();
    arriveHome();
    EXPECT_NEAR(left(), 2, 0.01);
    // Activating again lengthens the one entry and doesn't add a second.
    EXPECT_EQ(discounts().list().length(), 1);
    discounts().activate(discount());
    EXPECT_NEAR(left(), 3, 0.01);
    EXPECT_EQ(discounts().list().length(), 1);
}

TEST_F(DiscountsTest, WhoBuysOnComingHomeSeesWhatHeGotBeforeAnythingElseHappens) {
    struct Next final : IAsyncQueueTask {
        explicit Next(view::IWindowsQueue& queue) : windows(queue) {}
        int priority() const override { return 31; }
        void start(const Ref<ISuspended>& done) override {
            overWindows = windows.hasWindows()->triggerValue();
            done->release();
        }
        view::IWindowsQueue& windows;
        // Empty until the task is started, which tells "not yet run" apart from "run with no
        // window open".
        std::optional<bool> overWindows;
    };
    const auto greeted =
        injector().get<questsGoals::IQuestGoal>("game_welcome_screen_offers")->suspend(&profile());
    discounts().activate(discount());
    Ref<Next> next;
    injector().get<displayScreen::NtfRequestScreenEnterTasks>()->add(
        nullptr, [&](displayScreen::IScreenEnterTasksRequest& request) {
            next = make<Next>(windows());
            request.register_<view::IScreenView>(next);
        });
    // Other greetings may come first, so the loop takes the daily bonus and taps the rest away
    // until the button is there, for thirty tries at most.
    for (int i = 0; i < 30 && !stage().findByName("#button_buy"); ++i) {
        if (stage().findByName("#today")) tap("#today");
        tapAt({200, 200});
    }
    tap("#button_buy");
    wait(3);
    // The task must wait while the purchase is being shown. Once it runs, it must find no window
    // open.
    EXPECT_EQ(next->overWindows, std::nullopt) << "the crystals are still there";
    for (int i = 0; i < 10 && !next->overWindows; ++i) tapAt({200, 200});
    EXPECT_EQ(next->overWindows, false);
}

TEST_F(DiscountsTest, IsSoldOnceThoughThePlayerLeavesBeforeHeHasSeenTheGoods) {
    discounts().activate(discount());
    wait(2);
    ASSERT_NEAR(left(), 1, 0.01);
    // The game is killed after the purchase, before any tap on what was bought. The discount must
    // not come back.
    discounts().list().items().front()->getDescription()->apply();
    wait(3);
    crashAndStart();
    EXPECT_EQ(left(), 0);
}

}  // namespace
}  // namespace model::offersDiscount
