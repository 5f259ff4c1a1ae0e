/*
 * Follows bombs, thunderbolts and blenders from the match or swap that sets them off to the end of
 * their blast, and then the energy gauge that gives out blenders. openWith() builds a square board
 * from a few given cells and a filler without matches, and also records how strongly the board
 * shakes. The tests recognise effects by name among the children of the top layer, and figures by
 * the animation that their skeleton plays. heard() empties the log with each call, so a search for
 * a sound inside ticksUntil looks at one tick at a time.
 */
#include "board/animations/motion_test.h"
#include "board/components/powerups/blender_view.h"
#include "board/screen/energy_gauge.h"
#include "match3/energy/energy_accumulator.h"
#include "match3/steps/game_steps_counter.h"
#include "platform/display/skeleton.h"

namespace view::games {
namespace {

class PowerupsTest : public MotionTest {
protected:
    using Things = std::map<std::pair<int, int>, std::string>;

    /// A quiet square board with some things on it, and a move in its last row.
    void openWith(Things things, std::vector<GameTaskAsset> goals = {}, int side = 7) {
        // insert() doesn't replace what is there, so cells given by the test win over these and
        // over the filler. With 6, 6, _, 6 in the last row, moving the last 6 one to the left
        // makes three.
        for (const int column : {0, 1, 3}) things.insert({{side - 1, column}, "6"});
        std::string drawing;
        for (int row = 0; row < side; ++row) {
            for (int column = 0; column < side; ++column) {
                // Neighbours differ by 1 along a row and by 2 down a column, so the filler has no
                // matches and no 6: row 0 is 1 2 3 4 5 1 2, row 1 is 3 4 5 1 2 3 4.
                things.insert({{row, column}, std::to_string((2 * row + column) % 5 + 1)});
                const std::string& cell = things[{row, column}];
                // Cells of the top row get the ^ mark, holes don't.
                drawing += (row == 0 && cell != "#" ? " ^" : " ") + cell;
            }
            drawing += "\n";
        }
        open(drawing, std::move(goals));
        // The listener adds one number for each shake, so "11" is two shakes of power 1.
        shakes_.clear();
        get<NtfGameFieldBlowShakeRequest>().add(
            &factory(), [this](int power) { shakes_ += std::to_string(power); });
    }

    /// To the moment at which the swap has ended and its blast begins.
    void swapAndBlast(CellPosition from, CellPosition to) {
        player.swap(from, to);
        // Drops the sound of the swap itself, so that the next call gives only the blast.
        heard();
        // Meant for the first move of a level: once a step has been counted, this is met without
        // waiting.
        ticksUntil([&] { return player.level().stepsCounter().stepsComleted() > 0; });
    }

    std::vector<DisplayObject*> inTopLayer(const std::string& name) {
        std::vector<DisplayObject*> found;
        for (const Ref<DisplayObject>& each : factory().layers().top->children()) {
            if (each->name() == name) found.push_back(each.get());
        }
        return found;
    }
    /// Where the lines of lightning go, sorted: "<>".
    std::string lines() {
        std::string ways;
        for (const DisplayObject* each : inTopLayer("game_m3anim_line_thunderbolt_")) {
            // Rounds to quarter turns from "up". Adding 4 keeps the index from being negative: -pi
            // / 2 gives (-1 + 4) % 4 = 3, which is "<". Sorted, the order is < > ^ v.
            ways += "^>v<"[(std::lround(each->rotation() / (std::numbers::pi / 2)) + 4) % 4];
        }
        std::ranges::sort(ways);
        return ways;
    }
    size_t bolts() { return inTopLayer("game_m3anim_lightningADD_").size(); }

    static std::string playedBy(const DisplayObject& figure) {
        // A figure is a container whose first child is the skeleton; anything else throws
        // std::bad_cast.
        return dynamic_cast<Skeleton&>(*dynamic_cast<const Container&>(figure).childAt(0))
            .animation();
    }
    DisplayObject& figureOn(int row, int column) {
        return *cellView(row, column).componentsViews().back()->displayObject();
    }
    DisplayObject& gauge() {
        return *dynamic_cast<Container&>(get<EnergyMediator>().energyDisplayObject()).childAt(0);
    }
    void charge(int units) { get<NtfGameEnergyReleased>().call(units); }

    std::string shakes_;
};

const std::string H = ".+thunderbolt_item6_h";
const std::string V = ".+thunderbolt_item5_v";
const std::string A_BLENDER = ".+blender";

TEST_F(PowerupsTest, FoodThatTurnsIntoAThunderboltCountsOnceForItsColour) {
    // The thunderbolt is of item6, so the blender goes for that colour, and the frog food at (1,
    // 5) is of it too.
    openWith({{{3, 3}, A_BLENDER}, {{3, 4}, H}, {{1, 5}, ".+frog_food_item6"}},
             {{GameTaskType::COLLECT_ITEMS, "item6", 99}});
    player.swap({3, 3}, {3, 4});
    expectRest();
    EXPECT_LT(goalShows("item6"), 99);
}

TEST_F(PowerupsTest, ABombTremblesWhileSelectedAndCountsForItsGoal) {
    openWith({{{3, 3}, ".+bomb2"}}, {{GameTaskType::COLLECT_COMPONENTS_BY_COUNT, "bomb2", 5}});
    // Held before the blast, which takes the figure out of its cell and into the top layer.
    const Ref<DisplayObject> bomb = &figureOn(3, 3);
    EXPECT_EQ(playedBy(*bomb), "idle2");
    player.tap({3, 3});
    EXPECT_EQ(heard(), "select:bomb2");
    EXPECT_EQ(playedBy(*bomb), "active2");
    // A tap on another cell ends the selection without a sound, and the figure goes back to its
    // idle film.
    player.tap({0, 0});
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(playedBy(*bomb), "idle2");

    player.tap({3, 3});
    // The second tap on a selected bomb sets it off.
    player.tap({3, 3});
    EXPECT_EQ(heard(), "select:bomb2 destroy:bomb2");
    EXPECT_EQ(playedBy(*bomb), "destroy2");
    EXPECT_EQ(bomb->parent(), factory().layers().top);
    EXPECT_EQ(shakes_, "2");
    EXPECT_EQ(goalShows("bomb2"), 4);
    expectRest();
}

TEST_F(PowerupsTest, MatchesMakePowerups) {
    openWith({{{3, 1}, "6"}, {{3, 2}, "6"}, {{3, 4}, "6"}, {{2, 3}, "6"}});
    // The 6 comes down into the gap of row 3 and makes four in a row, from (3, 1) to (3, 4).
    swapAndBlast({2, 3}, {3, 3});
    EXPECT_TRUE(heard().ends_with("create:thunderbolt"));
    EXPECT_NEAR(inTopLayer("game_m3anim_additional_bomb_wave").at(0)->width(), 3 * 148, 1);
    expectRest();

    // Three in row 3 and three in column 3 share the cell (3, 3), which makes a bomb. The 2
    // replaces the 6 that openWith would put at (6, 3), where it would lengthen the column to
    // four.
    openWith(
        {{{3, 1}, "6"}, {{3, 2}, "6"}, {{4, 3}, "6"}, {{5, 3}, "6"}, {{2, 3}, "6"}, {{6, 3}, "2"}});
    swapAndBlast({2, 3}, {3, 3});
    EXPECT_TRUE(heard().ends_with("create:bomb1"));
    const Ref<DisplayObject> bomb =
        dynamic_cast<GameObjectView&>(scenario.find("bomb")).displayObject();
    EXPECT_EQ(playedBy(*bomb), "create1");
    wait(0.8);
    EXPECT_EQ(playedBy(*bomb), "idle1");
    expectRest();
}

TEST_F(PowerupsTest, TheMovedOneOfTwoShowsTheirBlast) {
    // A bomb with a thunderbolt fires along three rows and three columns, 12 lines in the open.
    // Moved into the corner (0, 0), it has two rows to the right and two columns down. Below the
    // hole at (0, 3) the middle column has nothing to hit above, so one "^" is missing.
    const struct {
        Things things;
        CellPosition from, to;
        std::string sound, shake, lines;
    } cases[] = {
        {{{{3, 2}, H}, {{3, 3}, V}}, {3, 2}, {3, 3}, "thunderbolt_thunderbolt", "2", "<>^v"},
        {{{{3, 2}, H}, {{3, 3}, ".+bomb1"}},
         {3, 2},
         {3, 3},
         "bomb_thunderbolt",
         "3",
         "<<<>>>^^^vvv"},
        // In a corner, and beside a hole that has no cell behind it.
        {{{{0, 1}, ".+bomb1"}, {{0, 0}, V}}, {0, 1}, {0, 0}, "bomb_thunderbolt", "3", ">>vv"},
        {{{{2, 3}, H}, {{1, 3}, ".+bomb1"}, {{0, 3}, "#"}},
         {2, 3},
         {1, 3},
         "bomb_thunderbolt",
         "3",
         "<<<>>>^^vvv"},
        {{{{3, 2}, A_BLENDER}, {{3, 3}, A_BLENDER}}, {3, 2}, {3, 3}, "blender_blender", "3", ""},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.sound + each.lines);
        openWith(each.things);
        swapAndBlast(each.from, each.to);
        EXPECT_EQ(heard(), "destroy:" + each.sound);
        EXPECT_EQ(lines(), each.lines);
        tick(6);
        EXPECT_EQ(shakes_, each.shake);
        expectRest();
    }
}

TEST_F(PowerupsTest, AThunderboltFiresBeyondTheScreenAndAcrossTheOneThatHitsIt) {
    openWith({{{0, 1}, H}, {{0, 4}, H}});
    hit(DestroyerType::HAMMER, {{0, 1}});
    EXPECT_EQ(lines(), "<>");
    // The second shake tells that the line has reached the thunderbolt at (0, 4). That one is
    // horizontal too, but fires up and down because it was hit from the side.
    ticksUntil([&] { return shakes_ == "11"; });
    EXPECT_EQ(lines(), "<>^v");
    const DisplayObject& right = *inTopLayer("game_m3anim_line_thunderbolt_").front();
    // The line ends about one cell beyond the right edge of the stage, so its end isn't seen on
    // the board.
    EXPECT_NEAR(right.bounds(right.stage()).right(), right.stage()->stageWidth() + 148, 21);
    expectRest();
}

TEST_F(PowerupsTest, OnlyTheLastMovesOfAWonLevelThrowCoins) {
    for (const std::string& thing : {std::string(".+bomb3"), H, A_BLENDER}) {
        for (const bool pays : {true, false}) {
            SCOPED_TRACE(thing);
            openWith({{{1, 1}, thing}}, {}, 4);
            std::vector<Point> coins;
            const auto ear = make<Trigger>();
            // A new listener for each round; the coins are collected with the places from which
            // they fly.
            get<NtfGameCompleteCoinsRewardUpdateRequest>().add(
                ear.get(), [&](const auto& coin) { coins.push_back(coin.flyGlobalStartPosition); });
            const Point middle = player.placeOf({1, 1});
            hit(pays ? DestroyerType::FINAL_ANIMATION_WITH_COINS_REWARD
                     : DestroyerType::FINAL_ANIMATION,
                {{1, 1}});
            wait(0.2);
            ASSERT_EQ(coins.size(), pays ? 1u : 0u);
            // The coin has to start in the middle of the hit cell. Without pay the list is empty
            // and nothing is compared.
            for (const Point& coin : coins) EXPECT_LT((coin - middle).length(), 0.01);
        }
    }
}

TEST_F(PowerupsTest, ABlenderStrikesOneAfterAnotherAndOnlyThenDestroys) {
    // Twelve of the colour with those of the last row, one of them under ice.
    Things things = {{{3, 3}, A_BLENDER}, {{3, 4}, "6"}, {{0, 0}, "6+ice1"}};
    for (const auto& at : {std::pair(0, 2), {0, 4}, {0, 6}, {2, 0}, {2, 6}, {4, 0}, {4, 6}}) {
        things[at] = "6";
    }
    openWith(things, {{GameTaskType::COLLECT_COMPONENTS_BY_COUNT, "blender", 2}});
    const Ref<GameItemView> covered = cellView(0, 0).itemView();
    const Ref<GameItemView> open = cellView(0, 2).itemView();
    // The blender is swapped with a 6, which makes 6 the colour that it strikes.
    swapAndBlast({3, 3}, {3, 4});
    for (size_t count = 1; count <= 12; ++count) {
        // A new bolt comes about every 6 ticks and the earlier ones stay, so the count goes up by
        // one until it is 12.
        EXPECT_NEAR(ticksUntil([&] { return bolts() == count; }), 6, 1) << count;
    }
    EXPECT_EQ(heard().find("destroy"), std::string::npos);
    // Items that were struck carry their help image until the blast, the one under ice as well.
    EXPECT_TRUE(covered->helpImage()->parent() && open->helpImage()->parent());

    ticksUntil([&] { return heard().find("destroy:blender") != std::string::npos; });
    EXPECT_EQ(bolts(), 12u);
    EXPECT_FALSE(covered->helpImage()->parent());
    EXPECT_EQ(goalShows("blender"), 1);
    expectRest();
}

TEST_F(PowerupsTest, ABlenderTurnsAColourIntoThunderbolts) {
    openWith({{{3, 3}, A_BLENDER}, {{3, 4}, H}, {{0, 0}, "6+ice1"}});
    const Ref<GameItemView> item = cellView(6, 0).itemView();
    swapAndBlast({3, 3}, {3, 4});
    // Five things are of item6: the one under ice, three in the last row and the thunderbolt
    // itself.
    ticksUntil([&] { return bolts() == 5; });
    tick(2);
    int thunderbolts = 0;
    for (const Ref<DisplayObject>& each :
         player.board().view().topComponentsContainer().children()) {
        const auto& view = dynamic_cast<GameComponentView&>(*each);
        const bool seen = view.visible() && view.alpha() == 1;
        // Counts the thunderbolts that can really be seen: three from the last row and the one
        // that was swapped, 3 + 1 = 4.
        thunderbolts += seen && view.componentType() == GameComponentType::THUNDERBOLT;
    }
    EXPECT_EQ(thunderbolts, 4) << "none under the ice";
    EXPECT_EQ(item->alpha(), 0);
    // The new thunderbolts are in place, but none has fired yet.
    EXPECT_EQ(lines(), "");
    expectRest();
}

TEST_F(PowerupsTest, ABlenderThatIsHitFlashesAllItsBoltsAtOnce) {
    openWith({{{3, 3}, A_BLENDER}});
    hit(DestroyerType::BOMB, {{3, 3}});
    // Read before a tick has passed: the bolts are there at once and not one after another as with
    // a swap.
    const size_t all = bolts();
    EXPECT_GT(all, 3u);
    EXPECT_EQ(ticksUntil([&] {
                  // Both sounds have to fall into the same tick, since each call gives only what
                  // came after the last one.
                  return heard().find("destroy:blender destroy:item") != std::string::npos;
              }),
              6);
    EXPECT_EQ(bolts(), all);
    expectRest();
}

TEST_F(PowerupsTest, TheWaveOfTwoBlendersReachesTheFarthestCorner) {
    openWith({{{0, 0}, A_BLENDER}, {{0, 1}, A_BLENDER}}, {}, 9);
    // From (0, 0) the farthest cell, (8, 8), is 8 * 1.41 = 11.3 cells away, which a radius of 13
    // covers.
    EXPECT_EQ(DoubleBlenderWaveDestroyAnimation::waveRadius(cell(0, 0)), 13);
    swapAndBlast({0, 1}, {0, 0});
    const Ref<DisplayObject> wave = inTopLayer("game_m3anim_additional_bomb_wave").at(0);
    // Full width is twice the radius and the middle cell: 2 * 13 + 1 = 27 cells.
    EXPECT_NEAR(ticksUntil([&] { return wave->width() > 27 * 148 - 0.01; }), 61, 1);
    expectRest();
}

TEST_F(PowerupsTest, ABonusRocksWhileTheBoardIsFreeAndCanGoOffMeanwhile) {
    openWith({{{3, 3}, ".+bomb1"}});
    GameComponentView& view = *cellView(3, 3).componentsViews().back();
    const Ref<DisplayObject> bomb = view.displayObject();
    queue().add(factory().getComponentCreateAnimation(view, GameObjectCreatorType::GAME_BONUS));
    // This animation doesn't occupy the queue, so the player can go on while the bomb rocks.
    EXPECT_FALSE(queue().playing());
    EXPECT_EQ(heard(), "create:final_animation_powerup");
    wait(1.4);
    EXPECT_NEAR(bomb->scale(), 1.2, 1e-6);
    hit(DestroyerType::HAMMER, {{3, 3}});
    // The hit ends the rocking at once and takes the scale back from 1.2 to 1, so that the blast
    // starts from the normal size.
    EXPECT_EQ(bomb->scale(), 1);
    EXPECT_FALSE(factory().playsEffects());
    expectRest();
}

// ---- The gauge: five stages, and five units to a blender.

TEST_F(PowerupsTest, TheGaugeFillsInTurnAndCatchesUpAfterAFreeze) {
    openWith({});
    EXPECT_EQ(playedBy(gauge()), "stage0");

    // This command holds the queue until it is released, and the gauge waits behind it.
    const auto before = make<SuspendedCommand>();
    queue().add(before);
    charge(2);
    wait(0.1);
    EXPECT_EQ(playedBy(gauge()), "stage0");
    before->release();
    // The filling itself doesn't keep the queue busy. It goes unit by unit, with a film and a
    // sound for each.
    EXPECT_FALSE(queue().playing());
    for (const char* each : {"fill0", "fill1", "stage2"}) {
        ticksUntil([&] { return playedBy(gauge()) == each; });
    }
    EXPECT_EQ(heard(), "energy_add:blender energy_add:blender");

    const Ref<ISuspended> freeze = get<EnergyMediator>().suspendUpdate(nullptr);
    charge(1);
    wait(1);
    EXPECT_EQ(playedBy(gauge()), "stage2");
    freeze->release();
    // The unit that came during the freeze is shown as soon as it ends. With the next two the
    // gauge has 2 + 1 + 2 = 5 units, a full blender.
    EXPECT_EQ(playedBy(gauge()), "fill2");

    // What was still to come of the last change doesn't come back.
    charge(2);
    wait(2);
    EXPECT_EQ(playedBy(gauge()), "active");
    EXPECT_EQ(gauge().scale(), 1.45);
}

TEST_F(PowerupsTest, BlendersLeaveTheFullGaugeOneAfterAnother) {
    openWith({});
    // 16 units are three blenders and one unit left over.
    charge(16);
    wait(3);
    get<IEnergyAccumulator>().checkGameObjectsToCreate();
    const Container& sky = get<EnergyMediator>().energyFlyAnimationContainer();
    ASSERT_EQ(sky.numChildren(), 1);
    // The figure is held because it is followed to its cell, after it has left the container of
    // the flight.
    const Ref<DisplayObject> first = dynamic_cast<BlenderView&>(*sky.childAt(0)).displayObject();
    EXPECT_AT(first->localToGlobal({}) - gauge().localToGlobal({}), 0, 0);
    EXPECT_EQ(playedBy(*first), "active");

    // Drops what was heard of the first blender. The two others follow 12 ticks apart: after the
    // second, 16 - 10 = 6 units still fill the gauge, after the third there is 1.
    heard();
    for (const char* look : {"active", "stage1"}) {
        EXPECT_EQ(ticksUntil([&] { return heard().starts_with("fly:blender"); }), 12);
        EXPECT_EQ(playedBy(gauge()), look);
    }
    // The board isn't free while blenders are still on their way.
    EXPECT_FALSE(player.free());
    ticksUntil([&] { return playedBy(*first) == "landing"; });
    EXPECT_EQ(first->scale(), 1);
    ticksUntil([&] { return playedBy(*first) == "idle"; });
    expectRest();
}

}  // namespace
}  // namespace view::games
