/*
 * Starts a game with a loaded profile for each test and gives short ways to its coins, scales,
 * tables and scripts. The game can be closed and started again within one test, with the clock
 * moved in between. The accessors ask the injector at each call, so they also fit the game after a
 * restart.
 */
#pragma once

#include "datafiles/model/script/script_context.h"
#include "player/model/profile/profile.h"
#include "player/model/profile/profile_data.h"
#include "screens/view/player.h"
#include "services/model/dataStorage/data_storage.h"

namespace model::profile {

/// Tests on the profile of a running game, which can be closed and started again.
class ProfileTest : public PlayerTest {
protected:
    static constexpr double MINUTE = 60'000;

    void SetUp() override {
        PlayerTest::SetUp();
        startWithProfile();
    }
    void startWithProfile() {
        start();
        const Ref<ITrigger> ready = injector().get<IProfileData>()->readyStatus();
        // Lets the game run in steps of 0.02 s until the profile is ready, for 10 seconds at most,
        // so a profile that never loads fails the test instead of hanging it.
        for (int i = 0; i < 500 && !ready->triggerValue(); ++i) wait(0.02);
        ASSERT_TRUE(ready->triggerValue());
    }
    /// The game is closed for so long.
    void comeBackAfter(double ms) {
        // The clock moves only between closing and starting, so the running game never sees the
        // jump.
        close();
        moveClock(ms);
        startWithProfile();
    }
    void moveClock(double ms) { time_->setUtcMs(time_->utcMs() + ms); }

    IProfile& profile() const { return *injector().get<IProfile>(); }
    ICoins& nuts() const { return *profile().coins(Currency::COMMON); }
    IProfilePropertyScale& scale(const std::string& name) const {
        return *injector().get<IProfilePropertyScale>(name);
    }
    dataStorage::DataProxy& tables() const {
        return injector().get<dataStorage::IDataStorage>()->proxy();
    }

    /// A record as a data file would have it.
    template <class Record>
    Ref<Record> read(const std::string& xml) const {
        return injector().get<assets::AssetEnvironmentRoot>()->read<Record>(
            "test", *XmlElement::parse(xml));
    }
    void run(const std::string& call, const std::vector<std::string>& arguments = {}) {
        // Arguments go into the XML as they are, so they must not contain characters such as < or
        // &.
        std::string xml = "<Script on='use'><Command call='" + call + "'>";
        for (const std::string& each : arguments) xml += "<Arg>" + each + "</Arg>";
        injector().get<script::IScriptContext>()->execute(
            read<script::ScriptAsset>(xml + "</Command></Script>"), why_);
    }

    // The cause given for changes made by the tests; its name "test" turns up in the messages they
    // expect.
    const Ref<IEventContext> why_ = make<IEventContext>("test");
};

}  // namespace model::profile
