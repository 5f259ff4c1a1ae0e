/*
 * Checks how a sequence of levels is read from its description, how far the player may go in it,
 * and how the rank of a level is worked out. sequenceOf() builds a sequence from a few lines of
 * XML, while shipped() is the one the running game uses. The game must be started before either,
 * since both need its injector. One test closes the game and starts it again to see what was kept.
 */
#include "level/model/gameLevels/game_levels.h"

#include "app/config/games/start_level_config.h"
#include "app/config/mvc/running_game.h"
#include "board/model/gameStatus/game_status.h"
#include "level/model/gameLevels/levels_assets.h"
#include "level/model/gameStatistic/player_rank.h"
#include "match3/level/level_asset.h"
#include "screens/view/application/notify.h"

namespace model::gameLevels {
namespace {

TEST(LevelIdTest, NamesItsFileAndItsNeighbours) {
    // The number is filled up to four digits, and one that needs more, such as 10000 below, is
    // written in full.
    EXPECT_EQ(make<LevelId>(7, "a/b")->fileFullName(), "a/b/level_0007.xml");
    EXPECT_EQ(make<LevelId>(9999)->getNextLevel()->toString(), "[LevelId=level_10000]");
    EXPECT_EQ(make<LevelId>(1)->getPrevLevel(), nullptr);
}

class GameLevelsTest : public RunningGameTest {
protected:
    void startAtHome() {
        start();
        application_->advance(3000);
    }
    // The document is parsed from the text here; levels.xml is only the name that errors mention,
    // and x the folder that the names of the files begin with.
    Ref<ILevelsSequence> sequenceOf(const std::string& levels, bool developer = false) {
        const auto document = XmlElement::parse(
            "<Sequence><levelsRoot>x</levelsRoot><enterResource>health</enterResource>" + levels +
            "</Sequence>");
        const auto asset =
            injector().get<assets::AssetEnvironmentRoot>()->read<LevelsSequenceAsset>("levels.xml",
                                                                                      *document);
        return injector().create<MainLevelsSequence>(asset, developer);
    }
    ILevelsSequence& shipped() { return *injector().get<IGameLevels>()->mainSequence(); }
};

TEST_F(GameLevelsTest, TheFirstLevelThatIsNotEnabledEndsTheSequence) {
    startAtHome();
    const std::string levels = R"(<Level name="1"><enabled>TRUE</enabled></Level>
                                  <Level name="2"><enabled>TRUE</enabled></Level>
                                  <Level name="3"/>
                                  <Level name="4"><enabled>TRUE</enabled></Level>)";
    // A developer gets all four levels, enabled or not. For a player the third ends the sequence,
    // so the fourth is out of reach although it is enabled.
    EXPECT_EQ(sequenceOf(levels, true)->maxLevelIndex(), 4);
    const Ref<ILevelsSequence> sequence = sequenceOf(levels);
    EXPECT_EQ(sequence->maxLevelIndex(), 2);
    EXPECT_EQ(sequence->levelFromIndex(0), nullptr);
    EXPECT_EQ(sequence->levelFromIndex(1)->getNextLevel()->fileFullName(), "x/level_0002.xml");
    EXPECT_EQ(sequence->levelFromIndex(2)->getNextLevel(), nullptr);
    // An index outside the sequence still gives an id, whose level counts as not enabled; only the
    // calculation of its rank throws.
    EXPECT_FALSE(sequence->levelFromIndex(9)->levelInfo().enabled());
    try {
        sequence->levelFromIndex(9)->levelInfo().calcInitialRank(0);
        // Reached only if nothing was thrown, which would otherwise pass unnoticed.
        ADD_FAILURE();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "levels.xml has no level 9");
    }
    // Asking for 7 is refused, and the index stands at 3, one past the last level of 2.
    EXPECT_FALSE(sequence->updateIndex(7));
    EXPECT_EQ(sequence->currentIndex().value(), 3);
    EXPECT_THROW(sequenceOf(R"(<Level name="1"><rankModf option="AA">up</rankModf></Level>)"),
                 DataError);

    EXPECT_EQ(shipped().maxLevelIndex(), 490);
    EXPECT_TRUE(shipped().levelFromIndex(14)->levelInfo().displayHard());
}

TEST_F(GameLevelsTest, TheProgressOutlivesTheProgramAndALevelForDevelopers) {
    startAtHome();
    EXPECT_EQ(shipped().currentIndex().value(), 1);
    EXPECT_TRUE(shipped().updateIndex(12));
    close();

    // The second run opens level 3 directly, and the stored index must stay at 12 all the same.
    start(config::desktopEnvironment(config::ApplicationMode::NORMAL),
          config::desktopConfigurations().add(make<config::StartLevelConfig>(3)));
    application_->advance(10000);
    const auto status = injector().get<gameStatus::IGameStatus>();
    ASSERT_TRUE(status->isPlayPhase()->triggerValue());
    EXPECT_EQ(status->levelId()->index(), 3);
    EXPECT_EQ(shipped().currentIndex().value(), 12);
    EXPECT_EQ(close(), 0) << "in the middle of a level";
    EXPECT_EQ(uncaught_, Lines());
}

TEST_F(GameLevelsTest, TheRankRisesWithLossesAndBonuses) {
    startAtHome();
    // Made as for a developer, because none of these levels is marked as enabled.
    const Ref<ILevelsSequence> sequence = sequenceOf(R"(
        <Level name="1"><rankModf option="AA">set 1</rankModf>
                        <attempts_mult_rank_2 option="AA">2</attempts_mult_rank_2></Level>
        <Level name="2"><rankModf option="XX">set 3</rankModf></Level>
        <Level name="3"><powerupsModf option="AA">1</powerupsModf><maxRank option="AA">2</maxRank></Level>)",
                                                     true);
    const auto first = sequence->levelFromIndex(1), second = sequence->levelFromIndex(2),
               third = sequence->levelFromIndex(3);
    gameStatistic::PlayerRank& rank = *injector().get<gameStatistic::IPlayerRank>();
    auto& statistics = *injector().get<gameStatistic::IGameLevelStatisticsStorage>();
    const auto file = make<match3::LevelAsset>();
    // Four patterns make 3 the highest rank that has one.
    file->generatorPatterns.resize(4);
    const auto lose = [&](const ILevelId& level, bool bonus = false) {
        return rank.enterLevel(level, false).faultLevel(level, *file, bonus).getRank(level);
    };

    EXPECT_EQ(rank.getRank(*third), 0);
    EXPECT_EQ(rank.getRank(*first), 1);
    // The first loss lifts the rank from 1 to 2. Rank 2 is set to take two attempts, so the second
    // loss changes nothing and the third gives 3, where the rank stays.
    for (const int after : {2, 2, 3, 3}) EXPECT_EQ(lose(*first), after);
    EXPECT_EQ(rank.getEnterAttempts(*first), 4);
    // The rule "set 3" is for option XX and does not apply to this player. With the first level at
    // 3 the second now begins at 2 and the third at 1, which was 0 before the losses.
    EXPECT_EQ(rank.getRank(*second), 2);
    EXPECT_EQ(rank.getRank(*third), 1);

    rank.completeLevel(*second, true);
    // The bonus adds one, but not beyond the maxRank of 2: 0 becomes 1, 1 becomes 2, and 2 stays.
    // A stored 3 is above that limit already and is not lowered.
    for (const auto& [stored, lifted] : {std::pair(0, 1), {1, 2}, {2, 2}, {3, 3}}) {
        rank.setRank(*third, stored);
        EXPECT_EQ(rank.getRank(*third), lifted) << "the bonus of the level before";
    }

    statistics.clearRankStatistics(*first);
    EXPECT_EQ(rank.getRank(*first), 1);
    EXPECT_EQ(rank.getEnterAttempts(*first), 0);
    // A loss with a bonus goes from 1 straight to 3, where one without it gave 2.
    EXPECT_EQ(lose(*first, true), 3);
}

}  // namespace
}  // namespace model::gameLevels
