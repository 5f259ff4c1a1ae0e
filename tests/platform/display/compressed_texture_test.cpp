/*
 * Builds small KTX files with redPicture, draws a valid one next to bare stage, and checks that
 * cut or altered ones end in a DataError.
 */
#include "platform/display/compressed_texture.h"

#include <gtest/gtest.h>

#include "compressed_picture.h"
#include "drawing.h"
#include "platform/core/error.h"
#include "platform/display/images.h"

namespace {

TEST(CompressedTexture, IsDrawnLikeAnyPicture) {
    const auto file = std::make_shared<Bytes>(redPicture(20, 10));
    // At scale 0.5 the 20 by 10 pixels cover 40 by 20 units, so (39, 19) is the picture's last
    // corner and (41, 19) is bare stage.
    const auto texture = Texture::fromGpu(CompressedTexture::create(file, "red"), 0.5);
    EXPECT_EQ(texture->width(), 40);
    const auto stage = make<Stage>(50, 30);
    stage->addChild(make<Image>(texture));
    const Picture drawn = draw(*stage);
    const uint32_t red = colourAt(drawn, 39, 19);
    EXPECT_GT(red >> 16, 0xF0u);
    EXPECT_LT(red & 0xFFFF, 0x1000u);
    EXPECT_EQ(colourAt(drawn, 41, 19), 0xFFFFFFu);
}

TEST(CompressedTexture, RefusesWhatIsDamaged) {
    const Bytes good = redPicture(4, 4);
    for (size_t size = 0; size < good.size(); size += 3) {
        const auto cut = std::make_shared<Bytes>(good.begin(), good.begin() + std::ptrdiff_t(size));
        EXPECT_THROW(CompressedTexture::create(cut, "cut"), DataError) << size;
    }
    // Twelve signature bytes and six little-endian words come before the width, so this sets its
    // top byte: 4 becomes 0x7F000004.
    auto huge = std::make_shared<Bytes>(good);
    (*huge)[12 + 6 * 4 + 3] = 0x7F;
    EXPECT_THROW(CompressedTexture::create(huge, "huge"), DataError);
}

}  // namespace
