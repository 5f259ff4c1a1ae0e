/*
 * Checks which image atlases are asked for at once, which wait for their moment, and when the
 * display is told that it can go on. The load helper runs the command and answers its request for
 * the list of groups with XML written in the test. From then on the provider of a group decides
 * when its .atf and .atlas files are wanted. No file is read: tasks_ keeps the requests, and the
 * test lets each one succeed or fail.
 */
#include "screens/model/assets/packed/load_mobile_image_atlases.h"

#include "screens/view/application/notify.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "services/model/assets/fixture.h"
#include "services/model/assets/invalidate_resources.h"
#include "services/model/platform/device_class.h"

namespace model {
namespace {

// Has a name and nothing to draw, which is enough to announce that a screen has come.
class Screen final : public view::IScreenView {
public:
    explicit Screen(std::string name) : name_(std::move(name)) {}
    std::string screenName() const override { return name_; }
    DisplayObject* screenRoot() override { return nullptr; }
    Container* windowsContainer() override { return nullptr; }

private:
    std::string name_;
};

class Chapters final : public IQuestChapters {
public:
    Ref<ITrigger> current(const std::string& chapter) override {
        // The list in the test names chapter 2, so a lookup of another one is an error.
        EXPECT_EQ(chapter, "2");
        return second;
    }
    // Starts as true, so the chapter is running until a test says otherwise.
    Ref<Trigger> second = make<Trigger>(true);
};

class LoadAtlasesTest : public AssetsTest {
protected:
    LoadAtlasesTest() {
        injector_->map<assets::AssetEnvironmentRoot>().toSingleton();
        injector_->map<PackedImagesCache>().toSingleton();
        injector_->map<platform::IDeviceClass>().toValue(
            make<platform::DeviceClass>(platform::DeviceClass::Features{true, false, false}));
        injector_->map<IQuestChapters>().toValue(chapters_);
        injector_->map<view::NtfActiveScreenAdded>().toSingleton();
        injector_->map<view::NtfActiveScreenRemoved>().toSingleton();
        injector_->map<view::IApplicationView>().toValue(make<view::ApplicationView>(
            false, make<display::IScreenSuspender>(), make<IInvalidateResources>()));
        injector_->map<view::IActiveScreenTriggerFabric>().toSingleton();
    }

    // Takes only the inside of the groups element. The request has to be still open before the
    // list is answered, which is checked on the way.
    void load(const std::string& groups) {
        injector_->createWith<LoadMobileImageAtlases>(Given().put(request_))->execute();
        EXPECT_FALSE(request_->triggerValue());
        tasks_->task("asseets/images_rgba/1x/images.xml")
            .succeed("<groups>" + groups + "</groups>");
    }
    std::vector<std::string> atlases() const {
        std::vector<std::string> names;
        for (const std::string& path : tasks_->loading()) {
            // The folder in front is 23 characters long and ".atf" another 4, so "always.atf" with
            // its folder has 33 and leaves 33 - 27 = 6 for the name.
            if (path.ends_with(".atf")) names.push_back(path.substr(23, path.size() - 27));
        }
        return names;
    }

    const Ref<Chapters> chapters_ = make<Chapters>();
    const Ref<display::IDisplayDataRequest> request_ = make<display::IDisplayDataRequest>();
};

using Names = std::vector<std::string>;

TEST_F(LoadAtlasesTest, TheDisplayWaitsOnlyForAtlasesThatStay) {
    load(
        "<Group name='always'/><Group name='often' provider='secondary'><image>a</image></Group>"
        "<Group name='seldom' provider='lazy'><lazy/><image>b</image></Group>");
    // Of the three groups only the one without a provider is asked for at once.
    EXPECT_EQ(atlases(), Names({"always"}));
    EXPECT_FALSE(request_->triggerValue());
    // A file that fails counts as done, so a broken atlas cannot keep the display waiting. Both
    // files of the atlas have to end first.
    tasks_->task("asseets/images_rgba/1x/always.atf").fail("");
    tasks_->task("asseets/images_rgba/1x/always.atlas").fail("");
    EXPECT_TRUE(request_->triggerValue());
    // The picture b of the lazy group is known to the cache under "b.png", though no atlas has
    // been loaded with success.
    EXPECT_TRUE(injector_->get<PackedImagesCache>()->hasImage("b.png"));
}

TEST_F(LoadAtlasesTest, NothingToLoadIsReadyAtOnce) {
    load("");
    EXPECT_TRUE(request_->triggerValue());
}

TEST_F(LoadAtlasesTest, AChapterOfTheStoryBringsItsPicturesHome) {
    load(
        "<Group name='chapter' "
        "provider='questChapter'><image>c</image><questChapter><chapter>2</chapter>"
        "</questChapter></Group>");
    const auto show = [this](const std::string& screen) {
        injector_->get<view::NtfActiveScreenAdded>()->call(*make<Screen>(screen));
    };
    // The chapter is running, but its pictures are wanted at home and not on this screen.
    show("travel");
    EXPECT_EQ(atlases(), Names());
    show("home");
    EXPECT_EQ(atlases(), Names({"chapter"}));
    // Leaving home neither stops the loading that has begun nor starts it a second time.
    show("travel");
    EXPECT_EQ(atlases(), Names({"chapter"}));
    // Ends both files, so that nothing of the first loading is under way when the quest changes.
    for (const auto end : {".atf", ".atlas"}) {
        tasks_->task(std::string("asseets/images_rgba/1x/chapter") + end).fail("");
    }
    // The order matters: the quest ends first, and the next visit home finds no use for the group
    // and drops it. When the quest returns, the group is asked for again with home already on
    // show, without a new screen.
    chapters_->second->setTriggerValue(false);
    show("home");
    chapters_->second->setTriggerValue(true);
    EXPECT_EQ(tasks_->made.size(), 4u)
        << "it went with the last quest, and came again with the next";
}

}  // namespace
}  // namespace model
