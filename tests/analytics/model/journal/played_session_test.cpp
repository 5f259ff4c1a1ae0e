/*
 * Plays a short session, with a gift, a level won and a level left after using a hammer, and
 * compares all that the server received with a fixed list. `told()` turns each record into a line
 * of text, so the order of events, their fields and the order of the fields all count. Events
 * named "error" are left out.
 */
#include "analytics/journal_test.h"
#include "player/model/inventory/inventory.h"
#include "player/model/profile/property_scale.h"

namespace model::journal {
namespace {

class PlayedSessionTest : public JournalTest {
protected:
    /// "event {fields}", without what each of them has.
    std::vector<std::string> told() {
        const int build = get<config::IClientVersion>().buildNumber;
        std::vector<std::string> lines;
        for (const Record& each : records()) {
            if (each.event == "error") continue;
            // The three fields that depend on the build, the platform or the clock are checked
            // here and then removed, so that the rest can be compared as fixed text.
            const auto body = make<ValueRecord>(each.body->fields());
            EXPECT_EQ(body->get("meta_client_version").toInt(), build);
            EXPECT_EQ(body->get("meta_platform").text(), "desktop");
            EXPECT_GT(body->get("meta_local_time").toNumber(), 0);
            for (const char* field : {"meta_client_version", "meta_local_time", "meta_platform"}) {
                body->remove(field);
            }
            lines.push_back(each.event + " " + toJson(body));
        }
        return lines;
    }
};

TEST_F(PlayedSessionTest, TheServerHearsAllThatThePlayerDoesInItsOrder) {
    player.waitForProfile();
    const auto hammer = get<inventory::IInventory>().getItem(
        *get<inventory::InventoryItemAssetsList>().getAsset("powerup_hammer"));
    hammer->give(3, make<IEventContext>("gift"));
    // One swap that collects 3 pieces. It wins with a goal of 3; with a goal of 30 it leaves the
    // level at 3 / 30, the progress of 0.1 below.
    const auto playLevel = [this](int goal) {
        open("^1 ^2 ^1 ^1\n 3 4 5 6\n 4 4 6 4", {{.id = "item1", .count = goal}}, 5);
        player.swap({0, 0}, {0, 1});
    };
    playLevel(3);
    player.waitForHome();
    player.injector().get<profile::IProfilePropertyScale>("level")->setValue(16);
    playLevel(30);
    player.waitForBoard();
    // The first tap picks the hammer, the second uses it on a cell. It takes one of the three from
    // the inventory and counts as a powerup, but not as a step: `steps_spend` stays 1.
    scenario.tap(scenario.placeOf("powerup_hammer"));
    wait(1);
    player.tap({1, 2});
    player.waitForBoard();
    player.status().leaveGame();
    player.waitForHome();
    // Leaves time for the last events to reach the server before they are read.
    wait(10);
    const char* expected[] = {
        R"(items_changed {"user_level":1,"item":"powerup_hammer","last_value":0,"value":3,"change":3,)"
        R"("context":"gift","context_args":"{}"})",
        R"(coins_changed {"user_level":1,"currency":"common","last_value":100,"value":148,)"
        R"("change":48,"context":"level_complete","context_args":"{\"level\":1}"})",
        R"(level_complete {"client_ab_status":"","client_player_class":"AA","seq_id":"main",)"
        R"("level_id":"1","rank":1,"pattern":0,"success":true,"progress":1,"powerups":0,"steps":5,)"
        R"("steps_spend":1,"pw_hm":0,"pw_shm":0,"pw_b":0,"pw_bl":0,"pw_bbl":0,"pw_b_ad":0,)"
        R"("pw_bl_ad":0,"pw_bbl_ad":0})",
        R"(items_changed {"user_level":16,"item":"powerup_hammer","last_value":3,"value":2,)"
        R"("change":-1,"context":"use_poweup","context_args":"{}"})",
        R"(level_complete {"client_ab_status":"","client_player_class":"AA","seq_id":"main",)"
        R"("level_id":"1","rank":1,"pattern":0,"success":false,"progress":0.1,"powerups":1,)"
        R"("steps":5,"steps_spend":1,"pw_hm":1,"pw_shm":0,"pw_b":0,"pw_bl":0,"pw_bbl":0,)"
        R"("pw_b_ad":0,"pw_bl_ad":0,"pw_bbl_ad":0})",
    };
    EXPECT_EQ(told(), std::vector<std::string>(std::begin(expected), std::end(expected)));
}

}  // namespace
}  // namespace model::journal
