/*
 * Checks how drop sources are picked and rolled, first with sources built by hand, then with XML
 * records, the drop service and script commands. The record tests turn a text into a list, ask it
 * for the sources that fit a target and an owner, and look at what a roll of them gives. Limits
 * and cooldowns keep their memory in saved state, so their tests restart the game or move its
 * clock between two rolls.
 */
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameWindows/game_windows.h"
#include "platform/core/random.h"
#include "rewards/model/drop/drop_item_assets.h"
#include "rewards/model/drop/drop_result.h"
#include "rewards/rewards_test.h"
#include "screens/model/displayImage/no_image.h"
#include "services/model/variables/variables.h"

namespace model::drop {
namespace {

// The info is made once and captured, so the factory gives out the same object whenever it is
// called. The name is what appears later in the text of the result, which lets a case be written
// as a short list of letters.
Ref<IDropSource> sourceOf(const std::string& name, double chance, const std::string& group = {},
                          bool forced = false) {
    const auto info = make<DropSourceInfo>(displayImage::NoImage::INSTANCE, name, true, "");
    return make<DropSource>(
        forced, chance, [info] { return info; }, group);
}

// Without a group each source stands alone: chance 1 drops, 0 and NAN don't. In a group the
// smallest chance that passes wins, so of 1.01, 1 and 0 the middle one drops, because 0 can't
// pass. A forced source wins even with chance 0 and shuts out those that aren't forced, while two
// forced ones both drop. Different groups don't compete.
TEST(DropRollTest, OfAGroupOnlyTheRarestDropsOrAllThatAreForced) {
    const std::pair<DropSources, std::string> cases[] = {
        {{}, ""},
        {{sourceOf("a", 1), sourceOf("b", 0), sourceOf("c", NAN), sourceOf("d", 2, "null")}, "a,d"},
        {{sourceOf("a", 1.01, "g"), sourceOf("b", 1, "g"), sourceOf("c", 0, "g")}, "b"},
        {{sourceOf("a", 1, "g"), sourceOf("b", 0, "g", true), sourceOf("c", 1, "g")}, "b"},
        {{sourceOf("a", 0, "g", true), sourceOf("a", 0, "g", true), sourceOf("c", 1, "g")}, "a,a"},
        {{sourceOf("a", 1, "g"), sourceOf("b", 1, "h")}, "a,b"},
    };
    for (const auto& [sources, expected] : cases) {
        // The roll is random, so one pass could agree by luck. Twenty passes make an outcome that
        // depends on the roll likely to show.
        for (int roll = 0; roll < 20; ++roll) {
            const auto result =
                make<DropResult>(nullptr, sources, make<settings::SettingsFromObject>());
            ASSERT_EQ(result->toString(), "DropResult(" + expected + ")");
        }
    }
}

class TestDrops final : public DropItemAssetsList {
public:
    TestDrops(assets::IAssetsContainer& container, XmlElement& document)
        : DropItemAssetsList(container, document, "Drop") {}
};

class DropTest : public RewardsTest {
protected:
    // The records need a single root element, so callers pass them one after another without any
    // wrapping of their own.
    Ref<TestDrops> listOf(const std::string& records) const {
        return read<TestDrops>("<drops>" + records + "</drops>");
    }
    // The item serves as the record's name too, so a test can look up the result, or the saved
    // variable, by the same word. Everything else, such as chance, group or modifiers, goes in
    // through the second argument as raw XML.
    static std::string dropOf(const std::string& item, const std::string& more) {
        return "<Drop name='" + item + "'><inventoryItem>" + item + "</inventoryItem>" + more +
               "</Drop>";
    }
    // The list is read anew on each call, so whatever a limit or a cooldown remembers between two
    // rolls must come from the player's state and not from the list.
    size_t roll(const std::string& records) {
        return listOf(records)
            ->applyDropContext(nullptr, why_, "bush_1", social::Owner::MY, drops())
            ->dropItems()
            .size();
    }
};

// The bomb has no group and keeps its own 0.3. The last record draws one of two things with
// weights 4 and 1, yet the shares are 7/8 and 1/8, not 4/5 and 1/5: 1/8 is the chance that one
// uniform number from 0 to 1 is greater than four times another.
TEST_F(DropTest, OverManyRollsTheSharesAreThoseOfTheData) {
    const auto list =
        listOf(dropOf("powerup_bomb", "<chance>0.3</chance>") +
               dropOf("powerup_hammer", "<chance>0.4</chance><group>g</group>") +
               dropOf("powerup_blender", "<chance>0.25</chance><group>g</group>") +
               "<Drop><inventoryItem/><chance>1</chance><provider>rich_drop</provider>"
               "<Config name='size'>1</Config><Config name='drop'>4 items_stardust</Config>"
               "<Config name='drop'>1 items_magic_beans</Config></Drop>");
    const DropSources sources = list->getAvaliableDropSources("any", social::Owner::MY);
    constexpr int ROLLS = 10'000;
    // A fixed seed gives the same shares on every run. The tolerance of 0.015 is also wide enough
    // for others: over 10,000 rolls a share of 0.3 has a standard deviation of about 0.0046.
    Random::shared().setSeed(1);
    std::map<std::string, double> shares;
    for (int i = 0; i < ROLLS; ++i) {
        const auto result =
            make<DropResult>(nullptr, sources, make<settings::SettingsFromObject>());
        for (const auto& each : result->dropItems())
            shares[each->info()->dropName()] += 1.0 / ROLLS;
    }
    EXPECT_NEAR(shares["powerup_bomb"], 0.3, 0.015);
    EXPECT_NEAR(shares["powerup_blender"], 0.25, 0.015);
    // The blender is the rarer one in the group and takes the roll whenever it passes, so the
    // hammer gets only the other 75 percent: 0.4 * 0.75 = 0.3.
    EXPECT_NEAR(shares["powerup_hammer"], 0.4 * 0.75, 0.015);
    EXPECT_NEAR(shares["items_stardust"], 7.0 / 8, 0.015);
    EXPECT_NEAR(shares["items_magic_beans"], 1.0 / 8, 0.015);
}

TEST_F(DropTest, ARewardThatWaitsForAWindowToGoIsPaidOnceWhenTheGameEndsBefore) {
    // The sum grows by 5 with each turn of the loop, so a reward that is lost and one that is paid
    // twice both break the comparison.
    int expected = nuts().amount();
    // The delays put the end of the game at different moments while the window is leaving.
    for (const double leaving : {0.0, 0.05, 0.1, 0.15}) {
        arriveHome();
        injector().get<gameWindows::IGameEnterWindow>()->display(
            injector().get<gameLevels::IGameLevels>()->mainSequence());
        wait(1);
        drops().displayDrop(nullptr, {nutsReward(5)});
        windows().clear();
        wait(leaving);
        // Clearing doesn't remove the window at once. If it were gone already, the reward would no
        // longer be waiting and the turn would prove nothing.
        ASSERT_TRUE(windows().hasWindows()->triggerValue());
        close();
        startWithProfile();
        EXPECT_EQ(nuts().amount(), expected += 5);
    }
}

TEST_F(DropTest, LimitsAndCooldownsHoldOverARestart) {
    const std::string once =
        dropOf("powerup_bomb", "<chance>1</chance><Modf type='limit'>1 {linear 1 0}</Modf>");
    const std::string daily =
        dropOf("powerup_hammer", "<chance>1</chance><Modf type='colldown'>1 day</Modf>");
    EXPECT_EQ(roll(once + daily), 2u);
    EXPECT_EQ(roll(once + daily), 0u);
    // Only what had reached the disk survives this, so the next roll shows that both the limit and
    // the cooldown were saved.
    crashAndStart();
    EXPECT_EQ(roll(once + daily), 0u);
    EXPECT_EQ(amountOf("powerup_bomb"), 1);
    // This is 23.9 hours, or 1434 minutes, still short of the day. The 10 minutes below bring it
    // to 1444, just past 1440.
    comeBackAfter(23.9 * 60 * MINUTE);
    EXPECT_EQ(roll(daily), 0u);
    comeBackAfter(10 * MINUTE);
    EXPECT_EQ(roll(once), 0u);
    EXPECT_EQ(roll(daily), 1u);
    // The clock goes back 13 days, so the last drop now lies in the future. That must not block
    // the item until the old date comes round again.
    comeBackAfter(-13 * 24 * 60 * MINUTE);
    EXPECT_EQ(roll(daily), 1u) << "the clock was ahead";
    // The count is still 1 after the later rolls, which gave nothing.
    EXPECT_EQ(injector().get<variables::IVariables>("drop_item")->readString("powerup_bomb"),
              R"({"dc":1})");
}

// The factor is 1 before the first success, 0.8786 after one and 0.0288 after two, where the curve
// ends. Further successes leave it there, and the count stops at the limit: four successes are
// reported, but 2 is stored.
TEST_F(DropTest, ALimitMovesTheChanceAlongItsCurve) {
    const auto list = listOf(dropOf("x", "<Modf type='limit'>2 {outexp 1 0.0288}</Modf>"));
    dropModf::IDropModf& limit = list->list()[0]->modifiers();
    const auto state = make<settings::SettingsFromObject>();
    for (const double factor : {1.0, 0.8786, 0.0288, 0.0288}) {
        // A fault comes before each reading, so the expected factors also show that a failed roll
        // doesn't move the curve.
        limit.onFault(*state);
        EXPECT_NEAR(limit.calcChance(*state), factor, 1e-9);
        limit.onSuccess(*state);
    }
    EXPECT_EQ(state->readInt("dc"), 2);
}

TEST_F(DropTest, RecordsFitByTargetOwnerAndRulesAndBadOnesAreRefused) {
    const std::string rich = "<provider>rich_drop</provider><Config name='drop'>1 x</Config>";
    // Targets are alternatives parted by a bar, and a star at the end stands for any ending. A
    // friend's record is left out for the player's own bush, but a rich_drop record is listed in
    // spite of its owner. The screen rule fails because no level is being played.
    const std::pair<std::string, size_t> cases[] = {
        {"", 1},
        {"<targetName>tree|bush_*</targetName>", 1},
        {"<targetName>bush_2</targetName>", 0},
        {"<owner>friend</owner>", 0},
        {"<owner>friend</owner><Config name='size'>1</Config>" + rich, 1},
        {"<Rule type='activeScreen'><screenClass>game</screenClass></Rule>", 0},
    };
    for (const auto& [more, count] : cases) {
        const auto list = listOf(dropOf("x", more));
        EXPECT_EQ(list->getAvaliableDropSources("bush_1", social::Owner::MY).size(), count) << more;
    }
    const std::string cooldown = "<Modf type='colldown'>1 day</Modf>";
    // These are refused while the list is read, before any roll. The rich record here lacks the
    // size that the accepted one above has, and two cooldowns on one record are an error although
    // one is fine.
    for (const std::string& bad : std::vector<std::string>{
             "<owner>nobody</owner>", "<targetName>*_1</targetName>", "<provider>x</provider>",
             rich, cooldown + cooldown, "<Modf type='colldown'>1 week</Modf>", "<Modf type='x'/>",
             "<Modf type='limit'>2</Modf>", "<Modf type='limit'>2 {wavy 1 0}</Modf>"}) {
        EXPECT_THROW(listOf(dropOf("x", bad)), Error) << bad;
    }
}

TEST_F(DropTest, ModulesAddToARollAndWhatIsNotImportantIsPaidAtOnce) {
    std::string paidFor;
    // The third argument is false here, unlike in the other infos of these tests, and that makes
    // the drop one that is paid without being shown. The callback writes down which context paid
    // for it.
    const auto quiet =
        make<DropSourceInfo>(displayImage::NoImage::INSTANCE, "quiet", false, "",
                             [&](const EventContext& context) { paidFor = context->name(); });
    // The source is forced, so it drops in spite of its chance of 0.
    injector().get<NtfRequestDrop>()->add(why_.get(), [&](IDropRequest& request) {
        request.registerDrop(make<DropSource>(true, 0, [quiet] { return quiet; }));
    });
    // The quiet drop isn't among the items handed back for showing.
    EXPECT_TRUE(drops().createDropContextResult(nullptr, why_, {})->dropItems().empty());
    drops().createDrop(nullptr);
    EXPECT_EQ(paidFor, "drop");
    arriveHome();
    EXPECT_EQ(windows().topWindow(), nullptr);
}

TEST_F(DropTest, ScriptsDropItemsWithoutAWindow) {
    const auto call = [&](const std::string& command, const std::string& arguments) {
        injector().get<script::IScriptContext>()->execute(
            read<script::ScriptAsset>("<Script on='use'><Command call='" + command + "'>" +
                                      arguments + "</Command></Script>"),
            why_);
    };
    const std::string sure = "<Arg name='chanse'>1</Arg>";
    // Each chance is rolled for itself: 1, 0 and 1 give two bombs.
    call("normalDrop", sure + "<Arg name='chanse'>0</Arg>" + sure +
                           "<Arg name='inventoryItem'>powerup_bomb</Arg>");
    EXPECT_EQ(amountOf("powerup_bomb"), 2);
    EXPECT_THROW(call("normalDrop", sure + "<Arg name='inventoryItem'>no</Arg>"), Error);

    // Only the booster that is unlocked last lies so far ahead.
    call("chestDrop", "<Arg name='category'>gameBonus</Arg><Arg name='levelOffset'>22</Arg>");
    EXPECT_EQ(amountOf("powerup_bombblender"), 1);
    // Nothing is compared after this one; it only has to run without throwing.
    call("chestDrop", "<Arg name='category'>bank</Arg><Arg name='levelOffset'>0</Arg>");
    EXPECT_THROW(run("giveDrop", {"a", "b", "c", "d"}), NoMatchError);
}

}  // namespace
}  // namespace model::drop
