#include "platform/display/skeleton.h"

#include <gtest/gtest.h>

#include "platform/core/missing.h"
#include "platform/display/painter.h"

namespace {

using Log = std::vector<std::string>;

constexpr std::string_view REGIONS = R"(
<TextureAtlas>
  <SubTexture name="square" x="0" y="0" width="20" height="20"/>
  <SubTexture name="trimmed" x="50" y="0" width="10" height="20" frameX="-10" frameY="0" frameWidth="20" frameHeight="20"/>
</TextureAtlas>)";

Ref<TextureAtlas> atlas() {
    return make<TextureAtlas>(Texture::fromPicture(Picture(100, 100)), REGIONS, "regions.xml");
}

constexpr std::string_view FIGURE = R"({
  "bones": [
    {"name": "root"},
    {"name": "arm", "parent": "root", "x": 100, "turn": 90},
    {"name": "hand", "parent": "arm", "x": 50}
  ],
  "slots": [
    {"name": "body", "bone": "root", "attachment": "whole"},
    {"name": "glow", "bone": "root", "additive": true, "colour": "FF000080"},
    {"name": "palm", "bone": "hand", "attachment": "open"}
  ],
  "skins": {
    "default": {
      "body": {"whole": {"region": "square"}},
      "glow": {"light": {"region": "square", "scaleX": 2}},
      "palm": {"open": {"region": "trimmed"}, "shut": {"region": "square"}}
    },
    "winter": {"palm": {"open": {"region": "square", "x": 5}}}
  },
  "animations": {
    "wave": {
      "duration": 1,
      "bones": {
        "arm": {
          "turn": [{"time": 0, "angle": 0, "ease": "linear"}, {"time": 1, "angle": -90}],
          "scale": [{"time": 0, "x": 1, "y": 1}, {"time": 0.5, "x": 2, "y": 1, "ease": "step"}, {"time": 1}]
        }
      },
      "slots": {
        "glow": {
          "attachment": [{"time": 0.25, "name": "light"}, {"time": 0.75, "name": null}],
          "colour": [{"time": 0, "colour": "FF0000FF"}]
        }
      },
      "order": [{"time": 0.5, "slots": ["palm", "glow", "body"]}],
      "events": [{"time": 0, "name": "start"}, {"time": 0.5, "name": "half"}, {"time": 1, "name": "end"}]
    },
    "pose": {"bones": {"arm": {"move": [{"time": 0, "x": 10, "y": 0}]}}},
    "vanish": {"bones": {"root": {"scale": [{"time": 0, "x": 0, "y": 0}]}}}
  }
})";

Ref<SkeletonData> figure() {
    return make<SkeletonData>(FIGURE, atlas(), "figure.json");
}

struct SkeletonTest : testing::Test {
    SkeletonTest() {
        skeleton->completed.add(nullptr, [this] { log.push_back("completed"); });
        skeleton->happened.add(nullptr, [this](const std::string& name) { log.push_back(name); });
    }
    void TearDown() override { MissingContent::setStrict(false); }
    Point at(const char* bone, const Point& point = {}) const {
        return skeleton->bone(skeleton->data().boneNamed(bone)).apply(point);
    }
    bool hits(const char* slot, const Point& point) const {
        return skeleton->slotCovers(skeleton->data().slotNamed(slot), point);
    }
    const Ref<Skeleton> skeleton = make<Skeleton>(figure());
    Log log;
};

#define EXPECT_AT(found, expected)                   \
    EXPECT_NEAR((found).x, Point(expected).x, 1e-9); \
    EXPECT_NEAR((found).y, Point(expected).y, 1e-9)

TEST_F(SkeletonTest, MovesItsBones) {
    EXPECT_AT(at("hand"), (Point{100, 50}));
    skeleton->play("wave", false);
    skeleton->advanceTime(0);
    EXPECT_AT(at("hand"), (Point{100, 50}));
    skeleton->advanceTime(0.5);
    EXPECT_AT(at("hand"), (Point{100 + 100 * std::sqrt(0.5), 100 * std::sqrt(0.5)}));
    skeleton->advanceTime(5);
    EXPECT_AT(at("hand"), (Point{150, 0}));

    skeleton->play("pose", true);
    EXPECT_AT(at("hand"), (Point{150, 0}));
    skeleton->advanceTime(0);
    EXPECT_AT(at("hand"), (Point{110, 50}));
}

TEST_F(SkeletonTest, TellsWhatHappens) {
    struct Case {
        const char* what;
        const char* animation;
        bool loop;
        std::vector<double> ticks;
        Log expected;
    };
    const Case cases[] = {
        {"at once", "wave", false, {0}, {"start"}},
        {"once", "wave", false, {0, 0.5, 0.5, 0.5}, {"start", "half", "end", "completed"}},
        {"in every round",
         "wave",
         true,
         {0.75, 0.5, 0.75},
         {"start", "half", "end", "completed", "start", "half", "end", "completed", "start"}},
        {"several rounds in one tick",
         "wave",
         true,
         {2.25},
         {"start", "half", "end", "completed", "start", "half", "end", "completed", "start"}},
        {"a single pose", "pose", true, {0, 0.5, 0.5}, {"completed", "completed"}},
        {"a single pose once", "pose", false, {0, 0.5, 0.5}, {"completed"}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        log.clear();
        skeleton->play(each.animation, each.loop);
        for (const double tick : each.ticks) skeleton->advanceTime(tick);
        EXPECT_EQ(log, each.expected);
    }
    log.clear();
    skeleton->setTimeScale(2);
    skeleton->play("wave", false);
    skeleton->advanceTime(0.5);
    EXPECT_EQ(log.back(), "completed");
}

TEST_F(SkeletonTest, PlaysSomethingElseFromItsOwnHandlers) {
    const Slot slot = skeleton->happened.add(nullptr, [&](const std::string& name) {
        if (name != "half") return;
        skeleton->play("pose", true);
        skeleton->advanceTime(0);
    });
    skeleton->play("wave", true);
    skeleton->advanceTime(3);
    EXPECT_EQ(log, (Log{"start", "half"}));
    EXPECT_EQ(skeleton->animation(), "pose");
    EXPECT_AT(at("hand"), (Point{110, 50}));
}

TEST_F(SkeletonTest, IsHitWhereItsSlotsShow) {
    // The palm's picture is the right half of a square, turned by a quarter.
    EXPECT_TRUE(hits("palm", {95, 55}));
    EXPECT_FALSE(hits("palm", {95, 45}));
    EXPECT_TRUE(skeleton->covers({0, 0}));
    EXPECT_FALSE(skeleton->covers({50, 0}));
    EXPECT_FALSE(skeleton->slotCovers(-1, {0, 0}));
    EXPECT_FALSE(hits("glow", {0, 0}));

    const Rectangle bounds = skeleton->ownBounds();
    EXPECT_AT((Point{bounds.x, bounds.y}), (Point{-10, -10}));
    EXPECT_AT((Point{bounds.right(), bounds.bottom()}), (Point{110, 60}));

    skeleton->setSkin("winter");
    EXPECT_TRUE(hits("palm", {95, 50}));
    skeleton->setSkin("none such");
    EXPECT_FALSE(hits("palm", {95, 45}));
    EXPECT_TRUE(hits("body", {0, 0}));

    skeleton->play("vanish", true);
    skeleton->advanceTime(0);
    EXPECT_FALSE(skeleton->covers({50, 0}));
}

/// Notes what is drawn.
class Notes final : public Painter {
public:
    struct Mesh {
        const Texture* texture;
        std::vector<Vertex> vertices;
        uint32_t rgb;
        double alpha;
        BlendMode mode;
    };
    void picture(const Texture*, const Rectangle&, uint32_t, const Rectangle&) override {}
    void mesh(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t>,
              uint32_t rgb, double alpha) override {
        meshes.push_back({texture, {vertices.begin(), vertices.end()}, rgb, alpha, blendMode()});
    }
    void letters(GpuTexture&, double, std::span<const Letter>, const Ink&) override {}
    void pushMask(DisplayObject&, const Matrix&) override {}
    void popMask() override {}
    void pushPixelMask(DisplayObject&, const Matrix&) override {}
    void popPixelMask() override {}

    std::vector<Mesh> meshes;
};

TEST_F(SkeletonTest, IsDrawnInFewCalls) {
    Notes rest;
    rest.draw(*skeleton);
    ASSERT_EQ(rest.meshes.size(), 1u);
    EXPECT_EQ(rest.meshes[0].vertices.size(), 8u);
    // The trimmed picture begins at (50, 0) of 100.
    const Vertex& corner = rest.meshes[0].vertices[4];
    EXPECT_NEAR(corner.u, 0.5, 1e-6);
    EXPECT_NEAR(corner.x, 110, 1e-4);

    skeleton->play("wave", false);
    skeleton->advanceTime(0.5);
    Notes lit;
    lit.draw(*skeleton);
    ASSERT_EQ(lit.meshes.size(), 3u);
    EXPECT_EQ(lit.meshes[1].mode, BlendMode::Additive);
    EXPECT_EQ(lit.meshes[1].rgb, 0xFF0000u);
    EXPECT_EQ(lit.meshes[1].alpha, 1);
    EXPECT_EQ(lit.meshes[2].mode, BlendMode::Normal);
    EXPECT_NEAR(lit.meshes[2].vertices[0].x, -10, 1e-4);  // now the body is on top

    // It rests when it is over: nothing is drawn anew.
    skeleton->advanceTime(1);
    const uint64_t before = DisplayObject::changes();
    skeleton->advanceTime(1);
    EXPECT_EQ(DisplayObject::changes(), before);
}

TEST_F(SkeletonTest, BendsMeshesWithTheirBones) {
    const auto data = make<SkeletonData>(R"({
      "bones": [{"name": "a"}, {"name": "b", "parent": "a", "x": 100}],
      "slots": [{"name": "rope", "bone": "a", "attachment": "rope"}],
      "skins": {"default": {"rope": {"rope": {"region": "square",
        "points": [[0, 0, 0, 0], [50, 0, 1, 0], [100, 10, 1, 1]], "triangles": [0, 1, 2],
        "weights": [[["a", 1]], [["a", 0.5], ["b", 0.5]], [["b", 1]]]}}}},
      "animations": {"lift": {"bones": {"b": {"move": [{"time": 0, "x": 0, "y": 40}]}}}}
    })",
                                         atlas(), "rope.json");
    const auto rope = make<Skeleton>(data);
    rope->play("lift", false);
    rope->advanceTime(0);
    Notes notes;
    notes.draw(*rope);
    const std::vector<Vertex>& points = notes.meshes.at(0).vertices;
    EXPECT_EQ(points[0].y, 0);
    EXPECT_EQ(points[1].y, 20);
    EXPECT_EQ(points[2].y, 50);
    EXPECT_NEAR(points[2].u, 0.2, 1e-6);
}

TEST_F(SkeletonTest, StandsInForWhatIsMissing) {
    const auto standIn = make<Skeleton>(SkeletonData::missing("character_nobody"));
    EXPECT_FALSE(standIn->ownBounds().empty());
    skeleton->play("dance", false);
    skeleton->advanceTime(0.5);
    EXPECT_TRUE(log.empty());
    skeleton->advanceTime(0.5);
    EXPECT_EQ(log, Log{"completed"});

    MissingContent::setStrict(true);
    EXPECT_THROW(skeleton->play("dance", false), MissingContent);
    EXPECT_THROW(SkeletonData::missing("character_nobody"), MissingContent);
}

TEST(SkeletonData, NamesTheFileAndTheFault) {
    const std::pair<std::string, const char*> cases[] = {
        {"{", "bad.json: JSON: unexpected end"},
        {"{}", "bad.json: no \"bones\""},
        {R"({"bones": [{"name": 3}]})", "bad.json, bones, 0, name: not a text"},
        {R"({"bones": [{"name": "a", "parent": "b"}]})",
         "bad.json, bones, 0, parent: there is no bone \"b\""},
        {R"({"bones": [{"name": "a"}], "slots": [{"name": "s", "bone": "a", "attachment": "x"}]})",
         "bad.json, slots, 0, attachment: slot \"s\" has no attachment \"x\""},
        {R"({"bones": [{"name": "a"}], "animations": {"go": {"bones": {"a": {"turn": [{"time": 1}, {"time": 0}]}}}}})",
         "bad.json, animations, go, bones, a, turn, 1: keys go forward in time"},
    };
    for (const auto& [json, expected] : cases) {
        SCOPED_TRACE(json);
        try {
            const auto data = make<SkeletonData>(json, atlas(), "bad.json");
            ADD_FAILURE();
        } catch (const DataError& error) {
            EXPECT_EQ(error.message(), expected);
        }
    }
}

}  // namespace
