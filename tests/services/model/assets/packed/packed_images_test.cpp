/*
 * Checks how long an atlas stays loaded under different owners: while images are in use, while a
 * trigger wants it, for a delay after the last use, or permanently. The tests ask for images by
 * name, answer the atlas's two files with arrive(), and read the fake tasks to see what was
 * requested. In these tests made counts every task so far, while loading() lists those still
 * waiting for an answer.
 */
#include "services/model/assets/packed/packed_images.h"

#include "platform/display/compressed_picture.h"
#include "services/model/assets/fixture.h"

namespace model {
namespace {

using Paths = std::vector<std::string>;

class PackedImagesTest : public AssetsTest {
protected:
    Ref<OptionalImagesResource> optional(const Ref<ITrigger>& wanted) {
        return make<OptionalImagesResource>(assets_, "home", Paths{"sofa", "lamp"}, wanted);
    }
    // Answers everything that is waiting, choosing the content by the ending of the path. The
    // regions name only a 4 by 4 "sofa" in the 8 by 4 picture, so "lamp" is listed by the atlas
    // but never found.
    void arrive() {
        for (const std::string& path : tasks_->loading()) {
            const bool isPicture = path.ends_with(".atf");
            tasks_->task(path).succeed(isPicture ? std::string(textOf(redPicture(8, 4)))
                                                 : "<TextureAtlas><SubTexture name='sofa' x='0' "
                                                   "y='0' width='4' height='4'/></TextureAtlas>");
        }
    }

    const std::string picture_ = "asseets/images_rgba/1x/home.atf";
    const std::string regions_ = "asseets/images_rgba/1x/home.atlas";
};

TEST_F(PackedImagesTest, AnAtlasIsThereWhileItsPicturesAreShown) {
    // With a trigger that is always off, only a requested image can make the atlas load.
    const auto atlas = optional(StaticTrigger::FALSE);
    EXPECT_EQ(tasks_->made.size(), 0u);
    const auto sofa = atlas->getImage("sofa");
    const auto lamp = atlas->getImage("lamp");
    bool completed = false;
    sofa->addCompleteHandler(nullptr, [&] { completed = true; });
    EXPECT_EQ(tasks_->loading(), Paths({picture_, regions_}));
    EXPECT_FALSE(assets_->isWorking()->triggerValue());
    arrive();
    EXPECT_TRUE(completed);
    EXPECT_EQ(sofa->texture()->width(), 4);
    EXPECT_EQ(lamp->texture(), nullptr) << "the atlas lacks it";

    sofa->release();
    // The second release of the same image must not use up the hold that lamp still has on the
    // atlas.
    sofa->release();
    EXPECT_EQ(sofa->texture(), nullptr);
    lamp->release();
    // Its regions are known by now.
    const auto again = atlas->getImage("sofa");
    EXPECT_EQ(tasks_->loading(), Paths({picture_}));
    again->release();
    arrive();
    EXPECT_FALSE(again->isLoaded());
}

TEST_F(PackedImagesTest, APermanentAtlasKeepsTheResourceOfItsPicture) {
    const auto atlas = make<PermomentImagesResource>(assets_, "home");
    arrive();
    ASSERT_TRUE(atlas->ready()->triggerValue());
    const auto picture =
        request(assets_->assets().imagesAtlasImage("home").type(ResourceType::IMAGE));
    // The permanent atlas already holds this picture, so the request starts no new task.
    EXPECT_EQ(tasks_->loading(), Paths());
    picture->release();
}

TEST_F(PackedImagesTest, AnAtlasIsThereWhileItIsWanted) {
    const auto wanted = make<Trigger>(true);
    const auto atlas = optional(wanted);
    EXPECT_EQ(tasks_->made.size(), 2u);
    arrive();
    // The returned image is dropped without release(), so it still counts as shown. That is why
    // switching the trigger off and on again loads nothing.
    EXPECT_NE(atlas->getImage("sofa")->texture(), nullptr);
    wanted->setTriggerValue(false);
    wanted->setTriggerValue(true);
    EXPECT_EQ(tasks_->made.size(), 2u) << "the sofa is still shown";
}

TEST_F(PackedImagesTest, ALazyOneStaysForAWhile) {
    const auto atlas = make<LazyImagesResource>(assets_, "home", Paths{"sofa"}, 5000);
    const auto first = atlas->getImage("sofa");
    arrive();
    first->release();
    // One unit short of the 5000 delay the atlas is still there, and taking an image again cancels
    // the countdown. After the second release a full 5000 has to pass, 4999 and then 1, before the
    // next request loads the picture anew. The regions are kept, hence 3 tasks and not 4.
    pass(4999);
    const auto second = atlas->getImage("sofa");
    EXPECT_NE(second->texture(), nullptr);
    second->release();
    pass(4999);
    EXPECT_EQ(tasks_->made.size(), 2u);
    pass(1);
    atlas->getImage("sofa");
    EXPECT_EQ(tasks_->made.size(), 3u);
}

TEST_F(PackedImagesTest, PathsOfSinglePicturesLeadToTheirAtlas) {
    injector_->map<PackedImagesCache>().toSingleton();
    const auto cache = injector_->get<PackedImagesCache>();
    cache->addResource(make<PermomentImagesResource>(assets_, "home"));
    const auto paths = injector_->create<MobileAssets>();
    paths->imageFile(*assets_, "sofa.png");
    EXPECT_EQ(tasks_->made.size(), 3u) << "the atlas isn't there yet";
    // This task has to end before arrive(), which would otherwise answer the PNG path with the
    // atlas text.
    tasks_->task("asseets/images/1x/sofa.png").endWithoutData();
    arrive();
    for (const std::string path : {"sofa.png", "asseets/images/2x/sofa.png"}) {
        EXPECT_NE(paths->imageFile(*assets_, path)->texture(), nullptr) << path;
    }
    EXPECT_FALSE(cache->hasImage("asseets/images/4x/sofa.png"));
    EXPECT_THROW(cache->getImage("lamp.png"), Error);
}

}  // namespace
}  // namespace model
