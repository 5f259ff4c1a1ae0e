/*
 * Checks how names of resources become paths for desktop and Android, how request parameters are
 * changed by copying, and how a path and a root make a full address. The path cases run through
 * one table twice, first against the fixture's desktop instance and then against one created after
 * the platform was mapped anew. The other tests look at the parameters that reach a transfer, or
 * at ResourceParam and AssetUrl alone, without a loader.
 */
#include "services/model/assets/assets.h"

#include "services/model/assets/fixture.h"

namespace model {
namespace {

using assets::PlatformConnectionType;

// One call with the path expected on each platform. The function takes the Assets as an argument,
// so the same case can be run against both instances.
struct PathCase {
    const char* name;
    std::function<std::string(const Assets&)> path;
    std::string desktop;
    std::string android;
};

TEST_F(AssetsTest, NamesBecomePaths) {
    // Many paths are the same on both platforms. Atlas pictures turn from .png into .atf on
    // Android, and characters and decor move from 1x to 1x_android, but the packed pictures are
    // .atf on both. A picture that already has its full path or a web address passes through
    // unchanged. "match3_bomb" takes its picture from the shared match3_game_atlas, while "pet"
    // has regions under its own name.
    const PathCase cases[] = {
        {"data", [](auto& a) { return a.xmlDataFile("levels.xml").url; }, "asseets/data/levels.xml",
         "asseets/data/levels.xml"},
        {"platform data", [](auto& a) { return a.xmlPlatformDataFile("bank.xml").url; },
         "asseets/data/platform/desktop/bank.xml", "asseets/data/platform/android/bank.xml"},
        {"layout", [](auto& a) { return a.controllerFile("window.json").url; },
         "asseets/workspace/window.json", "asseets/workspace/window.json"},
        {"picture", [](auto& a) { return a.imageFileSource("common/coin.png"); },
         "asseets/images/1x/common/coin.png", "asseets/images/1x/common/coin.png"},
        {"picture by path", [](auto& a) { return a.imageFileSource("asseets/images/2x/coin.png"); },
         "asseets/images/2x/coin.png", "asseets/images/2x/coin.png"},
        {"picture by address", [](auto& a) { return a.imageFileSource("https://a.b/c.png"); },
         "https://a.b/c.png", "https://a.b/c.png"},
        {"atlas", [](auto& a) { return a.atlasPicture("system").url; },
         "asseets/images_rgba/system_x1.png", "asseets/images_rgba/system_x1.atf"},
        {"atlas regions", [](auto& a) { return a.atlasXml("system").url; },
         "asseets/images_rgba/system_x1.xml", "asseets/images_rgba/system_x1.xml"},
        {"packed pictures", [](auto& a) { return a.imagesAtlasImage("images").url; },
         "asseets/images_rgba/1x/images.atf", "asseets/images_rgba/1x/images.atf"},
        {"sound", [](auto& a) { return a.sound("music", "home").url; },
         "asseets/sounds/music/home.mp3", "asseets/sounds/music/home.mp3"},
        {"skeleton", [](auto& a) { return a.characterSkeleton("match3_bomb").url; },
         "asseets/character/match3_bomb.json", "asseets/character/match3_bomb.json"},
        {"board's skeleton atlas", [](auto& a) { return a.characterAtlas("match3_bomb").url; },
         "asseets/character/1x/match3_game_atlas.png",
         "asseets/character/1x_android/match3_game_atlas.atf"},
        {"skeleton regions", [](auto& a) { return a.characterAtlasData("pet").url; },
         "asseets/character/1x/pet.atlas", "asseets/character/1x_android/pet.atlas"},
        {"decor", [](auto& a) { return a.decorAtlas("fountain").url; },
         "asseets/decor/1x/fountain.png", "asseets/decor/1x_android/fountain.atf"},
    };
    for (const PathCase& each : cases) {
        EXPECT_EQ(each.path(assets_->assets()), each.desktop) << each.name;
    }
    // The old mapping goes before the new one comes. The fixture's instance was built for the
    // desktop, so the Android paths need one that is created after this change.
    injector_->unmap<PlatformConnectionType>();
    injector_->map<PlatformConnectionType>().toValue(PlatformConnectionType::ANDROID);
    const auto android = injector_->create<Assets>();
    for (const PathCase& each : cases) EXPECT_EQ(each.path(*android), each.android) << each.name;
}

TEST_F(AssetsTest, LoosePicturesLoadInTheBackground) {
    const auto optional = [](const ResourceParam& param) { return param.asOptional(); };
    // The function passed in makes the parameter optional; imageFileMap itself adds the background
    // flag. Both must arrive at the task.
    assets_->assets().imageFileMap(*assets_, "coin.png", optional);
    const ResourceParam& param = tasks_->task("asseets/images/1x/coin.png").params();
    EXPECT_TRUE(param.background() && param.optional());
}

TEST(ResourceParamTest, BuildersGiveCopies) {
    const ResourceParam plain("asseets/a.png", ResourceType::IMAGE);
    // Each builder returns a changed copy, so the calls chain and a parameter shared by several
    // requests can't change under them.
    const ResourceParam changed = plain.asOptional().asBackground().withAlias("a");
    EXPECT_FALSE(plain.optional());
    EXPECT_TRUE(changed.optional() && changed.background());
    EXPECT_EQ(changed.alias(), "a");
    // Without an alias of its own, a parameter answers with its path.
    EXPECT_EQ(plain.alias(), "asseets/a.png");
    // The text "null" is refused as a path as soon as the parameter is made.
    EXPECT_THROW(ResourceParam("null", ResourceType::RAW), Error);
}

TEST(AssetUrlTest, AddressesStandBelowTheRootUnlessTheyAreWhole) {
    EXPECT_EQ(AssetUrl("R/", "asseets/a.xml").fullUrl(), "R/asseets/a.xml");
    EXPECT_EQ(AssetUrl("R/", "https://a/b").fullUrl(), "https://a/b");
    // An address that begins with two slashes and has no scheme counts as whole, too.
    EXPECT_EQ(AssetUrl("R/", "//a/b").fullUrl(), "//a/b");
    // With true as the third argument, two addresses of the same path differ, so such a full
    // address can't serve as a key.
    EXPECT_NE(AssetUrl("R/", "a", true).fullUrl(), AssetUrl("R/", "a", true).fullUrl());
    // The group joins the folder, the part of the name before its underscore and the extension:
    // "ui/panel_top.png" gives "ui_panel_png". "star" has no underscore and is left out, and
    // "readme", with neither folder nor extension, has no group.
    EXPECT_EQ(AssetUrl("", "ui/panel_top.png").resourceGroup(), "ui_panel_png");
    EXPECT_EQ(AssetUrl("", "icons/star.png").resourceGroup(), "icons_png");
    EXPECT_EQ(AssetUrl("", "readme").resourceGroup(), std::nullopt);
}

}  // namespace
}  // namespace model
