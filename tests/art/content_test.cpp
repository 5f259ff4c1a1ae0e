// Everything that the game asks for by name exists. A name counts as soon as it is written into
// the code, a layout or a data file: who adds one adds its picture or sound.

#include "content.h"

#include <fnmatch.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <sstream>

#include "match3/components/game_component_specification.h"
#include "match3/notify/game_event.h"

using art::Content;
using art::filesIn;
using art::readFile;

namespace {

// The assets are read when the first test asks for them, not while the program is still setting up
// its globals.
const Content& made() {
    return Content::made();
}

// Comparing with an empty set, instead of asking `empty()`, makes a failure print the missing
// names.
const Content::Names nothing;

}  // namespace

TEST(Content, NamesInTheCodeExist) {
    for (const auto* ending : {".cpp", ".h"}) {
        // A relative folder: the tests have to be run from the directory that holds both "src" and
        // "asseets".
        for (const auto& file : filesIn("src", ending)) {
            EXPECT_EQ(made().missingInCode(readFile(file)), nothing) << file;
        }
    }
}

TEST(Content, NamesInLayoutsExist) {
    for (const auto& file : filesIn("asseets/workspace", ".json")) {
        EXPECT_EQ(made().missingInLayout(readFile(file)), nothing) << file;
    }
}

TEST(Content, NamesInDataExist) {
    for (const auto& file : filesIn("asseets/data", ".xml")) {
        EXPECT_EQ(made().missingInData(readFile(file)), nothing) << file;
    }
}

TEST(Content, ANewNameIsNoticed) {
    // Each case pairs code with the patterns that must be reported, not with the text as written.
    // `FILMS + "hoot_" + level` becomes "*hoot_*", open at both ends. The "owl" beside "ui_owl"
    // isn't reported, because no function takes it and a single word doesn't look like a name. In
    // the last case neither the comment nor the quote in single quotes may upset the scan, or
    // "hen" would be lost.
    const std::pair<const char*, Content::Names> cases[]{
        {R"(getTexture("owl"); getTexture("logo");)", {"owl"}},
        {R"(getImage(big ? "logo" : "game_match3_item");)", {"game_match3_item"}},
        {R"(getImage(format("game_m3anim_owl_%s", n)); getImage(PREFIX + "item1");)",
         {"game_m3anim_owl_*"}},
        {R"(getAnimation(FILMS + "hoot_" + level); getAnimation("nut_anim_");)", {"*hoot_*"}},
        {R"(const char* A[]{"ui_owl", "system_cloud_2", "ui_60", "owl"};)",
         {"ui_owl", "system_cloud_2"}},
        {R"(show("owl.png", "ui_lang_en.png", "ui_lang_" + code + ".png");)", {"owl.png"}},
        {R"(getCharacter("owl"); getDisplayAnimation("bomb"); setSkin("tartan");)",
         {"owl", "tartan"}},
        {R"(playAnimation("hoot" + level, true)->onEvent("onHoot"); playOnce("drunk");)",
         {"hoot*", "onHoot"}},
        {R"(sounds->play("owl_seen", "tree"); sounds->play("button_clicked");)", {"owl_seen"}},
        {"// getTexture(\"owl\")\nif (c == '\"') getTexture(\"hen\");", {"hen"}},
    };
    for (const auto& [code, missing] : cases)
        EXPECT_EQ(made().missingInCode(code), missing) << code;
    // The prefix lies two objects deep, so this also proves that nested parts are searched.
    EXPECT_EQ(made().missingInLayout(R"({"children": [{"textureName": "owl"},
                  {"params": {"skin": {"texturePrefix": "hen_"}}, "textureName": "logo"}]})"),
              (Content::Names{"owl", "hen_"}));
    // One name from an attribute, one from a text and one put together from a sound's group and
    // first resource.
    EXPECT_EQ(made().missingInData(R"(<a icon="owl.png"><b>ui_owl</b>
                  <Sound group="fx"><resource>hoot</resource></Sound></a>)"),
              (Content::Names{"owl.png", "ui_owl", "fx/hoot"}));
}

/// A clip may fade out or blink; but of pictures that differ only by a number, one shows something.
TEST(Content, NoPictureIsBlank) {
    for (const std::string& name : made().blankTextures) {
        // Cuts off the digits at the end: "leaf_08" gives "leaf_". A name without a number stays
        // whole, equals its clip and fails, since no other picture can make up for it.
        const auto clip = name.substr(0, name.find_last_not_of("0123456789") + 1);
        const auto blanks = std::ranges::count_if(
            made().blankTextures, [&](const auto& other) { return other.starts_with(clip); });
        // With 10 pictures 9 may be blank, but not all 10.
        EXPECT_TRUE(clip != name && blanks < made().frames(clip)) << name;
    }
}

TEST(Content, EveryBoardObjectHasItsPictures) {
    for (const auto& type : match3::Names<match3::GameComponentType>::all) {
        for (const auto& id : match3::allInnerTypeIDs(type.value)) {
            // Object pictures are named by the inner ID, so a kind with several IDs needs one for
            // each.
            EXPECT_TRUE(made().textures.contains("game_match3_" + id)) << id;
        }
    }
}

/// What breaks is seen in a film for each of its levels, and heard. Kinds whose end has another
/// picture, or no sound of its own, stand here.
TEST(Content, BoardObjectsBreakInFilmsWithSounds) {
    using enum match3::GameComponentType;
    constexpr match3::GameComponentTypes withOtherPictures = {
        BOMB,     THUNDERBOLT, BLENDER,        TYPED_CELL, BOTTLE_ICE, LADYBUG,
        BARBARIS, CATERPILLAR, CHEST,          TOTEM,      SPIDER,     RADISH,
        FROG,     FROG_FOOD,   RAINBOW_FLOWER, CHAMELEON,  DUCK};
    // Checked in both directions below: a kind listed here must really have no target for its
    // events.
    constexpr match3::GameComponentTypes withoutSound = {BOMB,  TYPED_CELL, BOTTLE_ICE, BARBARIS,
                                                         TOTEM, SPIDER,     RADISH,     FROG};
    for (const auto& kind : match3::Names<match3::GameComponentType>::all) {
        const match3::GameComponentSpecification& rules = match3::specificationOf(kind.value);
        // What nothing destroys needs neither film nor sound.
        if (rules.destroyedBy.empty()) continue;
        const std::string name(kind.name);
        // The list is asked in the loop's condition, so a listed kind skips its films but still
        // comes to the check of its sound.
        for (int level = 1; level <= rules.levelsCount && !withOtherPictures.has(kind.value);
             ++level) {
            // Levels are numbered only when there is more than one: three levels end in 1, 2 and
            // 3, while a single one uses the bare name.
            const std::string film = name + (rules.levelsCount > 1 ? std::to_string(level) : "");
            if (film == "boards3") continue;  // it breaks like the second
            EXPECT_TRUE(made().textures.contains("game_m3anim_" + film + "_08")) << film;
        }
        // Exactly one of the two must hold. A kind without a target fails unless it is listed, and
        // a listed kind fails once it gets a target, so the list can't grow stale.
        EXPECT_NE(match3::find<match3::GameEventTargetType>(name).has_value(),
                  withoutSound.has(kind.value))
            << name;
    }
}

/// Names that the code puts together need more than the scan: the clips of items and growth.
TEST(Content, ItemsAndGrowthHaveClips) {
    for (const auto* key :
         {"item1", "item2", "item3", "item4", "item5", "item6", "barbaris_to_2_grow",
          "barbaris_to_3_grow", "barbaris_to_4_grow", "grow_ivy1", "grow_ivy2"}) {
        // The "_" at the end keeps the clips apart: "item1_" doesn't count pictures of a longer
        // number such as "item10_".
        EXPECT_GE(made().frames("game_m3anim_" + std::string(key) + "_"), 8) << key;
    }
    for (const std::string side : {"top", "right", "bottom", "left"}) {
        // Here the prefix has no "_" at its end, so all pictures that begin with side and material
        // count together.
        EXPECT_GE(made().frames("game_m3anim_grow_" + side + "_moss"), 8) << side;
        EXPECT_GE(made().frames("game_m3anim_grow_" + side + "_honey"), 8) << side;
    }
}

TEST(Content, SkeletonsMoveAsTheCodeExpects) {
    // `levels` tells how many numbered versions an animation has, with 0 for a name without a
    // number. An empty `event` means that none is expected.
    const struct {
        const char* skeleton;
        const char* animation;
        const char* event;
        int levels;
    } cases[]{
        {"match3_bomb", "idle", "", 3},
        {"match3_bomb", "active", "", 3},
        {"match3_bomb", "create", "onCreate", 3},
        {"match3_bomb", "destroy", "onDestroy", 3},
        {"match3_blender", "idle", "", 0},
        {"match3_blender", "active", "", 0},
        {"match3_blender", "landing", "", 0},
        {"match3_blender", "destroy", "onDestroy", 0},
        {"match3_spider", "active", "", 2},
        {"match3_spider", "attack", "", 2},
        {"match3_spider", "busy", "", 2},
        {"match3_spider", "busy2idle", "", 2},
        {"match3_duck", "idle", "", 0},
        {"match3_duck", "drunk", "", 0},
        {"match3_frog", "active", "", 0},
        {"match3_frog", "jump", "", 0},
        {"match3_frog", "block", "", 0},
        {"ui_sun", "idle", "", 0},
        {"effect_portal_offline", "idle", "", 0},
        {"effect_portal_offline", "tap", "", 0},
        {"character_lim_tiny_junior", "win", "", 0},
        {"character_lim_tiny_junior", "lose", "", 0},
    };
    for (const auto& one : cases) {
        const auto skeleton = nlohmann::json::parse(
            readFile(made().folder / "character" / (std::string(one.skeleton) + ".json")));
        // With 3 levels it runs through 1, 2 and 3, so "idle" is looked up as "idle1" to "idle3".
        // With 0 it runs once, for level 0, and adds no number.
        for (int level = one.levels ? 1 : 0; level <= one.levels; ++level) {
            const auto name = one.animation + (level ? std::to_string(level) : "");
            const auto& animations = skeleton["animations"];
            // Has to stop the test, because reading a key that a constant JSON object lacks is
            // undefined.
            ASSERT_TRUE(animations.contains(name)) << one.skeleton << " " << name;
            EXPECT_GT(animations[name]["duration"], 0);
            if (*one.event) {
                // Only the first event of the animation is compared.
                EXPECT_EQ(animations[name]["events"][0]["name"], one.event);
            }
        }
    }
}

/// The pet's forms share the states of one file, and touches know the parts of its body by their
/// names.
TEST(Content, ThePetCanDoWhatItsStatesWant) {
    pugi::xml_document data;
    ASSERT_TRUE(data.load_file("asseets/data/character.xml"));
    const auto root = data.document_element();
    for (const auto& form : root.children("Form")) {
        // Made anew for each form. It counts in how many of the form's skeletons an animation
        // occurs.
        std::map<std::string, int> animations;
        for (const auto& each : form.children("skeleton")) {
            const std::string name = each.child_value();
            const auto skeleton =
                nlohmann::json::parse(readFile(made().folder / "character" / (name + ".json")));
            for (const auto& [animation, keys] : skeleton["animations"].items()) {
                ++animations[animation];
            }
            for (const std::string slot : {"Body", "Head_white", "Ear", "Ear3", "foot", "foot2",
                                           "leg_back_white", "leg_back_white2"}) {
                // Each skeleton must have all of these in its default skin, whichever of the
                // form's states it is used for.
                EXPECT_TRUE(skeleton["skins"]["default"].contains(slot)) << name << " " << slot;
            }
        }
        for (const auto& state : root.children("State")) {
            const std::string animation = state.child_value("animation");
            // Exactly one skeleton may have the animation. With 0 the state couldn't be shown, and
            // with 2 the name wouldn't tell which skeleton is meant. A name not yet in the map
            // reads as 0 and fails.
            EXPECT_EQ(animations[animation], 1) << form.attribute("name").value() << animation;
        }
        for (const auto& colour : root.children("Color")) {
            std::string atlas = form.child_value("atlas");
            // A form whose atlas name has "%s" needs one file for each colour; without it, the
            // same file serves all colours.
            if (const auto at = atlas.find("%s"); at != atlas.npos) {
                atlas.replace(at, 2, colour.attribute("name").value());
            }
            EXPECT_TRUE(exists(made().folder / "character/1x" / (atlas + ".atlas"))) << atlas;
        }
    }
}

/// The board's events and their sounds know each other by name alone.
TEST(Content, TheBoardIsHeard) {
    using Events = match3::Names<match3::GameEventType>;
    using Targets = match3::Names<match3::GameEventTargetType>;
    // These events may go without a sound. All others must be named as a trigger in the sound
    // data.
    const Content::Names neverSent{"show", "pre_drop", "after_drop", "move"};
    pugi::xml_document sounds;
    ASSERT_TRUE(sounds.load_file("asseets/data/sounds.xml"));
    for (const auto& event : Events::all) {
        const std::string trigger(event.name);
        EXPECT_TRUE(made().soundTriggers.contains(trigger) || neverSent.contains(trigger))
            << trigger;
        // Finds the filters of each sound that has this event among its triggers. The name stands
        // in single quotes, so it can't contain one itself.
        const auto query = "//Sound[trigger='" + trigger + "']/filter";
        for (const auto& filter : sounds.select_nodes(query.c_str())) {
            std::istringstream choices(filter.node().child_value());
            // A filter may offer several choices, as in "a|b". Each is tested by itself, so one
            // good choice can't hide a misspelt one.
            for (std::string choice; std::getline(choices, choice, '|');) {
                const auto fits = [&](const auto& target) {
                    // The choice is the pattern and the target's name the text, so "*" in a filter
                    // may cover several targets, but it must fit at least one.
                    return fnmatch(choice.c_str(), std::string(target.name).c_str(), 0) == 0;
                };
                EXPECT_TRUE(std::ranges::any_of(Targets::all, fits)) << trigger << " " << choice;
            }
        }
    }
}
