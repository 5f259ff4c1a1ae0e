#include <gtest/gtest.h>

#include <numbers>

#include "platform/core/missing.h"
#include "platform/display/drawing.h"
#include "platform/display/effects.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"

namespace {

constexpr uint32_t BLACK = 0x000000, RED = 0xFF0000, GREEN = 0x00FF00, BLUE = 0x0000FF;

Ref<Texture> plain(int width, int height, uint32_t argb) {
    return Texture::fromPicture(paint(width, height, [&](int, int) { return argb; }));
}

/// Twenty pixels: red on the left, green on the right.
Ref<Texture> halves() {
    return Texture::fromPicture(
        paint(20, 20, [](int x, int) { return 0xFF000000 | (x < 10 ? RED : GREEN); }));
}

class RendererTest : public testing::Test {
protected:
    void SetUp() override { stage_->setColor(BLACK); }

    template <class T>
    Ref<T> add(Ref<T> object, double x = 0, double y = 0) {
        object->setPosition(x, y);
        stage_->addChild(object);
        return object;
    }
    /// The colours of a row at every tenth pixel, as letters.
    std::string row(int y) {
        const Picture picture = draw(*stage_);
        std::string letters;
        for (int x = 5; x < 100; x += 10) {
            const uint32_t rgb = colourAt(picture, x, y);
            letters += rgb == BLACK   ? '.'
                       : rgb == RED   ? 'r'
                       : rgb == GREEN ? 'g'
                       : rgb == BLUE  ? 'b'
                                      : '?';
        }
        return letters;
    }

    const Ref<Stage> stage_ = make<Stage>(100, 100);
};

TEST_F(RendererTest, DrawsTexturesTintsLightAndTextInOneCall) {
    useFonts();
    add(make<Image>(plain(20, 20, 0xFF804020)));
    add(make<Image>(plain(20, 20, 0xFFFFFFFF)), 20)->setColor(BLUE);
    add(make<Image>(plain(10, 20, 0xFF102030)), 10)->setBlendMode(BlendMode::Additive);
    add(make<Quad>(20, 20, 0xFE0000), 40)->setAlpha(0.5);
    add(make<TextField>(100, 60, "Hi", "basic", 50), 0, 40);
    const Picture picture = draw(*stage_);
    EXPECT_EQ(testRenderer().figures().drawCalls, 1);
    EXPECT_EQ(colourAt(picture, 5, 10), 0x804020u);
    EXPECT_EQ(colourAt(picture, 15, 10), 0x906050u);
    EXPECT_EQ(colourAt(picture, 30, 10), BLUE);
    EXPECT_EQ(colourAt(picture, 50, 10), 0x7F0000u);
}

TEST_F(RendererTest, KeepsTheOrderOfMoreTexturesAndCornersThanOneCallTakes) {
    for (uint32_t i = 0; i < 20; ++i) add(make<Image>(plain(30, 20, 0xFF000000 | i)));
    add(make<Image>(halves()));
    for (int i = 0; i < 20'000; ++i) add(make<Quad>(10, 20, i < 19'999 ? RED : BLUE), 50);
    EXPECT_EQ(row(10), "rg?..b....");
}

TEST_F(RendererTest, DrawsNothingWhenNothingHasChanged) {
    const auto quad = add(make<Quad>(10, 10));
    EXPECT_TRUE(testRenderer().draw(*stage_, 64, 64));
    EXPECT_FALSE(testRenderer().draw(*stage_, 64, 64));
    quad->setX(1);
    EXPECT_TRUE(testRenderer().draw(*stage_, 64, 64));
}

TEST_F(RendererTest, MasksCutEachOtherAndLeaveNothingBehind) {
    const auto inner = make<Quad>(100, 20, RED);
    const auto innerMask = make<Quad>(50, 20);
    innerMask->setX(30);
    inner->setMask(innerMask);
    const auto outer = add(make<Container>());
    outer->addChild(make<Quad>(100, 20, GREEN));
    outer->addChild(inner);
    outer->addChild(make<Quad>(10, 20, BLUE));  // after the inner mask, the outer one holds again
    outer->setMask(make<Quad>(60, 20));
    add(make<Quad>(10, 20, BLUE), 90);
    EXPECT_EQ(row(10), "bggrrr...b");
}

TEST_F(RendererTest, HasRoomForMoreMasksThanTheStencilHasNumbers) {
    for (int i = 0; i < 600; ++i) {
        const auto mask = make<Quad>(10, 20);
        mask->setX(i < 599 ? 0 : 50);
        add(make<Quad>(100, 20, i < 599 ? RED : GREEN))->setMask(mask);
    }
    EXPECT_EQ(row(10), "r....g....");
}

TEST_F(RendererTest, PixelMasksAreAsSoftAsTheirPicture) {
    const auto soft = add(make<PixelMaskContainer>());
    soft->addChild(make<Quad>(100, 20, RED));
    soft->setMask(make<Image>(Texture::fromPicture(
        paint(20, 20, [](int x, int) { return x < 10 ? 0xFFFFFFFF : 0x80FFFFFF; }))));
    EXPECT_EQ(row(10), "r?........");
    EXPECT_EQ(colourAt(draw(*stage_), 15, 10), 0x800000u);
}

TEST_F(RendererTest, SlicesKeepTheirEndsAndShowNoSeams) {
    const auto framed = Texture::fromPicture(paint(30, 30, [](int x, int) {
        return 0xFF000000 | (x < 10 ? RED : x < 20 ? GREEN : BLUE);
    }));
    add(make<SlicedImage>(framed, Rectangle{0.4, 0.4, 0.2, 0.2}))->setWidth(80);
    EXPECT_EQ(row(10), "rggggggb..");

    stage_->removeChildren();
    const auto box = add(
        make<SlicedImage>(plain(30, 30, 0x80FFFFFF), Rectangle{0.37, 0.41, 0.2, 0.2}), -3.3, -2.7);
    box->setWidth(150.5);
    box->setHeight(140.5);
    box->setScale(0.83);
    const Picture picture = draw(*stage_);
    for (int i = 0; i < 100 * 100; ++i) ASSERT_EQ(colourAt(picture, i % 100, i / 100), 0x808080u);
}

TEST_F(RendererTest, PartsOfAnAtlasRepeatAndStandWhereTheirFrameSays) {
    const auto atlas = make<TextureAtlas>(halves(), R"(<TextureAtlas>
        <SubTexture name="trimmed" x="11" y="0" width="8" height="20"
                    frameX="-11" frameY="0" frameWidth="30" frameHeight="20"/></TextureAtlas>)",
                                          "test.xml");
    add(make<Image>(atlas->texture("trimmed")));
    add(make<TiledImage>(atlas->texture("trimmed"), 80, 20), 0, 20);
    EXPECT_EQ(row(10), ".g........");
    EXPECT_EQ(row(30), ".g..g..g..");
}

TEST_F(RendererTest, ShadowsShowWhatIsHidden) {
    const auto source = add(make<Image>(halves()));
    source->setVisible(false);
    source->setScale(0);
    add(make<DisplayObjectShadow>(source), 60)->setScaleX(-2);
    EXPECT_EQ(row(10), "..ggrr....");
}

TEST_F(RendererTest, WhatTurnsInDepthIsTouchedWhereItIsSeen) {
    const auto card = add(make<DepthContainer>(), 50, 50);
    card->addChild(make<Quad>(80, 80, RED));
    card->setPivot(40, 40);
    card->setTurn(0, std::numbers::pi / 3);
    const std::string seen = row(50);
    EXPECT_EQ(seen, "...rrrr...");
    for (size_t i = 0; i < seen.size(); ++i) {
        const DisplayObject* hit = stage_->hitTest({5.0 + 10.0 * static_cast<double>(i), 50});
        EXPECT_EQ(hit == card->childAt(0), seen[i] == 'r') << i;
    }
}

TEST_F(RendererTest, AMissingTextureIsSeenAndToldOnce) {
    int warnings = 0;
    MissingContent::setWarning([&](const std::string&) { ++warnings; });
    add(make<Image>(Texture::missing("never_drawn")));
    add(make<Image>(Texture::missing("never_drawn")));
    MissingContent::setWarning(nullptr);
    EXPECT_EQ(warnings, 1);
    EXPECT_NE(row(10), "..........");
}

TEST(Pictures, DamagedFilesAreNamed) {
    const auto errorOf = [](auto&& read) -> std::string {
        try {
            read();
        } catch (const DataError& error) {
            return error.message();
        }
        return {};
    };
    for (const char* regions :
         {"", "<TextureAtlas", "<Other/>", "<TextureAtlas><SubTexture name='a'/></TextureAtlas>",
          "<TextureAtlas><SubTexture name='a' x='15' y='0' width='9' height='9'/></TextureAtlas>",
          "<TextureAtlas><SubTexture name='a' x='z' y='0' width='9' height='9'/></TextureAtlas>"}) {
        EXPECT_TRUE(errorOf([&] {
                        (void)make<TextureAtlas>(halves(), regions, "a.xml");
                    }).starts_with("a.xml"))
            << regions;
    }
    std::vector<uint8_t> png =
        paint(64, 64, [](int x, int y) { return x * y * 0x01030507u; }).toPng();
    EXPECT_EQ(Picture::decode(png, "a.png").width, 64);
    for (const size_t size : {png.size() / 2, size_t{20}, size_t{0}}) {
        png.resize(size);
        EXPECT_NE(errorOf([&] { Picture::decode(png, "a.png"); }).find("a.png"), std::string::npos);
    }
}

}  // namespace
