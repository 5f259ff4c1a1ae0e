#include "analytics/model/platformUpdate/platform_update.h"

#include "platform/core/encoding/json.h"
#include "rewards/rewards_test.h"
#include "services/model/platform/application_update_url.h"
#include "services/model/questsGoals/quest_goal.h"
#include "services/model/service/service.h"

namespace model::platformUpdate {
namespace {

class PlatformUpdateTest : public RewardsTest {
protected:
    struct Page final : platform::IApplicationUpdateUrl {
        void navigate(const Ref<ISuspended>& done) override {
            ++visits;
            done->release();
        }
        int visits = 0;
    };

    IPlatformUpdate& update() const { return *injector().get<IPlatformUpdate>(); }
    int build() const { return injector().get<config::IClientVersion>()->buildNumber; }
    void announce(const std::string& json) const {
        injector().get<service::NtfServiceXDataRecieved>()->call(
            *make<service::XDataRequest>(parseJson(json).record()));
    }
    std::string state() const {
        std::string state;
        if (update().needToUpdate()->triggerValue()) state += "update ";
        if (update().importanUpdate()->triggerValue()) state += "important ";
        if (update().hasUpdateReward()->triggerValue()) state += "reward";
        return state;
    }
    /// The device had an older game until now.
    void updateFromOlderVersion() {
        const auto settings =
            Settings::open(Settings::Kind::Plain, classOf<PlatformUpdate>()->qualifiedName() + "$");
        settings->write("prevActiveVersion", Bytes{'9', '0'});
        close();
        startWithProfile();
    }
    void goHome() {
        injector().get<questsGoals::IQuestGoal>("game_welcome_screen_offers")->suspend(nullptr);
        wait(12);
    }
    std::string topText(const std::string& name) const {
        view::IWindow* top = windows().topWindow();
        auto* root = top ? dynamic_cast<Container*>(top->windowRoot()) : nullptr;
        const auto* text = root ? dynamic_cast<TextField*>(root->findByName(name)) : nullptr;
        return text ? text->text() : "";
    }
};

TEST_F(PlatformUpdateTest, BelievesTheServerUntilTheGameIsNewEnough) {
    EXPECT_EQ(state(), "") << "a new player";
    const auto next = [this](int ahead, const char* importance) {
        announce(R"({"nextVersion": {"needToUpdate": true, "importan": )" +
                 std::string(importance) + R"(, "nextVersion": )" +
                 std::to_string(build() + ahead) + "}}");
        return state();
    };
    EXPECT_EQ(next(1, "false"), "update ");
    EXPECT_EQ(next(2, "true"), "update important ");
    announce("{}");
    close();
    startWithProfile();
    EXPECT_EQ(state(), "update important ");
    EXPECT_EQ(next(0, "true"), "");
    next(1, "true");
    announce(R"({"nextVersion": {"needToUpdate": false}})");
    EXPECT_EQ(state(), "");
    announce(R"({"nextVersion": {"needToUpdate": true, "nextVersion": "soon"}})");
    announce(R"({"nextVersion": 7})");
    EXPECT_EQ(state(), "");
}

TEST_F(PlatformUpdateTest, ThePresentIsGivenOnceWheneverTheGameEnds) {
    updateFromOlderVersion();
    const int before = amountOf("powerup_blender");
    goHome();
    ASSERT_EQ(topText("#title"), "All up to date!");
    crashAndStart();
    EXPECT_EQ(state(), "reward") << "he hasn't got it";
    goHome();
    const Point button = find("#button_confirm").bounds(nullptr).centre();
    stage().touchBegan(1, button);
    stage().touchEnded(1, button);
    crashAndStart();
    goHome();
    EXPECT_NE(topText("#title"), "All up to date!");
    EXPECT_EQ(amountOf("powerup_blender"), before + 1);
    EXPECT_EQ(state(), "") << "the device knows it now";
}

TEST_F(PlatformUpdateTest, NothingClosesAnImportantUpdate) {
    const auto page = make<Page>();
    for (const bool important : {false, true}) {
        injector().map<platform::IApplicationUpdateUrl>().toValue(page);
        update().setNextVersion(build() + 1, important);
        goHome();
        ASSERT_EQ(topText("#title"), "Something new!");
        tap("#button_confirm");
        EXPECT_EQ(topText("#title"), "Something new!");
        EXPECT_EQ(find("#button_close").visible(), !important);
        tapAt({5, 5});
        EXPECT_EQ(topText("#title") == "Something new!", important);
        press(Key::Back);
        EXPECT_EQ(topText("#title") == "Something new!", important);
        close();
        startWithProfile();
    }
    EXPECT_EQ(page->visits, 2);
}

}  // namespace
}  // namespace model::platformUpdate
