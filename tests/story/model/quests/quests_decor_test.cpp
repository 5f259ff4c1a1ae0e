#include "story/model/questsDecor/quests_decor.h"

#include "home/model/decor/decor_list.h"
#include "home/model/location/current_location.h"
#include "player/model/profile/profile_test.h"
#include "story/model/quests/quest_scenes.h"
#include "utils/async/async_results.h"

namespace model::questsDecor {
namespace {

using decor::IDecor;

/// Notes what it is told to play. Its only way of changing is to "open".
class Display final : public decor::IDecorDisplay {
public:
    DisplayObject* decorDisplayObject() override { return place_.get(); }
    void playState(const std::string& name) override { played += name + ";"; }
    Ref<IAsyncResult> playStateOnce(const std::string& name) override {
        played += name + " once;";
        if (name == "open" || name == "tap") return SuccessedAsyncResult::TRUE;
        return make<FaultedAsyncResult>("state not found");
    }
    Ref<DisplayPoint> camera() override { return nullptr; }

    std::string played;

private:
    const Ref<Container> place_ = make<Container>();
};

class QuestsDecorTest : public profile::ProfileTest {
protected:
    /// Scenery of questsDecor.xml.
    Ref<QuestsDecor> scenery(const std::string& more) {
        list_ = read<QuestsDecorAssetsList>(
            "<data><QuestsDecor name='gate'><location>world_1_location_1</location>"
            "<Position><x>25%</x><y>400</y></Position>" +
            more + "</QuestsDecor></data>");
        return injector().create<QuestsDecor>(list_->list().front());
    }

    Ref<QuestsDecorAssetsList> list_;
};

TEST_F(QuestsDecorTest, SceneryBelongsToTheStory) {
    const auto gate = scenery("<zOrder>-1</zOrder><removeAnimation>detonate</removeAnimation>");
    EXPECT_EQ(gate->x(), 388);
    EXPECT_EQ(gate->y(), 400);
    gate->setX(7);
    EXPECT_EQ(gate->x(), 388);
    EXPECT_EQ(gate->ZOrder(), -1);
    EXPECT_FALSE(gate->movable());
    EXPECT_THROW(gate->remove(), Error);

    const auto display = make<Display>();
    const auto playing = gate->displayState(*display, {});
    playing->touch();
    playing->release();
    playing->touch();
    EXPECT_EQ(display->played, "idle;tap once;idle;");
}

TEST_F(QuestsDecorTest, ItPlaysWhatAVariableSays) {
    const auto gate = scenery(
        "<StateMapping><variable>commonCoinsBonus</variable><order>onQuestComplete</order>"
        "<state value='0'>shut</state><state value='5'>wide</state></StateMapping>");
    const auto display = make<Display>();
    const auto playing = gate->displayState(*display, {});
    EXPECT_EQ(display->played, "shut;");
    playing->touch();
    EXPECT_EQ(display->played, "shut;");
}

TEST_F(QuestsDecorTest, ItsWayIntoViewHasATransitionOfItsOwn) {
    struct Tasks final : IAsyncQueue {
        void register_(const Ref<IAsyncQueueTask>& task) override { told += task->toString(); }
        std::string told;
    };
    const auto gate = scenery(
        "<StateMapping><variable>commonCoinsBonus</variable><order>onQuestComplete</order>"
        "<state value='0'>shut</state><transition value='null to 0'>open</transition>"
        "</StateMapping>");
    const auto tasks = make<Tasks>();
    decor::DecorScene scene;
    scene.screenTasks = tasks;
    const auto display = make<Display>();
    const auto playing = gate->displayState(*display, scene);
    EXPECT_NE(tasks->told.find("DecorTransitionTask(open)"), std::string::npos) << tasks->told;
    EXPECT_EQ(display->played, "");
}

TEST_F(QuestsDecorTest, ItChangesOnlyBeforeThePlayersEyes) {
    const auto quest = injector().get<quests::QuestBunchAssetsList>()->getQuestFromName("event_32");
    injector().get<quests::QuestScenes>()->playEnd(*quest);
    tables().insert<dataStorage::UserCompletedQuestsRecord>(quest->questLocationPath());
    const auto bud = scenery(
        "<StateMapping><variable>bud</variable><order>beforeQuestComplete</order>"
        "<state value='shut'>shut</state><state value='open'>wide</state>"
        "<transition value='shut to open'>open</transition></StateMapping>");
    decor::DecorScene scene;
    scene.screenTasks = make<AsyncQueue>(0);
    const auto display = make<Display>();
    const auto playing = bud->displayState(*display, scene);
    EXPECT_EQ(display->played, "shut;");
}

}  // namespace
}  // namespace model::questsDecor
