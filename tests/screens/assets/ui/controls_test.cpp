/*
 * Checks the controls that screens are put together from: texts, prices, shaped pictures, tabs,
 * sliding panels and layered scenes. Controls are added to a stage that the fixture makes anew for
 * each test, then driven by setters, touches or a clock moved by hand. Several of them find their
 * parts by the names of their children, so the names given to add and addBox decide what is shown.
 * Sizes and places are settled by validate, which has to run before they are read or touched.
 */
#include <gtest/gtest.h>

#include "platform/controls/scroller.h"
#include "platform/core/encoding/json.h"
#include "platform/display/box.h"
#include "platform/display/drawing.h"
#include "screens/assets/ui/groups.h"
#include "screens/assets/ui/image_with_shape.h"
#include "screens/assets/ui/paralax_layout.h"
#include "screens/assets/ui/prices.h"
#include "screens/assets/ui/tabs_group.h"
#include "screens/assets/ui/text_fields.h"
#include "utils/errors.h"

namespace assets {
namespace {

using model::price::Currency;
using model::price::NoSell;
using model::price::SimplePrice;
using Names = std::vector<std::string>;

struct ControlsTest : testing::Test {
    void SetUp() override { useFonts(); }

    // The new child is owned by its parent once the local Ref is gone, so the returned pointer is
    // good only as long as the parent keeps the child.
    template <class T, class... Args>
    static T* add(Container& parent, const std::string& name, Args&&... arguments) {
        const Ref<T> child = make<T>(std::forward<Args>(arguments)...);
        child->setName(name);
        parent.addChild(child);
        return child.get();
    }
    // Looks at direct children only, in their order, and does not ask whether the parent itself is
    // visible.
    static Names visibleIn(const Container& parent) {
        Names names;
        for (const auto& each : parent.children()) {
            if (each->visible()) names.push_back(each->name());
        }
        return names;
    }
    // The finger slips by 3 and 2 before it lifts, which must still count as a tap. Validating
    // first puts the controls where the touch will look for them.
    void tap(const Point& place) {
        stage->validate();
        stage->touchBegan(1, place);
        stage->touchMoved(1, place + Point{3, 2});
        stage->touchEnded(1, place + Point{3, 2});
    }

    const Ref<Stage> stage = make<Stage>(2000, 1000);
};

// ---- Texts.

/// Shows the "amount" of its environment behind a word.
class Counting final : public ITextItem, public ObservableObject {
public:
    void setWord(const std::string& word) {
        word_ = word;
        notifyAll();
    }

private:
    // Without an environment the word stands alone; with an amount of 1 it gives "nuts 1".
    std::string renderIn(const Object* env, std::optional<std::string_view>) const override {
        return word_ + (env ? env->getProperty("amount").toText() : "");
    }
    std::string word_ = "nuts ";
};

class Amount final : public ObservableObject {
public:
    // The assignment is done before notify is entered, so a listener that reads the property back
    // gets the new amount.
    void set(int amount) { notify("amount", amount_ = amount); }
    Value getProperty(std::string_view) const override { return amount_; }

private:
    int amount_ = 1;
};

TEST_F(ControlsTest, ALiveTextGoesBeforeThePlainOneAndIsFollowed) {
    auto* field = add<LocalizableTextField>(*stage, "", 200, 100);
    const auto text = make<Counting>();
    const auto env = make<Amount>();
    field->setLocalizable("text", text);
    field->setTextEnv(env);
    // The plain text is kept but not shown while a live one is set, so text() and shownText()
    // differ.
    field->setText("plain");
    EXPECT_EQ(field->shownText(), "nuts 1");
    EXPECT_EQ(field->text(), "plain");
    // The field follows two sources, the environment and the text itself, and a change in either
    // must redraw it.
    env->set(2);
    EXPECT_EQ(field->shownText(), "nuts 2");
    text->setWord("Nüsse ");
    EXPECT_EQ(field->shownText(), "Nüsse 2");

    // Null takes the live text off and ends the listening: the next word must change nothing, and
    // the plain text comes back.
    field->setLocalizableText(nullptr);
    text->setWord("noix ");
    EXPECT_EQ(field->shownText(), "plain");
    // The field has a place for "text" only; another name is an error and not silently ignored.
    EXPECT_THROW(field->setLocalizable("label", text), Error);
}

TEST_F(ControlsTest, AGroupGivesItsTextToTheFieldsInside) {
    auto* group = add<TextFieldGroup>(*stage, "");
    auto* shadow = add<LocalizableTextField>(*group, "", 200, 100);
    // Stands between the two fields to show that the group passes over children that are no text
    // fields.
    addBox(*group, "picture");
    auto* face = add<LocalizableTextField>(*group, "", 200, 100);
    group->setLocalizableText(make<Counting>());
    group->setTextEnv(make<Amount>());
    EXPECT_EQ(shadow->shownText(), "nuts 1");
    EXPECT_EQ(face->shownText(), "nuts 1");
    EXPECT_EQ(group->localizableText(), face->localizableText());
}

// ---- Prices and shapes.

TEST_F(ControlsTest, AButtonSaysWhatItCostsAndCatchesFingersThatSlip) {
    auto* button = add<CurrencyButton>(*stage, "");
    // Both backgrounds start visible; the currency of the price decides which of them stays.
    addBox(*button, "common_background", 0, 0, 300, 100);
    addBox(*button, "special_background", 0, 0, 300, 100);
    auto* amount = add<LocalizableTextField>(*button, "priceText", 200, 100);
    button->setPrice(make<SimplePrice>(Currency::SPECIAL, 250));
    EXPECT_EQ(visibleIn(*button), (Names{"special_background", "priceText"}));
    EXPECT_EQ(amount->text(), "250");

    int clicks = 0;
    button->clicked.add(nullptr, [&] { ++clicks; });
    // The button is 300 wide and 100 high. Touches at a height of 160 and 195 lie below it and
    // still count, while 220 is too far. To the right there is no such margin: 320 misses.
    const std::pair<Point, int> taps[] = {
        {{150, 50}, 1}, {{150, 160}, 1}, {{150, 195}, 1}, {{150, 220}, 0}, {{320, 50}, 0}};
    for (const auto& [place, expected] : taps) {
        tap(place);
        // Reads the counter and sets it back to 0, so a click too many is charged to its own
        // place.
        EXPECT_EQ(std::exchange(clicks, 0), expected) << place.x << " " << place.y;
    }
    // A locked button gives up its margin: the height of 160, which clicked above, now hits
    // nothing.
    button->lockByTutorial();
    EXPECT_EQ(button->hitTest({150, 160}), nullptr);
}

TEST_F(ControlsTest, WhatIsNotForSaleShowsNoPrice) {
    auto* view = add<PriceView>(*stage, "");
    auto* icons = add<Container>(*view, "currency");
    addBox(*icons, "common_background");
    addBox(*icons, "special_background");
    auto* amount = add<LocalizableTextField>(*view, "value", 200, 100);
    view->setPriceValue(make<SimplePrice>(Currency::COMMON, 7));
    EXPECT_EQ(visibleIn(*icons), Names{"common_background"});
    EXPECT_EQ(amount->text(), "7");
    // Set after a real price on purpose: both the icon and the number left from before have to go.
    view->setPriceValue(NoSell::INSTANCE);
    EXPECT_EQ(visibleIn(*icons), Names{});
    EXPECT_EQ(amount->text(), "");
}

TEST_F(ControlsTest, APictureIsTouchedWithinItsShape) {
    // A roof: wide below, pointed at half a width above.
    const auto shapes = make<ShapesList>(parseJson(R"({"rigidBodies": [
        {"name": "roof", "origin": {"x": 0, "y": 0}, "shapes": [{"vertices": [
            {"x": 0, "y": 0}, {"x": 1, "y": 0}, {"x": 0.5, "y": 0.5}]}]}]})"));
    // Each call makes a fresh picture of 200 by 100 and gives it the shape listed under its name,
    // if there is one.
    const auto hit = [&](const char* name, const Point& place) {
        const auto image = make<ImageWithShape>(Texture::empty(200, 100), name);
        image->takeShape(*shapes);
        return image->hitTest(place) != nullptr;
    };
    // Shapes are measured in widths of the picture, with y going up from its lower edge. The point
    // 100, 10 becomes 0.5, 0.45, just under the tip. The point 15, 95 becomes 0.075, 0.025, inside
    // the left corner, but 15, 10 becomes 0.075, 0.45, which is above the slope.
    EXPECT_TRUE(hit("roof", {100, 10}));
    EXPECT_TRUE(hit("roof", {15, 95}));
    EXPECT_FALSE(hit("roof", {15, 10}));
    // No shape is listed for "wall", so its whole rectangle takes the touch.
    EXPECT_TRUE(hit("wall", {15, 10}));
}

// ---- Groups.

TEST_F(ControlsTest, OneTabIsSelectedOrNone) {
    auto* group = add<TabsGroup>(*stage, "");
    std::vector<int> told;
    group->indexChanged.add(nullptr, [&](TabsGroup&, int index) { told.push_back(index); });
    std::vector<TabButton*> tabs;
    for (int i = 0; i < 3; ++i) {
        tabs.push_back(add<TabButton>(*group, "", Texture::empty(100, 100)));
        // The tabs are 100 wide and start at 0, 200 and 400, so a tap at 250 lands on the second.
        tabs.back()->setX(i * 200);
    }
    // A tab inside a nested container does not belong to the group, which is why index 3 is out of
    // range below.
    add<TabButton>(*add<Container>(*group, "deeper"), "")->setY(500);
    EXPECT_TRUE(tabs[0]->selected());

    tap({250, 50});
    tap({250, 50});
    EXPECT_TRUE(!tabs[0]->selected() && tabs[1]->selected() && tabs[1]->down());
    tabs[1]->setAutoToggle(true);
    tap({250, 50});
    group->setIndex(2);
    group->setIndex(0);
    // The first tab added is selected at once and gives 0. The first tap gives 1, and the second,
    // on the selected tab, gives nothing. With auto toggle on, the third tap clears the selection,
    // told as -1. The two calls of setIndex give 2 and 0.
    EXPECT_EQ(told, (std::vector{0, 1, -1, 2, 0}));

    EXPECT_THROW(group->getTabByIndex(3), RangeError);
    // A refused index must leave the selection as it was.
    EXPECT_THROW(group->setIndex(3), RangeError);
    EXPECT_EQ(group->index(), 0);
}

TEST_F(ControlsTest, ALabeledGroupShowsWhatIsNamed) {
    auto* group = add<LabeledLayoutGroup>(*stage, "");
    for (const char* name : {"easy", "hard"}) addBox(*group, name);
    EXPECT_TRUE(group->showChild("hard"));
    EXPECT_EQ(visibleIn(*group), Names{"hard"});
    // An unknown name does not keep the last child on show but hides it too.
    EXPECT_FALSE(group->showChild("special"));
    EXPECT_EQ(visibleIn(*group), Names{});
}

TEST_F(ControlsTest, AShownPanelKeepsToItsEdgeWhenItGrows) {
    // The points are counted in widths of the panel: at the end it lies one width to the left of
    // its origin, so its right edge is at 0.
    const auto fromRight = make<IPointInRectByRatio>(Point{0, 0}, Point{-1, 0}, easing::linear);
    auto* group = add<PresentationGroup>(*stage, "");
    auto* panel = add<LayoutGroup>(*group, "");
    Box* amount = addBox(*panel, "", 0, 0, 100, 100);
    // With true the panel jumps to its end point, so the clock never has to move. A width of 250
    // then has to put it at -250 to keep the right edge in place.
    group->initPresentation(make<Clock>(), fromRight, 0.4)->show(true);
    amount->setWidth(250);
    stage->validate();
    EXPECT_EQ(panel->x(), -250);
}

TEST_F(ControlsTest, APanelSlidesInTurnsBackAndEndsWhenItHasHidden) {
    const auto fromLeft = make<IPointInRectByRatio>(Point{-1, 0}, Point{0, 0}, easing::linear);
    auto* group = add<PresentationGroup>(*stage, "");
    // Held by a Ref, because the panel is asked at the end whether it was disposed, when the group
    // may have let it go.
    const Ref<Box> panel = addBox(*group, "", 0, 0, 100, 100);
    const auto clock = make<Clock>();
    const auto presentation = group->initPresentation(clock, fromLeft, 0.4);
    // A group takes one presentation only; a second is refused.
    EXPECT_THROW(group->initPresentation(clock, fromLeft, 0.4), IllegalOperationError);
    for (int i = 0; i < 2; ++i) clock->advanceTime(0.1);
    EXPECT_FALSE(panel->visible());

    presentation->setVisible(true);
    // Half of the 0.4 has passed, so a panel 100 wide is halfway between -100 and 0.
    clock->advanceTime(0.2);
    EXPECT_TRUE(panel->visible());
    EXPECT_NEAR(panel->x(), -50, 1e-6);
    presentation->setVisible(false);
    // Only one of the two ticks moves the panel: 0.1 of 0.4 is a quarter of the way, from -50 to
    // -75.
    for (int i = 0; i < 2; ++i) clock->advanceTime(0.1);  // it rests for a tick at the turn
    EXPECT_NEAR(panel->x(), -75, 1e-6);
    presentation->show(true);
    EXPECT_EQ(panel->x(), 0);

    int ends = 0;
    presentation->releaseOnHide(true, [&] { ++ends; });
    presentation->show();
    clock->advanceTime(0.3);
    EXPECT_EQ(ends, 0);
    // Runs on for longer than the slide takes, to show that the end is told once and not at each
    // later tick.
    for (int i = 0; i < 3; ++i) clock->advanceTime(0.3);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(panel->disposed());
}

TEST_F(ControlsTest, LayersOfASceneMoveEachAtItsOwnSpeed) {
    auto* scene = add<Scroller>(*stage, "");
    scene->setWidth(2000);
    scene->setHeight(1000);
    scene->setLayout(make<ParalaxLayout>());
    // At 4000 this is the widest layer and sets the scroll range: 4000 less the 2000 of the view
    // leaves 2000.
    const Box* near = addBox(*scene, "", 0, 0, 4000, 1000);
    auto* far = add<Container>(*scene, "still empty");
    const Box* sun = addBox(*scene, "", 0, 0, 1500, 400);
    stage->validate();
    Box* hills = addBox(*far, "", 0, 0, 3000, 1000);
    scene->setScrollX(1000);
    stage->validate();
    // Halfway through the range each layer has shown half of its own surplus. The far one has 3000
    // - 2000 = 1000, so it is moved by 1000 - 500 = 500. The sun is 500 narrower than the view,
    // which gives 1000 + 250 = 1250, and its height of 400 is centred at 300.
    EXPECT_EQ(near->x(), 0);
    EXPECT_EQ(far->x(), 500);
    EXPECT_EQ(sun->x(), 1250);
    EXPECT_EQ(sun->y(), 300);

    // Doubling the hills would make the surplus 4000 and the place -2000. The layer still counts
    // with the 3000 it had when it was first filled, which gives 2000 - 1000.
    hills->setScaleX(2);
    scene->setScrollX(2000);
    stage->validate();
    EXPECT_EQ(far->x(), 1000) << "it keeps its first size";
}

}  // namespace
}  // namespace assets
