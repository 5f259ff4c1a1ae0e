#include <gtest/gtest.h>

#include <filesystem>

#include "platform/display/picture.h"
#include "platform/display/skeleton_data.h"
#include "platform/system/file.h"

namespace model::decor {
namespace {

/// A figure that can't be read would stand in the player's home as a red square.
TEST(DecorFigures, AllOfThemCanBeRead) {
    const std::string folder = File::installation().path() + "/asseets/decor/";
    const auto picture = Texture::fromPicture(Picture(4096, 2048));
    int read = 0;
    for (const auto& each : std::filesystem::directory_iterator(folder)) {
        if (each.path().extension() != ".json") continue;
        const std::string name = each.path().stem();
        try {
            const auto atlas = make<TextureAtlas>(
                picture, File(folder + "1x/" + name + ".atlas").readText(), name);
            (void)make<SkeletonData>(File(each.path()).readText(), atlas, name);
            ++read;
        } catch (const Error& error) {
            ADD_FAILURE() << name << ": " << error.message();
        }
    }
    EXPECT_GT(read, 40);
}

}  // namespace
}  // namespace model::decor
