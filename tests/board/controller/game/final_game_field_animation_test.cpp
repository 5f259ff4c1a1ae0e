/*
 * Checks what a won level does with its spare moves: they become powerups, which go off in waves
 * and pay coins. win() opens a level, sends the signal of completion itself and ticks until the
 * status view is hidden. Meanwhile each final destroy plan passes through writeDown(), which notes
 * the powerups that paid. The tests then hold these lists against the moves, the bonus counter and
 * the coin text on the screen.
 */
#include "board/level_test.h"
#include "board/model/profile/game_complete_coins_reward.h"
#include "board/screen/game_view.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"

namespace controller {
namespace {

using namespace match3;

class FinalAnimationTest : public view::games::LevelTest {
protected:
    /// Wins a level as it is drawn, and watches until its board has played everything.
    void win(const std::string& drawing, int moves, int bought = 0) {
        // The goal of 500 is there to stay unmet, so that the level ends by the signal below and
        // not by a match.
        open(drawing, {{.id = "item1", .count = 500}}, moves);
        LevelScope& level = player.level();
        if (bought > 0) level.stepsCounter().addSteps(bought, true);
        // The listener has to be in place before completion is signalled, or plans made during
        // that call would be missed.
        level.signal<NtfDestroyPlanCreated>().add(&level, [this](DestroyPlan* plan) {
            if (plan && plan->destroyerType == DestroyerType::FINAL_ANIMATION) writeDown(*plan);
        });
        level.signal<NtfGameAllTasksCompleted>().call();
        const Ref<ITrigger> shown = get<view::games::IGameView>().visibleStatus();
        player.waitUntil("the reward", [&] { return !shown->triggerValue(); });
    }
    void writeDown(const DestroyPlan& plan) {
        // Every final plan gets a list, even if nothing in it pays, so blasts.size() counts plans.
        blasts.emplace_back();
        int last = -1;
        for (const DestroyWave& wave : plan.waves) {
            for (const DestroyNode& node : wave.nodes) {
                if (node.destroyerType != DestroyerType::FINAL_ANIMATION_WITH_COINS_REWARD)
                    continue;
                ASSERT_FALSE(node.skip()) << "something else has hit it first";
                // std::exchange stores this wave and returns the one before. Starting from -1 lets
                // wave 0 pass, while a second paying node in wave 2 would compare 2 with 2 and
                // fail.
                EXPECT_LT(std::exchange(last, wave.index), wave.index) << "one a wave";
                const GameComponentParams powerup =
                    node.destroyTargets[0].targetComponent->params();
                const std::string id = idOf(powerup);
                // An id like thunderbolt_item3_h is cut to "h", so the expected lists needn't name
                // the item.
                blasts.back().push_back(id.starts_with("thunderbolt") ? id.substr(id.size() - 1)
                                                                      : id);
            }
        }
    }
    int leftOver() { return player.level().get<FinalGameBonusCounter>().amount; }
    void expectNutsCounted() {
        const auto reward = player.injector().get<model::profile::IGameCompleteCoinsReward>();
        EXPECT_EQ(dynamic_cast<TextField&>(scenario.find("#endGameCoinsCounter")).text(),
                  std::to_string(reward->bonusForOpenedLocations() + reward->additionalBonus()));
    }

    /// What has paid a coin, in the order of going off.
    using Blast = std::vector<std::string>;
    std::vector<Blast> blasts;
};

TEST_F(FinalAnimationTest, MovesBecomePowerupsThatGoOffWithThoseThatWereThere) {
    win("^1 ^2 ^1 ^1\n 3 4 .+blender 6\n 4 .+bomb2 6 .+blender", 4);
    ASSERT_EQ(blasts.size(), 1u);
    Blast& blast = blasts[0];
    ASSERT_EQ(blast.size(), 7u);
    // The two blenders must come first and keep their places. The order of the other five is left
    // open, so they are sorted before comparing.
    std::sort(blast.begin() + 2, blast.end());
    EXPECT_EQ(blast, (Blast{"blender", "blender", "bomb1", "bomb1", "bomb2", "h", "v"}));
    // Seven paid: four made from the moves, and these three, two blenders and a bomb2, that were
    // drawn on the board.
    EXPECT_EQ(leftOver(), 3);
    // The model keeps its four steps although the screen has counted down to 0.
    EXPECT_EQ(player.level().stepsCounter().stepsLeft(), 4);
    EXPECT_TRUE(scenario.find("ui_moves_0").shown());
    expectNutsCounted();
}

TEST_F(FinalAnimationTest, MovesThatWereBoughtBringNoNuts) {
    win("^1 ^2 ^1 ^1", 1, 5);
    ASSERT_EQ(blasts.size(), 2u);
    // Of the six steps only the level's own one pays in the first blast. All that pays in the
    // second is counted as left over.
    EXPECT_EQ(blasts[0].size(), 1u);
    EXPECT_EQ(std::ssize(blasts[1]), leftOver());
    expectNutsCounted();
}

TEST_F(FinalAnimationTest, MoreMovesThanItemsAreSpentInPortions) {
    win("^1 ^2 ^1 ^1", 6);
    ASSERT_EQ(blasts.size(), 2u);
    // Four items can take four of the six moves. The other two wait for the second blast, along
    // with what is left over.
    EXPECT_EQ(blasts[0].size(), 4u);
    EXPECT_EQ(std::ssize(blasts[1]), 2 + leftOver());
}

}  // namespace
}  // namespace controller
