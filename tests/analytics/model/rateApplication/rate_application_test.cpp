#include "analytics/model/rateApplication/rate_application_service.h"
#include "player/model/profile/profile_test.h"
#include "services/model/platform/application_update_url.h"

namespace model::rateApplication {
namespace {

class RateApplicationTest : public profile::ProfileTest {
protected:
    struct Page final : platform::IApplicationUpdateUrl {
        void navigate(const Ref<ISuspended>& done) override {
            ++visits;
            done->release();
        }
        int visits = 0;
    };

    void SetUp() override {
        setenv("POMKI_STORE_PAGE", "https://store.example/pomki", 1);
        ProfileTest::SetUp();
        arriveHome();
        injector().unmap<platform::IApplicationUpdateUrl>();
        injector().map<platform::IApplicationUpdateUrl>().toValue(page_);
    }
    void TearDown() override {
        ProfileTest::TearDown();
        unsetenv("POMKI_STORE_PAGE");
    }

    IRateApplicationService& service() const { return *injector().get<IRateApplicationService>(); }
    bool asksAfterWin() {
        injector().get<profile::NtfGameWinned>()->call(
            *make<profile::GameResult>(make<gameLevels::LevelId>(1), true, 1, 10, 10));
        return service().needToDisplay()->triggerValue();
    }

    const Ref<Page> page_ = make<Page>();
};

TEST_F(RateApplicationTest, AsksAgainAfterLongerAndLongerPauses) {
    constexpr double TWO_DAYS = 2 * 24 * 60 * MINUTE;
    scale("level").setValue(9);
    EXPECT_FALSE(asksAfterWin());
    scale("level").setValue(10);
    for (int refusals = 0; refusals < 4; ++refusals) {
        moveClock(refusals * TWO_DAYS);
        wait(0);
        if (refusals > 0) {
            EXPECT_FALSE(asksAfterWin()) << refusals;
        }
        moveClock(1);
        wait(0.02);
        EXPECT_TRUE(asksAfterWin()) << refusals;
        service().displayResult(false);
        service().displayResult(false);
        EXPECT_FALSE(service().needToDisplay()->triggerValue());
        // The clock stands at the moment of the refusal.
    }
    moveClock(10 * TWO_DAYS);
    wait(0.02);
    EXPECT_TRUE(asksAfterWin());
    service().displayResult(true);
    comeBackAfter(100 * TWO_DAYS);
    EXPECT_FALSE(asksAfterWin()) << "once and for all";
}

}  // namespace
}  // namespace model::rateApplication
