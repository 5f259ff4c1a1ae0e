#include "analytics/model/localNotify/mobile_notify_manager.h"
#include "phone/fake_phone.h"
#include "platform/system/desktop_messages.h"
#include "player/model/profile/profile_test.h"
#include "services/model/platformAB/ab_test.h"
#include "utils/text/format.h"

namespace model::localNotify {
namespace {

class LocalNotifyTest : public profile::ProfileTest {
protected:
    struct Desktop final : DesktopMessages {
        Desktop() : DesktopMessages("", "") {}
        bool available() const override { return runs; }
        void show(const std::string& title, const std::string&) override { shown.push_back(title); }
        bool runs = true;
        Lines shown;
    };

    LocalNotifyTest() {
        prepare_ = [this](Injector& game) { game.map<DesktopMessages>().toValue(desktop_); };
    }
    void SetUp() override { PlayerTest::SetUp(); }

    ILocalNotifyFacade& facade() const { return *injector().get<ILocalNotifyFacade>(); }
    /// What is shown while the game is minimised for so many hours.
    Lines leaveFor(double hours) {
        application_->setActive(false);
        for (double passed = 0; passed < hours; ++passed) {
            moveClock(3'600'000);
            wait(61);
        }
        application_->setActive(true);
        return std::exchange(desktop_->shown, {});
    }

    const Ref<Desktop> desktop_ = make<Desktop>();
    const Ref<FakePhone> phone_ = make<FakePhone>();
};

TEST_F(LocalNotifyTest, OnlyUrgentOnesDisturbTheNight) {
    time_->setZoneOffsetMinutes(150);
    startWithProfile();
    struct Case {
        Priority* priority;
        utils::Date::Fields due;
        const char* shown;
    };
    const Case cases[] = {
        {Priority::MEDIUM, {2026, 6, 1, 12, 0}, "1 12:00"},
        {Priority::MEDIUM, {2026, 6, 1, 12, 0, 0, 1}, "1 13:00"},
        {Priority::MEDIUM, {2026, 6, 1, 20, 10}, "1 21:00"},
        {Priority::MEDIUM, {2026, 6, 1, 21}, "1 21:00"},
        {Priority::MEDIUM, {2026, 6, 1, 21, 0, 0, 1}, "2 10:00"},
        {Priority::LOW, {2026, 6, 1, 3, 40}, "1 10:00"},
        {Priority::MEDIUM, {2026, 6, 1, 10}, "1 10:00"},
        {Priority::MEDIUM, {2026, 6, 1, 10, 0, 0, 1}, "1 11:00"},
        {Priority::HIGH, {2026, 6, 1, 23, 30}, "1 23:30"},
    };
    for (const auto& [priority, due, shown] : cases) {
        const std::vector<LocalNotify> moved =
            injector().get<ILocalNotifyFilter>()->apply({{priority, nullptr, utils::Date(due)}});
        EXPECT_EQ(utils::format("%0$D %0$2:0H:%0$2:0M", Value(moved.at(0).date)), shown);
    }
}

TEST_F(LocalNotifyTest, TheDesktopShowsThemWhileTheGameIsMinimised) {
    startWithProfile();
    scale("health").setValue(0);
    EXPECT_EQ(leaveFor(1), Lines{});
    scale("health").setValue(0);
    EXPECT_EQ(leaveFor(4), Lines{"All lives are back!"});
    EXPECT_EQ(leaveFor(40), Lines{"A little tummy is rumbling"});

    facade().setEnabled(false);
    EXPECT_EQ(leaveFor(40), Lines{});
    close();
    startWithProfile();
    EXPECT_FALSE(facade().enabled()->triggerValue());
    EXPECT_TRUE(facade().hasPerformers());
}

TEST_F(LocalNotifyTest, WithoutAServiceForThemThereIsNoSwitch) {
    desktop_->runs = false;
    startWithProfile();
    EXPECT_FALSE(facade().hasPerformers());
    EXPECT_EQ(leaveFor(40), Lines{});
}

TEST_F(LocalNotifyTest, APhoneGetsThemAllWhenThePlayerLeaves) {
    desktop_->runs = false;
    prepare_ = [this](Injector& game) { phone_->mapTo(game); };
    const auto startOnPhone = [this] {
        start(config::desktopEnvironment(config::ApplicationMode::NORMAL),
              config::desktopConfigurations().add<MobileLocalNotifyConfig>());
        wait(5);
    };
    auto& scheduled = phone_->notifications->scheduled;
    /// The experiment has this variant from the next start on.
    const auto startWith = [&](const char* variant) {
        startOnPhone();
        injector().get<platformAB::IABTestRequest>()->options().at(0)->updateVariant(variant);
        close();
        scheduled = {{7, {}}};
        startOnPhone();
    };

    startWith("2");
    EXPECT_TRUE(facade().hasPerformers());
    application_->setActive(false);
    EXPECT_EQ(scheduled.size(), 1u) << "it touches nothing";
    close();

    startWith("3");
    EXPECT_TRUE(scheduled.empty()) << "those of the last run";
    application_->setActive(false);
    ASSERT_GE(scheduled.size(), 3u);
    EXPECT_EQ(scheduled.begin()->first, 1);
    EXPECT_EQ(scheduled.at(1).channel, "gameNotifyChannel");
    EXPECT_EQ(scheduled.at(1).title, "A little tummy is rumbling");
    application_->setActive(true);
    EXPECT_TRUE(scheduled.empty());
}

}  // namespace
}  // namespace model::localNotify
