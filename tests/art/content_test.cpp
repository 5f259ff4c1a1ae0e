// Everything that the game asks for by name exists. Names in the code count as soon as they are
// written.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <regex>
#include <set>
#include <sstream>

#include "model/games/components/game_component_specification.h"

namespace fs = std::filesystem;

namespace {

const fs::path folder = POMKI_ASSEETS;

const std::set<std::string>& textures() {
    static const std::set<std::string> names = [] {
        std::set<std::string> found;
        for (const auto& file : fs::directory_iterator(folder / "images_rgba")) {
            if (file.path().extension() != ".xml") continue;
            pugi::xml_document atlas;
            atlas.load_file(file.path().c_str());
            for (const auto& region : atlas.document_element()) {
                const std::string name = region.attribute("name").value();
                EXPECT_TRUE(found.insert(name).second) << name << " is in two atlases";
            }
        }
        return found;
    }();
    return names;
}

/// How many pictures a clip has whose names begin so.
int frames(const std::string& prefix) {
    int count = 0;
    for (auto i = textures().lower_bound(prefix); i != textures().end(); ++i, ++count) {
        if (!i->starts_with(prefix)) break;
    }
    return count;
}

std::string read(const fs::path& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

}  // namespace

TEST(Content, EveryBoardObjectHasItsPictures) {
    for (const auto& type : match3::Names<match3::GameComponentType>::all) {
        for (const auto& id : match3::allInnerTypeIDs(type.value)) {
            EXPECT_TRUE(textures().contains("game_match3_" + id)) << id;
        }
    }
}

/// Names that the code puts together need more than the scan below: the clips of hits and growth.
TEST(Content, HitsAndGrowthHaveClips) {
    for (const auto* key : {"item1",
                            "item2",
                            "item3",
                            "item4",
                            "item5",
                            "item6",
                            "boards1",
                            "boards2",
                            "chain1",
                            "chain2",
                            "ice1",
                            "ice2",
                            "stone1",
                            "stone2",
                            "stone3",
                            "ground1",
                            "ground2",
                            "ivy1",
                            "ivy2",
                            "moss",
                            "honey",
                            "thorn",
                            "rabbit_in_bushes1",
                            "rabbit_in_bushes2",
                            "rabbit_in_bushes3",
                            "barbaris_to_2_grow",
                            "barbaris_to_3_grow",
                            "barbaris_to_4_grow",
                            "grow_ivy1",
                            "grow_ivy2"}) {
        EXPECT_GE(frames("game_m3anim_" + std::string(key) + "_"), 8) << key;
    }
    for (const std::string side : {"top", "right", "bottom", "left"}) {
        EXPECT_GE(frames("game_m3anim_grow_" + side + "_moss"), 8) << side;
        EXPECT_GE(frames("game_m3anim_grow_" + side + "_honey"), 8) << side;
    }
}

TEST(Content, TexturesNamedInTheCodeExist) {
    const std::regex name(R"re("((game_match3_|game_m3anim_|ui_anim_|ui_check_|nut_anim_)\w*)")re");
    for (const auto& file : fs::recursive_directory_iterator("src")) {
        if (!file.is_regular_file()) continue;
        const auto code = read(file.path());
        for (std::sregex_iterator i(code.begin(), code.end(), name), end; i != end; ++i) {
            EXPECT_GT(frames((*i)[1]), 0) << (*i)[1] << " in " << file.path();
        }
    }
}

TEST(Content, SkeletonsMoveAsTheCodeExpects) {
    const struct {
        const char* skeleton;
        const char* animation;
        const char* event;
        int levels;
    } cases[]{
        {"match3_bomb", "idle", "", 3},           {"match3_bomb", "active", "", 3},
        {"match3_bomb", "create", "onCreate", 3}, {"match3_bomb", "destroy", "onDestroy", 3},
        {"match3_blender", "idle", "", 0},        {"match3_blender", "active", "", 0},
        {"match3_blender", "landing", "", 0},     {"match3_blender", "destroy", "onDestroy", 0},
        {"match3_spider", "active", "", 2},       {"match3_spider", "attack", "", 2},
        {"match3_spider", "busy", "", 2},         {"match3_spider", "busy2idle", "", 2},
        {"match3_duck", "idle", "", 0},           {"match3_duck", "drunk", "", 0},
        {"match3_frog", "active", "", 0},         {"match3_frog", "jump", "", 0},
        {"match3_frog", "block", "", 0},          {"ui_sun", "idle", "", 0},
        {"effect_portal_offline", "idle", "", 0}, {"effect_portal_offline", "tap", "", 0},
    };
    for (const auto& one : cases) {
        const auto skeleton = nlohmann::json::parse(
            read(folder / "character" / (std::string(one.skeleton) + ".json")));
        for (int level = one.levels ? 1 : 0; level <= one.levels; ++level) {
            const auto name = one.animation + (level ? std::to_string(level) : "");
            const auto& animations = skeleton["animations"];
            ASSERT_TRUE(animations.contains(name)) << one.skeleton << " " << name;
            EXPECT_GT(animations[name]["duration"], 0);
            if (*one.event) {
                EXPECT_EQ(animations[name]["events"][0]["name"], one.event);
            }
        }
    }
}

TEST(Content, SoundsOfTheDataExist) {
    int count = 0;
    for (const char* list : {"data/sounds.xml", "data/characterSounds.xml"}) {
        pugi::xml_document sounds;
        ASSERT_TRUE(sounds.load_file((folder / list).c_str()));
        for (const auto& sound : sounds.document_element().children("Sound")) {
            const auto file = folder / "sounds" / sound.attribute("group").value() /
                              (sound.child_value("resource") + std::string(".mp3"));
            EXPECT_TRUE(fs::exists(file)) << file;
            ++count;
        }
    }
    EXPECT_GT(count, 50);
}
