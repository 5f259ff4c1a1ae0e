/*
 * Runs the same two tests once for each kind of fault. The fixture opens a sound board first, then
 * puts the fault in place, and each test opens mixed boards on which hits must complete and input
 * must return. Faults that throw do so only between the end of opening a board and the opening of
 * the next, and a handler checks that no other error gets out. What was replaced is put back
 * afterwards.
 */
#include "board/animations/motion_test.h"
#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/random_levels.h"
#include "platform/core/missing.h"
#include "screens/model/displayAnimation/characters_cache.h"

// One completion that never comes leaves the board locked for good. Here films, skeletons, sounds
// and goals are broken on purpose, and the game goes on.

namespace view::games {
namespace {

using model::displayAnimation::CachedSkeleton;
using model::displayAnimation::CharactersCache;

// Nothing is the control run. NoGoals changes nothing in SetUp() either, but makes openMixed()
// leave the level's own tasks as they are.
enum class Fault {
    Nothing,
    FilmsWithoutFrames,
    FilmsOfOneFrame,
    FilmsThatThrow,
    MissingSkeletons,
    SkeletonsWithoutTheirAnimations,
    NoGoals,
    GoalsThatThrow,
    SoundsThatThrow,
};

class BrokenContentTest : public MotionTest, public testing::WithParamInterface<Fault> {
protected:
    void SetUp() override {
        // What it loads at its start is as it should be.
        if (!player.injector().has<GameFieldMediator>()) open(boardWith("3"));
        // Has to come before the switch, because replaceSkeletons() asks the cache for a character
        // that does not exist.
        MissingContent::setStrict(false);
        handler_ = uncaught::setHandler([](std::exception_ptr error) {
            EXPECT_EQ(messageOf(error), "broken") << "and nothing else";
        });
        switch (GetParam()) {
            case Fault::FilmsWithoutFrames:
                return editFilms([](auto&, auto& frames) { frames.clear(); });
            case Fault::FilmsOfOneFrame:
                // A film with frames keeps its first; one without any gets a blank texture of 4 by
                // 4.
                return editFilms(
                    [](auto&, auto& frames) { frames.resize(1, Texture::empty(4, 4)); });
            case Fault::FilmsThatThrow:
                return editFilms([this](auto&, auto&) { fail(); });
            case Fault::MissingSkeletons:
                return replaceSkeletons("nobody");
            case Fault::SkeletonsWithoutTheirAnimations:
                return replaceSkeletons("character_lim_tiny_junior");
            case Fault::GoalsThatThrow:
                // The listener throws whenever the game asks for a goal's view to be updated, in
                // the middle of whatever called it.
                get<NtfRequestUpdateTaskView>().add(owner_.get(), [this](auto&) { fail(); });
                return;
            case Fault::SoundsThatThrow:
                get<NtfGameEvent>().add(owner_.get(), [this](auto, auto) { fail(); });
                return;
            default:
                return;
        }
    }

    void TearDown() override {
        // Writes the real skeletons back through the saved addresses, so the cache must not have
        // moved its entries since SetUp().
        for (const auto& [kept, real] : skeletons_) *kept = real;
        uncaught::setHandler(handler_);
        MissingContent::setStrict(true);
    }

    /// A board with objects of all kinds, and many goals.
    void openMixed(Random& random) {
        // Keeps fail() quiet while the level is being opened; the fault begins once the board
        // stands.
        playing_ = false;
        const Ref<LevelAsset> level = test::mixedLevel(random);
        if (GetParam() != Fault::NoGoals) {
            using enum GameTaskType;
            // The counts are far beyond what twelve moves can collect, so these goals stay open
            // and keep receiving updates.
            level->tasks = {{COLLECT_ITEMS, "item1", 999},
                            {COLLECT_ITEMS, "item2", 999},
                            {MOVE_DOWN_COMPONENTS, "snail", 99},
                            {MOVE_DOWN_COMPONENTS, "caterpillar", 99},
                            {COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS, "chameleon", 99}};
            for (const char* id : {"thorn", "stone", "ice", "totem", "radish", "duck"}) {
                level->tasks.push_back({CLEAR_CELLS, id});
            }
        }
        player.seed(1);
        player.open(level);
        playing_ = true;
    }

private:
    // Throws only during play. Its text has to match the one that the handler in SetUp() expects.
    void fail() const {
        if (playing_) throw Error("broken");
    }

    void replaceSkeletons(const std::string& by) {
        for (const char* name : {"bomb", "blender", "spider", "frog", "duck"}) {
            CharactersCache& cache = get<CharactersCache>();
            // The cache returns a const reference to its own entry. Casting that away and writing
            // to it changes what later lookups of this name receive.
            auto& kept =
                const_cast<Ref<CachedSkeleton>&>(cache.cache("match3_" + std::string(name)));
            // Keeps the former skeleton under the address of its entry, which is all that
            // TearDown() needs.
            skeletons_[&kept] = std::exchange(kept, cache.cache(by));
        }
    }

    // Serves as the owner under which the throwing listeners are registered.
    const Ref<Object> owner_ = make<Trigger>();
    bool playing_ = false;
    uncaught::Handler handler_;
    std::map<Ref<CachedSkeleton>*, Ref<CachedSkeleton>> skeletons_;
};

TEST_P(BrokenContentTest, EveryHitCompletesExactlyOnce) {
    std::set<GameComponentType> kinds;
    for (uint64_t seed = 1; seed <= 4; ++seed) {
        openMixed(*make<Random>(seed));
        // The callbacks below keep references to the counts. A deque leaves its elements in place
        // when it grows at the end, where a vector would move them.
        std::deque<std::pair<std::string, int>> completions;
        for (const Ref<GameCellView>& cell : player.board().view().cellsViews()) {
            for (const Ref<GameComponentView>& view : cell->componentsViews()) {
                GameComponent& component = view->component();
                // The last hit, or one before it. A barberry bush only ripens, and has no last one.
                const int level = component.level();
                const bool ripens = component.type() == GameComponentType::BARBARIS;
                // With an even seed, level 3 goes to 2; with an odd one it goes straight to 0.
                // Level 1 always goes to 0.
                const int after = ripens ? component.specification().getLevelAfterDestroy(
                                               level, DestroyerType::HAMMER)
                                  : level > 1 && seed % 2 == 0 ? level - 1
                                                               : 0;
                const Ref<IAnimation> animation = factory().getComponentDestroyAnimation(
                    {cell->cell(), DestroyerType::HAMMER},
                    DestroyTarget::ofComponent(component, level, after), *cell);
                // Some components have no animation for this hit, and then there is no completion
                // to wait for.
                if (!animation) continue;
                kinds.insert(component.type());
                int& count = completions.emplace_back(component.id(), 0).second;
                animation->start([&count](ICommand&) { ++count; });
            }
        }
        wait(5);
        // A count of 0 is a completion that never came, and 2 is one that came twice.
        for (const auto& [id, count] : completions) EXPECT_EQ(count, 1) << id;
        EXPECT_FALSE(queue().animationReleaseSuspended());
    }
    // Guards the test itself: if the random boards held few kinds, the checks above would say
    // little.
    EXPECT_GE(kinds.size(), 22u);
}

TEST_P(BrokenContentTest, InputComesBackAfterEveryMove) {
    // The fault's number is part of the seed, so each fault plays its own boards, and the same
    // ones on every run.
    const auto random = make<Random>(static_cast<uint64_t>(GetParam()) + 3);
    int moves = 0;
    // A board may run out of moves.
    for (int boards = 0; moves < 12 && boards < 12; ++boards) {
        openMixed(*random);
        for (; moves < 12 && player.free(); ++moves) {
            ASSERT_TRUE(player.playAnyMove(*random));
            // Input must be locked right after a move; otherwise waiting for its return would
            // prove nothing.
            ASSERT_FALSE(player.free()) << test::draw(player.level().field());
            player.waitForBoard();
        }
    }
    EXPECT_EQ(moves, 12);
}

// The faults are listed by hand, so a new value of the enum is not run until it is added here.
INSTANTIATE_TEST_SUITE_P(, BrokenContentTest,
                         testing::Values(Fault::Nothing, Fault::FilmsWithoutFrames,
                                         Fault::FilmsOfOneFrame, Fault::FilmsThatThrow,
                                         Fault::MissingSkeletons,
                                         Fault::SkeletonsWithoutTheirAnimations, Fault::NoGoals,
                                         Fault::GoalsThatThrow, Fault::SoundsThatThrow));

}  // namespace
}  // namespace view::games
