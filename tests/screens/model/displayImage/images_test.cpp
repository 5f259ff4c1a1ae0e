/*
 * Checks how pictures get onto the screen: an IImage is displayed in a container and gives back a
 * handle that places, watches and releases it. Files are requested on display and answered by the
 * test with arrive(), so the time before a picture comes can be examined as well as the time
 * after. Most tests read the bounds of the last child of place_ to see what is shown. The image
 * types wrap one another, as proxies, layers, slide shows and animated figures, and share the
 * handle's rules. A last test reads picture descriptions from XML.
 */
#include "platform/display/images.h"

#include "datafiles/assets/xml/fixture.h"
#include "screens/model/displayAnimation/figures.h"
#include "screens/model/displayImage/animated_image.h"
#include "screens/model/displayImage/assets/picture_asset.h"
#include "screens/model/displayImage/display_image_handle.h"
#include "screens/model/displayImage/image_proxy.h"
#include "screens/model/displayImage/image_wrappers.h"
#include "screens/model/displayImage/just_image.h"

namespace model::displayImage {
namespace {

using Paths = std::vector<std::string>;

// Offers a container to display in and pictures of a chosen size.
class ImagesTest : public displayAnimation::FiguresTest {
protected:
    Ref<IImage> file(const std::string& name) const { return make<JustImage>(assets_, name); }
    // Finds the task of a picture already asked for, by the path under which small images are
    // requested.
    TestTask& task(const std::string& name) const {
        return tasks_->task("asseets/images/1x/" + name);
    }
    // The picture has to be requested first, by display or preload, or there is no task to answer.
    // Decoding goes through Jobs, so it is finished and delivered here and the picture can be seen
    // on return.
    void arrive(const std::string& name, int width, int height) const {
        task(name).succeed(std::string(textOf(Picture(width, height).toPng())));
        Jobs::finish();
        Jobs::deliver();
    }
    /// A picture that is in memory for good.
    Ref<IImage> loaded(const std::string& name, int width, int height) {
        const Ref<IImage> image = file(name);
        // The preload makes the request that arrive() answers, and keeping its hold in preloads_
        // keeps the file in memory until TearDown.
        preloads_.push_back(image->preload(nullptr));
        arrive(name, width, height);
        return image;
    }
    // The holds go before the base fixture is taken down.
    void TearDown() override {
        for (const Ref<ISuspended>& each : preloads_) each->release();
        FiguresTest::TearDown();
    }
    // withBounds() fits pictures into the child of this name.
    void addBounds(const Rectangle& box) const {
        const auto bounds = make<Quad>(box.width, box.height);
        bounds->setName("@bounds");
        bounds->setPosition(box.x, box.y);
        place_->addChild(bounds);
    }
    // Pictures are added behind the bounds quad in the list of children, so the last child is the
    // picture. The container must not be empty.
    Rectangle shown() const { return place_->children().back()->parentBounds(); }

    Ref<Container> place_ = make<Container>();
    std::vector<Ref<ISuspended>> preloads_;
};

TEST_F(ImagesTest, ArePlacedAsTheyWereToldBeforeTheyCame) {
    using Fit = RectangleFitStragegy;
    using Align = RectangleAlignStrategy;
    using Handle = IImageHandle&;
    addBounds({10, 20, 100, 100});
    // The picture is 200 by 100 and the bounds are 100 by 100 at 10, 20. Fitting halves it to 100
    // by 50, centred at y 20 + 25 = 45, or at 70 when aligned to the bottom. FIT_ALL covers the
    // bounds instead: full size, with x at 10 - 50 = -40. A pivot told after withBounds() replaces
    // it.
    const struct {
        void (*tell)(Handle);
        Rectangle place;
    } cases[] = {
        {[](Handle) {}, {0, 0, 200, 100}},
        {[](Handle it) { it.withBounds(); }, {10, 45, 100, 50}},
        {[](Handle it) { it.withBounds(Fit::FIT, Align::BOTTOM); }, {10, 70, 100, 50}},
        {[](Handle it) { it.withBounds(Fit::FIT_ALL); }, {-40, 20, 200, 100}},
        {[](Handle it) { it.withBounds()->pivot(PointByRatio::CENTER); }, {-100, -50, 200, 100}},
        {[](Handle it) {
             // The fit keeps its say over the size, a quarter or 50 by 25, while the pivot decides
             // the place: half of that to the left and up.
             it.fit({0, 0, 50, 50}, Fit::FIT)->pivot(PointByRatio::CENTER);
         },
         {-25, -12.5, 50, 25}},
        {[](Handle it) {
             // The later align overrules the pivot: x is 300 - 200 = 100, and y is centred at (300
             // - 100) / 2 = 100.
             it.pivot(PointByRatio::CENTER)->align({0, 0, 300, 300}, Align::RIGHT);
         },
         {100, 100, 200, 100}},
        {[](Handle it) {
             // The later fit overrules the align, and SCALE stretches to 20 by 20 without keeping
             // the proportions.
             it.align({0, 0, 300, 300}, Align::RIGHT)->fit({0, 0, 20, 20}, Fit::SCALE);
         },
         {0, 0, 20, 20}},
        {[](Handle it) { it.pivot(make<PointByRatio>(NAN, 1)); }, {0, -100, 200, 100}},
    };
    // In each case the handle is told before the file arrives, so the wishes have to be
    // remembered. Releasing it at the end clears the place for the next case. The row before this
    // loop has NAN for x, which leaves that axis at 0.
    for (const auto& each : cases) {
        const auto handle = file("a.png")->display(place_.get());
        each.tell(*handle);
        EXPECT_FALSE(handle->loaded()->triggerValue());
        arrive("a.png", 200, 100);
        EXPECT_TRUE(handle->loaded()->triggerValue());
        EXPECT_EQ(shown(), each.place) << "case " << &each - cases;
        handle->release();
    }
}

TEST_F(ImagesTest, WhatIsMissingOrNoPictureShowsNothingAndKeepsNobodyWaiting) {
    const auto missing = file("missing.png")->display(place_.get());
    // Nothing was shown and nothing will be, so a failure must not be reported as a change.
    missing->changed().add(nullptr, [] { FAIL(); });
    task("missing.png").fail("no such file");
    EXPECT_TRUE(missing->loaded()->triggerValue());
    for (const char* source : {"", "../../secret.png", "file:///etc/passwd"}) {
        EXPECT_TRUE(file(source)->display(place_.get())->loaded()->triggerValue());
    }
    // The one task belongs to missing.png. The sources in the loop were turned down without a
    // request and count as loaded at once.
    EXPECT_EQ(tasks_->made.size(), 1u);
    EXPECT_EQ(place_->width(), 0);
}

TEST_F(ImagesTest, EndWithTheirPlaceAndLetGoOfTheirFile) {
    // Three ways to end: the handle is released, its container is disposed of, or the last
    // reference to the container goes.
    const std::function<void(IImageHandle&)> ways[] = {
        [](IImageHandle& handle) { handle.release(); },
        [this](IImageHandle&) { place_->dispose(); }, [this](IImageHandle&) { place_ = nullptr; }};
    for (const auto& end : ways) {
        place_ = make<Container>();
        const size_t asked = tasks_->made.size();
        Ref<IImageHandle> handle = make<ImageProxy>(file("a.png"))->display(place_.get());
        // One new task in each round proves that the round before let go of the file; otherwise it
        // would come from memory.
        EXPECT_EQ(tasks_->made.size(), asked + 1);
        arrive("a.png", 10, 10);
        end(*handle);
        // A handle whose picture has ended still takes calls and a second release.
        handle->withBounds()->release();
        EXPECT_TRUE(!place_ || place_->numChildren() == 0);
        // The handle goes first, so that the count of living containers shows whether anything
        // else still holds one.
        handle = nullptr;
        EXPECT_EQ(Object::living()["ImageContainer"], 0);
    }
}

TEST_F(ImagesTest, ReleasedBeforeTheyComeTheyNeverShow) {
    const auto handle = file("late.png")->display(place_.get());
    // The second hold keeps the file wanted, so it can still arrive after the handle is released
    // and show that the handle ignores it.
    const auto other = file("late.png")->preload(nullptr);
    handle->release();
    EXPECT_TRUE(handle->loaded()->triggerValue());
    arrive("late.png", 10, 10);
    EXPECT_EQ(place_->numChildren(), 0);
    other->release();
}

TEST_F(ImagesTest, LayersAreCentredOnEachOther) {
    const auto handle = make<JustImageLasagna>(assets_, Paths{"wide.png", "gone.png", "tall.png"})
                            ->display(place_.get());
    // The layers arrive out of order, and the whole counts as loaded only when the last has come
    // or failed.
    arrive("tall.png", 20, 80);
    arrive("wide.png", 100, 40);
    EXPECT_FALSE(handle->loaded()->triggerValue());
    task("gone.png").fail("no such file");
    // The size is the widest by the tallest, 100 by 80. The tall layer sits at x (100 - 20) / 2 =
    // 40 and the wide one at y (80 - 40) / 2 = 20. Where they overlap, the hit goes to the tall
    // one, which is listed later.
    EXPECT_EQ(shown(), (Rectangle{0, 0, 100, 80}));
    EXPECT_EQ(place_->hitTest({50, 40})->parentBounds(), (Rectangle{40, 0, 20, 80}));
    EXPECT_EQ(place_->hitTest({5, 40})->parentBounds(), (Rectangle{0, 20, 100, 40}));
}

TEST_F(ImagesTest, AProxyPlacesEachNewPictureAsTheFirst) {
    addBounds({0, 0, 100, 100});
    const auto proxy = make<ImageProxy>(loaded("on.png", 20, 20));
    const Ref<IImageHandle> handle = proxy->display(place_.get())->withBounds();
    int changes = 0;
    handle->changed().add(nullptr, [&] { ++changes; });
    // Smaller than its bounds, the picture is centred but not enlarged.
    EXPECT_EQ(shown(), (Rectangle{40, 40, 20, 20}));

    proxy->setImage(file("off.png"));
    // The old picture goes at once, and the place stays blank until the new file arrives.
    EXPECT_EQ(shown().width, 0);
    arrive("off.png", 400, 200);
    // 400 by 200 shrinks to a quarter, 100 by 50, under the withBounds() told for the first
    // picture.
    EXPECT_EQ(shown(), (Rectangle{0, 25, 100, 50}));
    // The switch and the arrival together make two changes.
    EXPECT_EQ(changes, 2);
    proxy->setImage(nullptr);
    EXPECT_EQ(shown().width, 0);
    // No image at all counts as loaded, so nobody waits for it.
    EXPECT_TRUE(handle->loaded()->triggerValue());
    handle->release();
}

TEST_F(ImagesTest, FollowAProperty) {
    struct Pet final : ObservableObject {
        bool hasProperty(std::string_view name) const override { return name == "icon"; }
        Value getProperty(std::string_view) const override { return icon; }
        // The argument is evaluated first, so icon already holds the new image when observers are
        // notified and read the property.
        void setIcon(const Ref<IImage>& image) { notify("icon", icon = image); }
        Value icon;
    };
    const auto pet = make<Pet>();
    // The property is still empty here and the handle isn't kept, yet the picture follows every
    // later change.
    make<ImageProxyFromProperty>(pet, "icon")->display(place_.get());
    pet->setIcon(loaded("a.png", 30, 30));
    EXPECT_EQ(shown().width, 30);
    pet->setIcon(nullptr);
    EXPECT_EQ(shown().width, 0);
}

TEST_F(ImagesTest, ABadgeFollowsItsValueWhileItsEventRuns) {
    // Both crowns are in memory, so each change of the value shows without an arrival in between.
    loaded("crown1.png", 10, 10);
    loaded("crown2.png", 20, 20);
    const auto runs = make<Trigger>(true);
    const auto step = make<ObservableValue<std::string>>("crown1.png");
    const auto badge = make<ImageWhileTriggered>(runs, make<ImageFromValue>(assets_, step));
    badge->display(place_.get());
    EXPECT_EQ(shown().width, 10);
    step->setValue("crown2.png");
    EXPECT_EQ(shown().width, 20);
    runs->setTriggerValue(false);
    // Asked for while the event is off, this display shows nothing, and turning the event on again
    // doesn't bring it back. The new value isn't even requested.
    badge->display(place_.get());
    runs->setTriggerValue(true);
    step->setValue("crown3.png");
    EXPECT_EQ(place_->numChildren(), 0);
    EXPECT_EQ(tasks_->loading(), Paths{});
}

TEST_F(ImagesTest, PopUpWhenTheyHaveLoaded) {
    const auto handle = make<ImageWithPresentation>(file("a.png"), clock_)->display(place_.get());
    // Time before the arrival doesn't count towards the pop-up.
    clock_->advanceTime(1);
    arrive("a.png", 50, 50);
    EXPECT_TRUE(handle->loaded()->triggerValue());
    // Loaded, but still at size zero: the growth begins now and is complete 0.7 later.
    EXPECT_EQ(shown().width, 0);
    clock_->advanceTime(0.7);
    EXPECT_EQ(shown().width, 50);
    EXPECT_THROW(handle->withBounds(), NotImplementsError);
}

TEST_F(ImagesTest, ASlideShowMovesOnWhileItIsSeen) {
    const auto show = make<SlideShowImage>(clock_, 2.5);
    std::vector<Ref<IImage>> slides;
    for (const int size : {10, 20, 30}) {
        slides.push_back(loaded(std::to_string(size), size, size));
        // Each slide serves as its own binding object, which is what removeImage() and
        // currentBindingObject() go by.
        show->addImage(slides.back(), slides.back());
    }
    // Longer than the interval of 2.5, but nobody has displayed the show yet, so it still begins
    // with the first slide.
    clock_->advanceTime(3);
    const auto handle = show->display(place_.get());
    std::vector<double> seen;
    show->onChanged.add(nullptr, [&] { seen.push_back(shown().width); });
    EXPECT_EQ(shown().width, 10);
    // Four changes come of these five steps, to 20, 30, 10 and 20, as the step of 0.1 is too short
    // for one of its own.
    for (const double seconds : {2.5, 0.1, 2.6, 2.6, 2.6}) clock_->advanceTime(seconds);
    // The first slide isn't the one shown, so removing it changes nothing on screen. Removing the
    // second, which is shown, moves on to 30, and removing the last leaves a width of 0.
    EXPECT_TRUE(show->removeImage(slides[0].get()));
    EXPECT_FALSE(show->removeImage(slides[0].get()));
    EXPECT_EQ(show->currentBindingObject(), slides[1].get());
    show->removeImage(slides[1].get());
    show->removeImage(slides[2].get());
    EXPECT_EQ(seen, (std::vector<double>{20, 30, 10, 20, 30, 0}));
    handle->release();
    EXPECT_FALSE(clock_->contains(show.get()));
}

TEST_F(ImagesTest, AFigureIsAPictureWithStates) {
    addBounds({0, 0, 100, 100});
    const Ref<IImageHandle> handle =
        make<AnimatedImage>(factory_, clock_, "match3_cat")->display(place_.get())->withBounds();
    load();
    // The figure is 20 by 10 and is centred by what it really covers: x (100 - 20) / 2 = 40 and y
    // (100 - 10) / 2 = 45, whatever the body's offset in its skeleton.
    EXPECT_EQ(shown(), (Rectangle{40, 45, 20, 10}));
    EXPECT_TRUE(handle->setState("jump"));
    // The state is refused because the figure has no such animation.
    EXPECT_FALSE(handle->setState("fly"));
    handle->release();
    // What remains is the bounds quad.
    EXPECT_EQ(place_->numChildren(), 1);
}

TEST_F(ImagesTest, AHolderShowsOneAtATime) {
    auto holder = make<DisplayImageHandle>(place_.get());
    // The pivot is told to the first picture's handle and holds for the next one too: 20 by 20
    // centred on 0, 0 begins at -10, -10.
    holder->displayImage(loaded("a.png", 10, 10))->pivot(PointByRatio::CENTER);
    holder->displayImage(loaded("b.png", 20, 20));
    EXPECT_EQ(place_->ownBounds(), (Rectangle{-10, -10, 20, 20}));
    EXPECT_EQ(place_->numChildren(), 1);
    // Dropping the holder takes its picture along.
    holder = nullptr;
    EXPECT_EQ(place_->numChildren(), 0);
}

using PictureAssetTest = assets::DataFileTest;

TEST_F(PictureAssetTest, HasADefaultAndVariants) {
    // The third resource is for another platform and is skipped, so its repeated name is no
    // conflict and other.png isn't listed.
    const auto owl = read<PictureAsset>(R"(<resource name="sad">sad.png</resource>
        <resource>owl.png</resource>
        <resource name="sad"><d:platform>android</d:platform>other.png</resource>)");
    EXPECT_EQ(owl->models(), (Paths{"sad.png", "owl.png"}));
    EXPECT_EQ(owl->getSourceByState("sad"), "sad.png");
    // A state without its own picture falls back to the resource that has no name.
    EXPECT_EQ(owl->getSourceByState("glad"), "owl.png");

    // Two defaults, or two resources with one name, make the reading fail. The second message
    // carries the state and the source that was turned down.
    const std::pair<const char*, const char*> wrong[] = {
        {"<resource>a</resource><resource>b</resource>",
         "Изображение по-умолчанию уже используется"},
        {"<resource name='x'>a</resource><resource name='x'>b</resource>",
         "Изображение x b уже зарегистрированно"}};
    for (const auto& each : wrong) {
        EXPECT_EQ(messageOf([&] { read<PictureAsset>(each.first); }), each.second);
    }
}

}  // namespace
}  // namespace model::displayImage
