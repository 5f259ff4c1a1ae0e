/*
 * Checks what the preloading of skeletons leaves in CharactersCache and how long it holds up the
 * start. The fixture runs the command once in its constructor, handing it request_, whose trigger
 * turns true when nothing is awaited any more. Tests then answer the file tasks and look into the
 * cache with kept(). They also check that disposed skeletons are reused without traces of their
 * former life.
 */
#include "screens/model/displayAnimation/preload_skeleton_data.h"

#include "screens/model/displayAnimation/figures.h"

namespace model::displayAnimation {
namespace {

class PreloadSkeletonDataTest : public FiguresTest {
protected:
    // The command runs at the end, when its mappings and request_ exist, so each test starts with
    // the preloading under way.
    PreloadSkeletonDataTest() {
        injector_->map<assets::AssetEnvironmentRoot>().toSingleton();
        injector_->map<config::ApplicationMode>().toValue(config::ApplicationMode::NORMAL);
        injector_->map<HiddenWork>().toSingleton();
        request_ = injector_->create<StaticDataRequest>();
        injector_->createWith<PreloadSkeletonData>(Given().put(request_))->execute();
    }
    // Gives null for a figure that isn't in the cache yet.
    Ref<CachedSkeleton> kept(const std::string& name) const {
        return injector_->get<CharactersCache>()->getCharacter(name);
    }

    Ref<StaticDataRequest> request_;
};

TEST_F(PreloadSkeletonDataTest, TheStartWaitsForFilesButNotForMissingOnes) {
    // The bomb is there before any file task has been answered, unlike the sun.
    EXPECT_TRUE(kept("match3_bomb"));
    EXPECT_FALSE(kept("ui_sun")) << "its atlas isn't known yet";
    EXPECT_FALSE(request_->triggerValue());
    // The size is read in each pass because load() can bring further tasks. One file ends without
    // data and another fails, yet the request has to complete.
    for (size_t i = 0; i < tasks_->made.size(); ++i) {
        if (tasks_->made[i]->url().url().ends_with("ui_sun.json"))
            tasks_->made[i]->endWithoutData();
        if (tasks_->made[i]->url().url().ends_with("match3_frog.json")) {
            tasks_->made[i]->fail("no connection");
        }
        load();
    }
    EXPECT_TRUE(request_->triggerValue());
    EXPECT_TRUE(kept("effect_reward_nuts"));

    // A piece of a board is there as soon as it is asked for.
    const auto bombs = factory_->getCharacterFactory("match3_bomb");
    EXPECT_TRUE(bombs->produce()->ready()->triggerValue());
}

TEST_F(PreloadSkeletonDataTest, FiguresComeBackAsNew) {
    load();
    const auto bomb = kept("match3_bomb")->create();
    bomb->setScale(3);
    bomb->setName("bomb");
    bomb->setSkin("hat");
    bomb->play("jump", true);
    int completed = 0;
    bomb->completed.add(nullptr, [&] { ++completed; });
    // Disposing hands the skeleton back for reuse. Doing it twice must not hand it back twice, or
    // two owners would get the same one.
    bomb->dispose();
    bomb->dispose();
    const auto next = kept("match3_bomb")->create();
    // The very same object comes back, with its scale and animation reset.
    EXPECT_EQ(next, bomb);
    EXPECT_EQ(next->scale(), 1);
    EXPECT_EQ(next->animation(), "");
    next->play("jump", true);
    next->advanceTime(1);
    // The jump has run its full second, but the listener added by the former owner was dropped on
    // disposal.
    EXPECT_EQ(completed, 0);
    // The bomb is in use as next, so the cache has to give out another skeleton.
    EXPECT_FALSE(kept("match3_bomb")->create() == bomb);
}

}  // namespace
}  // namespace model::displayAnimation
