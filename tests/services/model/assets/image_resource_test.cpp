/*
 * Drives image resources through fake loading tasks: a test requests a picture by path, answers
 * its task with bytes, and checks the texture, the completion handlers and the working state. PNG
 * bytes become a texture only after background jobs have run, so those tests call decode() between
 * the answer and the check. Compressed pictures have their texture right after the answer. The
 * last two tests cover the counting of pictures lost when the graphics context changes.
 */
#include "services/model/assets/image_resource.h"

#include "platform/display/compressed_picture.h"
#include "platform/display/drawing.h"
#include "platform/display/texture.h"
#include "platform/system/jobs.h"
#include "services/model/assets/fixture.h"
#include "services/model/assets/invalidate_resources.h"

namespace model {
namespace {

class ImageResourceTest : public AssetsTest {
protected:
    Ref<IImageResource> picture(const ResourceParam& param) {
        return assets_->getResourceItem<IImageResource>(param);
    }
    static ResourceParam image(const std::string& path) { return {path, ResourceType::IMAGE}; }
    static std::string png(int width, int height) {
        return std::string(textOf(Picture(width, height).toPng()));
    }
    // Both calls are needed in this order: the background work has to end before its results can
    // be handed over. Until then texture() stays null and the assets count as working.
    static void decode() {
        Jobs::finish();
        Jobs::deliver();
    }
};

TEST_F(ImageResourceTest, ThePathTellsHowManyPixelsAUnitHas) {
    // The expected width is the 10 pixels of the PNG times the factor in the path: "2x" or "_x2"
    // gives 20, no mark gives 10. The web address gives 10 although it contains "2x".
    const std::pair<const char*, double> cases[] = {
        {"asseets/images/1x/coin.png", 10},   {"asseets/images/2x/coin.png", 20},
        {"asseets/images_rgba/a_x2.png", 20}, {"asseets/coin.png", 10},
        {"https://a.b/2x/face.png", 10},
    };
    for (const auto& [path, width] : cases) {
        const auto coin = picture(image(path));
        tasks_->task(path).succeed(png(10, 6));
        EXPECT_EQ(coin->texture(), nullptr) << "it is decoded while the game goes on";
        EXPECT_TRUE(assets_->isWorking()->triggerValue());
        decode();
        ASSERT_NE(coin->texture(), nullptr) << path;
        EXPECT_EQ(coin->texture()->width(), width) << path;
        EXPECT_FALSE(assets_->isWorking()->triggerValue());
    }
}

TEST_F(ImageResourceTest, EndsWithoutATextureWhenThereIsNoPicture) {
    int ended = 0;
    const auto count = [&] { ++ended; };
    const auto missing = picture(image("missing").asOptional());
    missing->addCompleteHandler(nullptr, count);
    // A task that ends without data still completes the resource, and no decoding is needed for
    // it.
    tasks_->task("missing").endWithoutData();
    EXPECT_EQ(ended, 1);

    const auto broken = picture(image("broken"));
    broken->addCompleteHandler(nullptr, count);
    tasks_->task("broken").succeed("no picture");
    decode();
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(broken->texture(), nullptr);
    EXPECT_NE(logger_->lines.back().find("broken"), std::string::npos);

    const std::string address = "https://a.b/me.png";
    const auto photo = picture(image(address));
    // The PNG is tiny as a file but 2049 pixels wide, and a picture of that width from a web
    // address gets no texture.
    tasks_->task(address).succeed(png(2049, 1));
    decode();
    EXPECT_EQ(photo->texture(), nullptr) << "it could unpack to a gigabyte";

    const auto released = picture(image("released"));
    released->addCompleteHandler(nullptr, [&] {
        count();
        EXPECT_FALSE(released->isLoaded());
    });
    tasks_->task("released").succeed(png(1, 1));
    // The release comes between the answer and the end of decoding. The handler still runs, once,
    // but finds the resource not loaded, and the late result leaves no texture behind.
    released->release();
    decode();
    EXPECT_EQ(ended, 3);
    EXPECT_EQ(released->texture(), nullptr);
    EXPECT_FALSE(assets_->isWorking()->triggerValue());
}

TEST_F(ImageResourceTest, CompressedPicturesComeBackOneAfterAnother) {
    const auto lost = make<IInvalidateResources>();
    injector_->map<IInvalidateResources>().toValue(lost);
    testRenderer();
    for (const std::string path : {"a_x1.atf", "b_x2.atf"}) {
        const auto red = picture(image(path));
        tasks_->task(path).succeed(std::string(textOf(redPicture(4, 4))));
        ASSERT_NE(red->texture(), nullptr);
        EXPECT_EQ(red->texture()->width(), path[0] == 'a' ? 4 : 8);
        red->texture()->gpu()->bind();
    }
    EXPECT_FALSE(lost->invalidateStatus()->triggerValue());
    // Both pictures count as lost although the loop's own references are gone. They return in
    // turn: none after 699, one after 701, and by 801 the status is off again.
    GpuContext::changed();
    EXPECT_EQ(lost->totalResourcesCount(), 2);
    pass(699);
    EXPECT_EQ(lost->validateResourcesCount(), 0);
    pass(2);
    EXPECT_EQ(lost->validateResourcesCount(), 1);
    pass(100);
    EXPECT_FALSE(lost->invalidateStatus()->triggerValue());
}

TEST_F(ImageResourceTest, LostPicturesAreCountedUntilTheLastIsBack) {
    const auto lost = make<IInvalidateResources>();
    const auto first = lost->invalidate(nullptr);
    const auto second = lost->invalidate(nullptr);
    first->release();
    // A second release of the same handle must not count again, so one of two stays validated.
    // Releasing the last handle sets both counters back to 0 instead of leaving them at 2 of 2.
    first->release();
    EXPECT_EQ(lost->totalResourcesCount(), 2);
    EXPECT_EQ(lost->validateResourcesCount(), 1);
    EXPECT_TRUE(lost->invalidateStatus()->triggerValue());
    second->release();
    EXPECT_EQ(lost->totalResourcesCount(), 0);
    EXPECT_EQ(lost->validateResourcesCount(), 0);
    EXPECT_FALSE(lost->invalidateStatus()->triggerValue());
}

}  // namespace
}  // namespace model
