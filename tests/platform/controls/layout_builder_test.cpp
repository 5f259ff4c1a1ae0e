/*
 * Builds controls from layout descriptions, both JSON given in the tests and compiled sample
 * windows, and checks the resulting objects or the error messages. Pictures supplies textures and
 * one includable layout, while Builder notes the text keys as objects are created. The fixture
 * wraps a bare object into a whole description, so the tests write only the part that matters.
 * Strict mode is a static switch that outlives a test, so whoever turns it on turns it off again.
 */
#include "platform/controls/layout_builder.h"

#include <gtest/gtest.h>

#include "platform/controls/list.h"
#include "platform/core/missing.h"
#include "platform/display/drawing.h"
#include "samples/pause_window.h"
#include "samples/shop_window.h"

namespace {

/// Has every picture but "missing".
class Pictures final : public ILayoutAssets {
public:
    Ref<Texture> getTexture(const std::string& name) override {
        if (!textureExists(name)) throw Error("No texture " + name);
        // The fixed size of 50 by 40 enters into the measures that the tests expect.
        return Texture::empty(50, 40);
    }
    bool textureExists(const std::string& name) override { return name != "missing"; }
    std::vector<Ref<Texture>> getTextures(const std::string&) override {
        return {Texture::empty(10, 10), Texture::empty(10, 10)};
    }
    Ref<LayoutDescription> getExternalData(const std::string& name) override {
        // Other names go to the base class, whose error for "rocket" is expected further down.
        if (name != "box") return ILayoutAssets::getExternalData(name);
        return make<LayoutDescription>(R"({"layout": {"cls": "Quad", "params": {"name": "box"}}})",
                                       name);
    }
};

/// Writes down the keys of the texts.
class Builder final : public LayoutBuilder {
public:
    using LayoutBuilder::LayoutBuilder;
    std::string keys;

protected:
    void created(const LayoutNode& node, Object&) override {
        // Called for each object as it is made; the root and the tag are simply joined, as in
        // "shop@title", with a space after each key.
        if (!node.tag.empty()) keys += textRoot() + node.tag + " ";
    }
};

struct LayoutBuilderTest : testing::Test {
    Ref<DisplayObject> build(const std::string& layout, bool trim = false) {
        const LayoutDescription description("{\"layout\": " + layout + "}", "test");
        return builder->build(description, "test", trim);
    }
    // Gives "none" when nothing was thrown, so a faulty layout that gets built shows up as a wrong
    // message.
    std::string errorOf(const std::string& layout) {
        try {
            build(layout);
        } catch (const Error& error) {
            return error.message();
        }
        return "none";
    }

    const Ref<Builder> builder =
        make<Builder>(make<Pictures>(), File("tests/platform/controls/layouts"));
};

TEST_F(LayoutBuilderTest, BuildsWhatIsDescribed) {
    // In strict mode an unknown property is an error, so this also proves that the builder knows
    // all that the sample uses.
    MissingContent::setStrict(true);
    const auto window = CompiledLayout::build<samples::shop_window>(*builder, "shop");
    MissingContent::setStrict(false);
    EXPECT_EQ(builder->keys, "shop@title ");
    auto& root = dynamic_cast<LayoutGroup&>(*window->clip());
    // No stage is there to lay the window out, so the places below need this call.
    root.validate();
    EXPECT_EQ(root.x(), 0);
    EXPECT_EQ(root.backgroundSkin()->width(), 400);
    TextField* title = window->title();
    EXPECT_EQ(title->text(), "Title");
    EXPECT_EQ(title->color(), 0x6F5239u);
    EXPECT_EQ(title->hAlign(), HorizontalAlign::Left);
    EXPECT_EQ(title->parentBounds(), (Rectangle{100, 10, 200, 60}));
    // 4 + 60 + 16 + 50 wide: the picture between them is left out.
    EXPECT_EQ(root.childByName("row")->parentBounds(), (Rectangle{135, 240, 130, 40}));
    const DisplayObject* box = window->button_buy()->findByName("@bounds");
    EXPECT_EQ(box->parentBounds(), (Rectangle{0, 0, 60, 40}));
    EXPECT_EQ(window->button_close()->scaleWhenDown(), 1);
    EXPECT_EQ(window->button_close()->parent()->numChildren(), 3);
}

TEST_F(LayoutBuilderTest, SkinsShareTheControlsThatTheyAllHave) {
    // Held by the interface that the skins share, while the other window keeps its own type,
    // through which new_ and decor are reached.
    const Ref<samples::I_pause_window> normal =
        CompiledLayout::build<samples::pause_window_normal>(*builder, "pause");
    const auto hard = CompiledLayout::build<samples::pause_window_hard>(*builder, "pause");
    EXPECT_EQ(normal->play()->name(), "#play");
    EXPECT_EQ(hard->new_()->name(), "#new");
    EXPECT_EQ(hard->decor()->name(), "#decor");
    // One builder made both windows, so the key of each is in the list.
    EXPECT_EQ(builder->keys, "pause@title pause@title ");
}

TEST_F(LayoutBuilderTest, TheGamePutsItsClassesInTheirPlace) {
    struct Fancy final : LayoutGroup {
        std::string toString() const override { return "fancy"; }
    };
    // Registering a class under a known name replaces what layouts get for that name.
    builder->classes().add<Fancy>("LayoutGroup");
    EXPECT_EQ(build(R"({"cls": "LayoutGroup"})")->toString(), "fancy");
    // The custom class goes before "cls": a Quad is asked for and a Fancy comes out. The text
    // "null" isn't taken for the name of a class, and something is still built.
    const char* replaced =
        R"({"cls": "Quad", "customParams": {"customComponentClass": "LayoutGroup"}})";
    EXPECT_EQ(build(replaced)->toString(), "fancy");
    EXPECT_TRUE(build(R"({"cls": "Quad", "customParams": {"customComponentClass": "null"}})"));
}

TEST_F(LayoutBuilderTest, TrimsAndIncludes) {
    // Both layouts are built with trimming and have the same two quads, but this one also includes
    // "box". Here x stays 50, and the included object comes after the layout's own children.
    const auto root = cast<Container>(build(R"({"cls": "Container",
        "customParams": {"source": "box"},
        "children": [{"cls": "Quad", "params": {"x": 20, "y": 9}}, {"cls": "Quad", "params": {"x": 50, "y": 5}}]})",
                                            true));
    EXPECT_EQ(root->childAt(1)->x(), 50);
    EXPECT_EQ(root->childAt(2)->name(), "box");
    root->removeChildAt(2);
    const auto trimmed = cast<Container>(build(R"({"cls": "Container",
        "children": [{"cls": "Quad", "params": {"x": 20, "y": 9}}, {"cls": "Quad", "params": {"x": 50, "y": 5}}]})",
                                               true));
    // Without the included box the quads move to the origin: the smallest x is 20 and the smallest
    // y is 5, so 9 becomes 4 and 50 becomes 30.
    EXPECT_EQ(trimmed->childAt(0)->y(), 4);
    EXPECT_EQ(trimmed->childAt(1)->x(), 30);
}

TEST_F(LayoutBuilderTest, NothingStaysBehindWhenAControlGoes) {
    useFonts();
    // Made before the counting starts, so the stage itself is in both counts.
    const auto stage = make<Stage>(1000, 1000);
    for (const char* cls : {"LayoutGroup", "ContainerButton", "TextureButton", "Scroller", "List",
                            "SpinnerList", "GroupedList", "PickerList", "CheckBox", "Radio",
                            "InputField", "TextArea", "ProgressView"}) {
        // The reference to the control ends with the inner block. Any object that is alive after
        // it and wasn't before is held by something that should have let go.
        const int before = Object::livingCount();
        {
            const Ref<DisplayObject> control = build("{\"cls\": \"" + std::string(cls) + "\"}");
            control->setWidth(300);
            control->setHeight(300);
            // Lists get some items, so that their rows are created and have to go as well.
            if (auto* list = dynamic_cast<List*>(control.get())) {
                list->setItems(make<ArrayList>(std::vector<Value>{"a", "b", "c"}));
            }
            stage->addChild(control);
            // Touched and ticked while on the stage, since a press or an animation could also keep
            // a control alive.
            stage->touchBegan(1, {20, 20});
            stage->advanceTime(0.01);
            stage->touchEnded(1, {20, 20});
            stage->advanceTime(0.01);
            control->removeFromParent(true);
        }
        // Clears the stage of whatever else was put on it; the hover and the tick then let it drop
        // what it remembers of the touches before the count is compared.
        stage->removeChildren();
        stage->mouseHovers({0, 0});
        stage->advanceTime(0.01);
        EXPECT_EQ(Object::livingCount(), before) << cls;
    }
}

TEST_F(LayoutBuilderTest, SaysWhatIsWrong) {
    // Each pair is a layout and the exact message it must give. These are errors even with strict
    // mode off, including the unknown "lft" in the layout data. "AnchorLayout" is a known class
    // but no display object, so it gets a message other than that of the unknown "Rocket".
    const std::pair<const char*, const char*> cases[] = {
        {"[]", "test: an object of a layout is missing"},
        {R"({"params": {}})", "test: an object has no \"cls\""},
        {R"({"cls": "Rocket"})", "Layouts know no class \"Rocket\""},
        {R"({"cls": "Image", "textureName": "missing"})", "No texture missing"},
        {R"({"cls": "Quad", "children": [{"cls": "Quad"}]})", "\"Quad\" can't have children"},
        {R"({"cls": "AnchorLayout"})", "\"AnchorLayout\" can't be seen"},
        {R"({"cls": "SlicedImage", "textureName": "a"})",
         "There is no picture with a \"scaleRatio\""},
        {R"({"cls": "Container", "customParams": {"source": "rocket"}})",
         "External resource rocket not found"},
        {R"({"cls": "Quad", "params": {"layoutData": {"lft": 1}}})", "Layouts know no \"lft\""},
    };
    for (const auto& [layout, error] : cases) EXPECT_EQ(errorOf(layout), error) << layout;
    // Only the misspelt property needs strict mode. It is turned off again for the tests that
    // follow.
    MissingContent::setStrict(true);
    EXPECT_EQ(errorOf(R"({"cls": "Quad", "params": {"lenght": 1}})"),
              "Missing property Quad.lenght");
    MissingContent::setStrict(false);
}

}  // namespace
