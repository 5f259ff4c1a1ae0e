#include "screens/view/developer/developer_panel.h"

#include "app/model/platformAB/ab_test_config.h"
#include "app/view/windows/settings/settings_window.h"
#include "platform/controls/toggle.h"
#include "screens/view/player.h"
#include "services/model/platformAB/ab_test.h"
#include "services/model/time/time.h"

namespace view {
namespace {

struct Service final : IDeveloperPanelProvider {
    explicit Service(Inject in) : logger(in) {}
    Ref<DisplayObject> createDeveloperPanelItem(Injector&) override {
        const auto tool = make<TextField>(200, 30, "Coins: 12", "normal_ui", 20);
        tool->setName("#tool");
        return tool;
    }
    Ref<ILogger> logger;
};

class DeveloperPanelTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        const auto env = config::desktopEnvironment(config::ApplicationMode::NORMAL);
        env->setDeveloperMode().setLogLevel(LogLevel::Debug);
        start(env, config::desktopConfigurations());
        arriveHome();
    }
    LoggerView& log() const {
        const auto root = injector().get<IApplicationView>();
        return dynamic_cast<LoggerView&>(*root->childAt(root->numChildren() - 2));
    }
};

TEST_F(DeveloperPanelTest, ServicesBringTheirTools) {
    const auto service = injector().create<Service>();
    EXPECT_FALSE(stage().findByName("#tool"));
    wait(0.1);
    const DisplayObject* tool = stage().findByName("#tool");
    ASSERT_TRUE(tool);
    for (const bool shown : {false, true, false}) {
        EXPECT_EQ(stage().hitTest(tool->localToGlobal({190, 25})) == tool, shown);
        tap(*stage().findByName("#developer_tools"));
    }
}

TEST_F(DeveloperPanelTest, TheServersClockRunsWithoutAServerAndSkipsAhead) {
    const auto server = injector().get<model::time::IServerTime>();
    const auto device = injector().get<model::time::ITime>();
    wait(0.1);
    EXPECT_TRUE(server->readyStatus()->triggerValue());
    tap(*stage().findByName("#developer_tools"));
    tap(*stage().findByName("#+1D"));
    EXPECT_NEAR(server->localMs() - device->localMs(), 86'400'000, 100);
}

TEST_F(DeveloperPanelTest, ExperimentsAreSwitchedInTheSettings) {
    const auto option = injector().get<model::platformAB::IABTestRequest>()->register_("ntf");
    option->option("1", false).option("2", true);
    const std::string other = option->activeName() == "1" ? "2" : "1";
    injector().get<ISettingsWindow>()->display();
    wait(1);
    find<Toggle>("#ntf_" + other).setSelected(true);
    EXPECT_EQ(option->activeName(), other);
}

TEST_F(DeveloperPanelTest, TheLogOpensByItselfAtAnError) {
    const Ref<ILogger> logger = injector().create<Service>()->logger;
    logger->debug("chatter");
    logger->warn("few coins");
    injector().get<ILogger>()->warn("said by nobody in particular");
    EXPECT_FALSE(log().visible());
    EXPECT_THROW(logger->error("no coins"), LoggerError);
    EXPECT_TRUE(log().visible() && log().touchable());
    EXPECT_EQ(log().text().find("chatter"), std::string::npos);
    EXPECT_NE(log().text().find("[class Service] few coins\n"), std::string::npos) << log().text();
    tap(*stage().findByName("#developer_log"));
    EXPECT_FALSE(log().visible() || log().touchable());

    injector().get<model::logger::NtfErrorHappend>()->call(
        std::make_exception_ptr(RangeError("far")));
    EXPECT_TRUE(log().visible() && !log().touchable());
    EXPECT_NE(log().text().find("RangeError far"), std::string::npos) << log().text();
    press(Key::Back);
    EXPECT_FALSE(log().visible());
}

}  // namespace
}  // namespace view
