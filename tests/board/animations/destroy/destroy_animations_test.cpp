/*
 * Destroys things on small boards and checks the films, sounds and goal counters that follow, and
 * how long each holds up the game. Some tests put a hand-made plan straight into the animation
 * queue, others hit cells and let the game make the plan. Two moments are kept apart throughout:
 * when the queue goes on to its next entry, and when the last film or flying object is gone and
 * views may be released. Goal counters are mostly read at rest, since they change only when what
 * was collected has arrived.
 */
#include <pugixml.hpp>

#include "board/animations/destroy/destroy_plan_animation.h"
#include "board/animations/motion_test.h"

namespace view::games {
namespace {

using enum DestroyerType;
using enum GameTaskType;

class DestroyAnimationsTest : public MotionTest {
protected:
    /// Waves in which a hammer hits one cell each; (-1, -1) is a wave that hits nothing.
    Ref<DestroyPlan> planOf(const Cells& cells, DestroyerType type = HAMMER) {
        const auto plan = make<DestroyPlan>(type);
        for (const auto& [row, column] : cells) {
            // The wave is added before the row is looked at, so (-1, -1) still leaves an empty
            // wave in the plan.
            DestroyWave& wave = plan->addWave();
            if (row < 0) continue;
            // The target is the item that the cell holds at this moment, so the board has to be
            // open before a plan is made.
            wave.nodes.emplace_back(cell(row, column), HAMMER)
                .destroyTargets.push_back(DestroyTarget::ofItem(cell(row, column).itemType()));
        }
        return plan;
    }
    int ticksUntilHeard() {
        // Asking heard() also empties it, so each wait uses up the sound that ends it and the next
        // one waits for a new sound.
        return ticksUntil([&] { return !heard().empty(); });
    }
};

TEST_F(DestroyAnimationsTest, WavesKeepTheirBeat) {
    open(boardWith("3"));
    const CellPosition none{-1, -1};
    // Empty waves in front cost no time, so the first hit sounds at once. One in between keeps its
    // beat: 0.07 s is 4.2 ticks and is heard on the 5th, twice that is 8.4 and is heard on the
    // 9th.
    queue().add(factory().getDestroyAppliedAnimation(
        *planOf({none, none, {0, 0}, {0, 1}, none, {0, 2}, none})));
    EXPECT_EQ(heard(), "destroy:item1");
    EXPECT_EQ(ticksUntilHeard(), 5);  // 0.07 s
    EXPECT_EQ(ticksUntilHeard(), 9);  // 0.14 s
    player.waitForBoard();

    queue().add(factory().getDestroyAppliedAnimation(*planOf({none})));
    EXPECT_TRUE(player.free());
}

TEST_F(DestroyAnimationsTest, TheFrogBitesWhenItsFoodHasArrived) {
    open(boardWith("3"));
    // The suspension must be held before the animation is queued. The bite waits for its release
    // and then sounds without a further tick.
    const Ref<ISuspended> food =
        factory()
            .getAnimationsSuspendedTrigger(FrogDestroyPlanAnimation::DESTROY_SUSPENDED_TRIGGER_KEY)
            ->suspend(nullptr);
    queue().add(factory().getDestroyAppliedAnimation(*planOf({{0, 0}}, FROG)));
    wait(1);
    EXPECT_EQ(heard(), "");
    food->release();
    EXPECT_EQ(heard(), "destroy:item1");
    player.waitForBoard();
}

TEST_F(DestroyAnimationsTest, TheQueueGoesOnEarlyAndTheReleaseWaitsForTheLastFrame) {
    editFilms([](const std::string& prefix, std::vector<Ref<Texture>>& frames) {
        // Fixed lengths make the frames countable: the queue goes on after 40% of a film, which is
        // frame 4 of 10 and frame 8 of 20.
        frames.resize(prefix == "game_m3anim_moss_" ? 20 : 10, Texture::empty(4, 4));
    });
    const struct {
        const char* thing;
        const char* film;
        int reportsAt;
        int lastFrame;
    } cases[] = {{"3", "item3", 4, 9}, {".+moss", "game_m3anim_moss_", 8, 19}};
    for (const auto& each : cases) {
        open(boardWith(each.thing));
        // The fall that follows is the next entry.
        int reportedAt = -1;
        const BaseFrameClip* clip = nullptr;
        Slot listening = get<NtfDestroyPlanApplied>().add(nullptr, [&](DestroyPlan*) {
            // The test looks at the old value of clip, so only the first plan that is applied puts
            // the probe into the queue.
            if (std::exchange(clip, film(each.film))) return;
            // Runs when the queue has got past the destruction, so the frame it notes tells how
            // early the next entry begins.
            queue().add([&] { reportedAt = clip->currentFrame(); });
        });
        hit(HAMMER, {{1, 1}});
        listening.remove();
        ASSERT_TRUE(clip);
        // The pivot of the film lies on the middle of cell (1, 1), which is 148 + 74 = 222 both
        // ways.
        EXPECT_AT(placeOf(*clip) + (Point{clip->pivotX(), clip->pivotY()}), 222, 222);

        ticksUntil([&] { return clip->currentFrame() == each.lastFrame - 1; });
        EXPECT_EQ(reportedAt, each.reportsAt);
        // One frame before the end the next entry has long begun, yet releases are still held
        // back; that lasts until the film is gone.
        EXPECT_TRUE(queue().animationReleaseSuspended());
        ticksUntil([&] { return !film(each.film); });
        EXPECT_FALSE(queue().animationReleaseSuspended());
        expectRest();
    }
}

TEST_F(DestroyAnimationsTest, WhatAGoalWantsFliesThereInsteadOfBursting) {
    open(boardWith(".+thorn"),
         {{COLLECT_ITEMS, "item5", 1}, {COLLECT_ITEMS, "item1", 99}, {CLEAR_CELLS, "thorn"}});
    hit(HAMMER, {{0, 4}});
    EXPECT_FALSE(film("item5"));
    // What the goal wants leaves as a single object on the top layer, and the counter keeps its 1
    // until that has arrived.
    EXPECT_EQ(factory().layers().screenTop->numChildren(), 1);
    EXPECT_EQ(goalShows("item5"), 1);
    expectRest();
    EXPECT_EQ(goalShows("item5"), 0);

    // The goal for item5 is met by now, so this one bursts.
    hit(HAMMER, {{1, 3}});
    EXPECT_TRUE(film("item5"));
    expectRest();

    hit(HAMMER, {{1, 1}});
    EXPECT_FALSE(film("game_m3anim_thorn_"));
    EXPECT_EQ(goalShows("thorn"), 1);
    expectRest();
    EXPECT_EQ(goalShows("thorn"), 0);
}

TEST_F(DestroyAnimationsTest, EachBarrierAnswersAHitInItsOwnWay) {
    // Rows without a goal of their own count item1, which the hit has to leave as it was. In a
    // goal -1 takes the amount from the board, and true counts layers instead of objects: a hit on
    // ice2 brings its goal 1 nearer, while stone2 counts as a whole, so nothing changes until
    // stone1 is hit.
    const struct {
        const char* thing;
        DestroyerType by;
        const char* film;
        const char* sounds;
        /// Its goal, and how much nearer that comes.
        GameTaskAsset goal = {COLLECT_ITEMS, "item1", 99};
        int steps = 0;
    } cases[] = {
        {"3+ice2", HAMMER, "ice2_", "destroy:ice", {CLEAR_CELLS, "ice", -1, true}, 1},
        {"3+chain1", HAMMER, "chain1_", "destroy:chain", {CLEAR_CELLS, "chain"}, 1},
        {".+thorn", HAMMER, "thorn_", "destroy:thorn"},
        {".+boards3", HAMMER, "boards2_", "destroy:boards", {CLEAR_CELLS, "boards", -1, true}, 1},
        {".+boards1", HAMMER, "additional_boards1_", "destroy:boards"},
        {".+stone2", HAMMER, "stone2_", "destroy:stone destroy:stone", {CLEAR_CELLS, "stone"}, 0},
        {".+stone1", HAMMER, "stone1_", "destroy:stone destroy:stone", {CLEAR_CELLS, "stone"}, 1},
        {".+ground1_seed",
         HAMMER,
         "ground1_",
         "destroy:ground destroy:ground",
         {COLLECT_ALL_SEEDS, "seed"},
         1},
        {"3+ivy1", HAMMER, "ivy1_", "destroy:item3 destroy:ivy", {CLEAR_CELLS, "ivy"}, 1},
        {"3+typed_cell_silver",
         HAMMER,
         nullptr,
         "destroy:item3",
         {CLEAR_CELLS, "typed_cell", -1, true},
         1},
        {".+bottle1_ice2", HAMMER, "ice2_", "destroy:bottle1_ice2"},
        // This one has no sound of its own.
        {".+bottle1_ice1", BOMB, "ice2_",
         "activate:bottle1_ice2 destroy_with_effect:bottle1_ice2"},
        {".+ladybug",
         HAMMER,
         "ladybug_activate_",
         "activate:ladybug activate:ladybug",
         {COLLECT_ALL_LADYBUGS, "ladybug"},
         1},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.thing);
        open(boardWith(each.thing), {each.goal, {COLLECT_ITEMS, "item6", 99}});
        const double before = goalShows(each.goal.id);
        hit(each.by, {{1, 1}});
        // Film and sounds are looked at right after the hit, the counter only at rest. A null film
        // means that the row makes no claim about one.
        EXPECT_TRUE(!each.film || film("game_m3anim_" + std::string(each.film)));
        EXPECT_EQ(heard(), each.sounds);
        expectRest();
        EXPECT_EQ(before - goalShows(each.goal.id), each.steps);
    }
}

TEST_F(DestroyAnimationsTest, AGoalCountsLayersOrObjectsAsItsLevelSays) {
    const std::pair<std::string, const char*> cases[] = {
        {boardWith("3+ice2"), "ice"},
        {boardWith("3+chain2"), "chain"},
        {boardWith(".+boards2"), "boards"},
        {boardWith(".+stone2"), "stone"},
        {boardWith("3+ivy2"), "ivy"},
        {boardWith("3+typed_cell_silver"), "typed_cell"},
        {".+radish:2 .+radish:2 # # # #\n .+radish:2 .+radish:2 1 2 1 1", "radish"},
    };
    for (const auto& [board, id] : cases) {
        for (const bool byLevel : {false, true}) {
            SCOPED_TRACE(format("%s, by level: %s", id, byLevel));
            open(board, {{CLEAR_CELLS, id, -1, byLevel}, {COLLECT_ITEMS, "item6", 99}});
            // Counted by layers a thing of two goes 2, 1, 0, and counted as an object 1, 1, 0.
            // Both ways it shows 1 after the first hit and 0 after the second.
            for (const int left : {1, 0}) {
                hit(HAMMER, {{1, 1}});
                expectRest();
                EXPECT_EQ(goalShows(id), left);
            }
        }
    }
}

TEST_F(DestroyAnimationsTest, UnusualGoalsCountAsTheModelDoes) {
    struct Case {
        std::string board;
        GameTaskAsset goal;
        /// At first, and after each hit.
        std::vector<int> shown;
    };
    const std::string chest = ".+chest:2 .+chest:2 .+chest:2 # # # #\n";
    const std::string totem = "1+totem2_h 2+totem2_h 3+totem2_h 4+totem2_h\n";
    // The first hit only turns stone2 into the stone1 that is wanted, so that goal stays at 1 for
    // one hit more. A chest covers nine cells but counts its two layers once, and the totem loses
    // both of its layers to a single hit.
    const Case cases[] = {
        {boardWith(".+ground2"), {CLEAR_CELLS, "ground", -1, true}, {2, 1, 0}},
        {boardWith(".+stone2"), {COLLECT_COMPONENTS_BY_COUNT, "stone1", 1}, {1, 1, 0}},
        {boardWith(".+thorn"), {CLEAR_CELLS, "thorn"}, {1, 0}},
        {chest + chest + ".+chest:2 .+chest:2 .+chest:2 1 2 1 1",
         {CLEAR_CELLS, "chest", -1, true},
         {2, 1, 0}},
        {totem + "3+totem2_h 4+totem2_h+ice1 1+totem2_h 2+totem2_h\n6 6 5 6",
         {CLEAR_CELLS, "totem", -1, true},
         {2, 0}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.goal.id);
        open(each.board, {each.goal, {COLLECT_ITEMS, "item6", 99}});
        EXPECT_EQ(goalShows(each.goal.id), each.shown.front());
        // The first number was checked before any hit, so each one that is left belongs to exactly
        // one hit.
        for (const int left : std::span(each.shown).subspan(1)) {
            hit(HAMMER, {{1, 1}});
            expectRest();
            EXPECT_EQ(goalShows(each.goal.id), left);
        }
    }
}

TEST_F(DestroyAnimationsTest, AGoalThatBeginsWithNothingIsOpenAndGrows) {
    open(".+bottle1_ice2 # # # 4 # 1 2 1 1",
         {{CLEAR_CELLS, "ice", -1, true}, {COLLECT_ITEMS, "item6", 99}});
    bool ticked = false;
    get<NtfTaskCompletedViewUpdated>().add(&player.level(), [&](ITaskView&) { ticked = true; });
    // The bomb opens the bottle, which puts ice on a board that had none, and the goal grows from
    // nothing to 2.
    hit(BOMB, {{0, 0}});
    expectRest();
    EXPECT_EQ(goalShows("ice"), 2);
    const auto cells = player.level().field().gameCells();
    // The test does not know where the ice has landed, so it looks for it. Both layers lie on the
    // cell it finds, and that cell is hit twice.
    const auto iced = std::ranges::find_if(
        cells, [](const GameCell& each) { return each.contains(GameComponentType::ICE); });
    ASSERT_NE(iced, cells.end());
    for (int layer = 0; layer < 2; ++layer) {
        // Asked before each hit, this notices a goal that was ticked off while it stood at
        // nothing, or after the first layer alone.
        EXPECT_FALSE(ticked);
        hit(HAMMER, {iced->position()});
        expectRest();
    }
    EXPECT_TRUE(ticked);
}

TEST_F(DestroyAnimationsTest, WhateverCanLeaveTheBoardHasAnIconAsAGoal) {
    open(boardWith("3"));
    for (const auto& kind : Names<GameComponentType>::all) {
        if (!specificationOf(kind.value).removable) continue;
        // Both the name of the kind and the last of its inner ids have to lead to a texture that
        // exists.
        for (const std::string& id :
             {std::string(nameOf(kind.value)), allInnerTypeIDs(kind.value).back()}) {
            const auto icon = factory().resourceManager().getTaskImage(id);
            EXPECT_TRUE(factory().resourceManager().textureExists(icon->name())) << id;
            icon->release();
        }
    }
}

TEST_F(DestroyAnimationsTest, NoSoundWaitsForAHitThatIsSilent) {
    pugi::xml_document sounds;
    ASSERT_TRUE(sounds.load_file("asseets/data/sounds.xml"));
    std::string awaited;
    for (const auto& each : sounds.select_nodes("//Sound[trigger='destroy']/filter")) {
        // Bars on both sides keep a name from being found inside a longer one: |item1| is not part
        // of |item10|.
        awaited += format("|%s|", each.node().child_value());
    }
    for (const char* thing : {"caterpillar", "frog_food_item1", "rainbow_flower", "chameleon"}) {
        open(boardWith(format(".+%s", thing)));
        GameComponent& object = *cell(1, 1).getTopComponent();
        // Made for the object directly, without a plan or the queue, so nothing plays until
        // start() is called.
        const Ref<IAnimation> lastHit = factory().getComponentDestroyAnimation(
            {cell(1, 1), HAMMER}, DestroyTarget::ofComponent(object, object.level(), 0),
            cellView(1, 1));
        lastHit->start();
        wait(3);
        // The comparison works both ways: a sound that is listed has to be heard, and a name that
        // is not listed has to stay silent.
        const std::string kind(object.name());
        EXPECT_EQ(awaited.find("|" + kind + "|") != std::string::npos,
                  heard().find("destroy:" + kind) != std::string::npos)
            << kind;
    }
}

TEST_F(DestroyAnimationsTest, LadybugsTakeOffTogetherWhenTheLastIsAwake) {
    open("^1 ^2 ^3 ^4 ^5\n 2 .+ladybug 4 .+ladybug 6\n 3 4 5 2 1\n 6 6 1 6 2");
    hit(HAMMER, {{1, 1}});
    EXPECT_TRUE(player.free()) << "nobody waits for one that only wakes up";
    tick(20);
    hit(HAMMER, {{1, 3}});
    const Container& sky = *factory().layers().screenTop;
    // The first ladybug waits for the second: none is in the air before, then both are at once, 45
    // ticks or 0.75 s after the second hit.
    EXPECT_EQ(ticksUntil([&] { return sky.numChildren() > 0; }), 45);
    EXPECT_EQ(sky.numChildren(), 2);

    ticksUntil([&] { return !queue().playing(); });
    // The queue has finished while both are still flying, so it is the held release that keeps the
    // views they need.
    EXPECT_TRUE(queue().animationReleaseSuspended());
    EXPECT_EQ(sky.numChildren(), 2);
    expectRest();
}

}  // namespace
}  // namespace view::games
