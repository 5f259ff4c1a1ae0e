/*
 * Looks at the views of board objects themselves: which pictures they show for a state, and how
 * they change when that state does. show() opens a quiet board with one thing on it and returns
 * its view, and picturesOf() turns the visible part of the display tree into a string, so that a
 * whole look can be compared in one line. The later tests set states on a view directly and follow
 * its callbacks and sounds, because several changes may be asked for before the first one has been
 * played.
 */
#include "board/animations/motion_test.h"
#include "board/components/barriers/typed_cell_view.h"
#include "board/components/creatures/chameleon_view.h"
#include "board/components/creatures/duck_view.h"
#include "board/components/creatures/spider_view.h"
#include "board/components/game_component_view_type.h"

namespace view::games {
namespace {

class ComponentViewsTest : public MotionTest {
protected:
    /// Opens a quiet board with that thing on it.
    template <class View = GameComponentView>
    View& show(const std::string& thing) {
        open(boardWith(thing));
        // The thing may consist of several components, as in "3+typed_cell_silver"; the view
        // wanted is that of the last one. A view of another class throws std::bad_cast.
        return dynamic_cast<View&>(*cellView(1, 1).componentsViews().back());
    }

    /// What can be seen of it, from the lowest, without what all names begin with.
    static std::string picturesOf(const DisplayObject& object) {
        // An invisible container hides its children too, so the walk stops here.
        if (!object.visible()) return "";
        const auto* container = dynamic_cast<const Container*>(&object);
        // The literal's size counts its closing zero, hence the - 1: 12 characters go.
        // "game_m3anim_" is just as long, so films lose their beginning as well, and
        // "game_match3_stone3" gives "stone3 ".
        if (!container) return object.name().substr(std::size("game_match3_") - 1) + " ";
        std::string all;
        for (const Ref<DisplayObject>& each : container->children()) all += picturesOf(*each);
        return all;
    }
};

TEST_F(ComponentViewsTest, EveryVariantOfEveryKindIsAStillPictureInTheEditor) {
    open(boardWith("3"));
    GameField field;
    // A field of its own with a single cell, apart from the opened level, takes each variant in
    // turn.
    field.generateCells(*test::levelOf("."));
    for (const auto& [type, name] : Names<GameComponentType>::all) {
        for (const std::string& id : allInnerTypeIDs(type)) {
            SCOPED_TRACE(id);
            GameComponentParams params = paramsOf(id);
            // No level can hide these under grass.
            constexpr SetOf<HiddenObjectType> never = {HiddenObjectType::THUNDERBOLT,
                                                       HiddenObjectType::ITEM};
            if (never.has(params.hiddenObjectType)) continue;
            params.cells = getAllCellsForBaseComponentCell({0, 0}, params);
            const Ref<GameComponent> object = createComponentInstance(nullptr, params);
            // The object is in its cell before its view is made, as it would be in a level.
            field.getCell(0, 0).insertComponent(object, 0);
            const Ref<GameComponentView> view = GameComponentViewType::of(type).componentViewClass(
                {object, object->level(), factory().resourceManager(), nullptr});
            EXPECT_FALSE(view->ownBounds().empty());
            EXPECT_EQ(view->defaultAnimation(), nullptr);
            // A released view has to show nothing, whichever kind it was.
            view->release();
            EXPECT_EQ(picturesOf(*view), "");
            // The cell is used again for the next variant, which would otherwise lie on top of
            // this one.
            field.getCell(0, 0).removeComponent(*object);
        }
    }
}

TEST_F(ComponentViewsTest, ShowWhatTheirObjectsAreWhenTheLevelBegins) {
    const std::pair<const char*, const char*> cases[] = {
        {".+stone3", "stone3 "},
        {"3+typed_cell_silver", "typed_cell_gold typed_cell_silver "},
        {".+ground2_seed", "ground1_seed ground2_seed "},
        {".+bottle2_ice1", "bottle2_ice1 sparkles_bottle1_ice2_ "},
        {".+rabbit_in_bushes2_rabbit", "rabbit_in_bushes2 "},
        {".+frog_food_item3", "frog_food_item3 frog_food_idle_ frog_food_bubble "},
        {".+chameleon", "chameleon_stone chameleon_none_idle_ "},
        {"3+generator_point", ""},
    };
    // Names come from the lowest picture up: silver lies on gold. A hidden rabbit doesn't show,
    // and a generator point has no picture at all.
    for (const auto& [thing, pictures] : cases) EXPECT_EQ(picturesOf(show(thing)), pictures);
}

TEST_F(ComponentViewsTest, LayersGoOneByOneAndOnlyHigherOnesCanBeAdded) {
    auto& stone = show<MultilevelGameComponentView>(".+stone3");
    // Held here because the view gives this picture away with the hit.
    const Ref<DisplayObject> top = stone.getImageForLevel(3);
    const auto shed = stone.onDestroyerApplied(DestroyerType::BOMB,
                                               DestroyTarget::ofComponent(stone.component(), 3, 2));
    ASSERT_EQ(shed.size(), 1u);
    EXPECT_EQ(shed[0], top);
    EXPECT_EQ(stone.image()->name(), "game_match3_stone2");
    EXPECT_THROW(stone.getImageForLevel(3), RangeError);
    // The stone is at level 2 now, so 2 is not higher and is refused like a level below it.
    EXPECT_THROW(stone.increaseLevelTo(2), RangeError);
    // The shed picture is left to the caller. Taking it off its parent makes sure that the final
    // check sees only the layer that is added next.
    top->removeFromParent();
    stone.increaseLevelTo(3);
    EXPECT_EQ(picturesOf(stone), "stone3 ");
}

TEST_F(ComponentViewsTest, WhatIsAttachedFollowsOnceAndNotIntoAnotherLayer) {
    GameComponentView& thorn = show(".+thorn");
    const Ref<Container> wave = make<Container>();
    thorn.attachDisplayObject(wave);
    // Attaching it a second time must not double the shift: 10 to the right moves the wave by 10,
    // not 20.
    thorn.attachDisplayObject(wave);
    thorn.setX(thorn.x() + 10);
    EXPECT_EQ(wave->x(), 10);
    factory().layers().top->addChild(&thorn);
    // The first position in a new layer is in other coordinates and is not passed on. Only the
    // step after it is: 500 to 520 moves the wave down by 20, while its x stays 10.
    thorn.setPosition(500, 500);
    thorn.setY(520);
    EXPECT_AT((Point{wave->x(), wave->y()}), 10, 20);
    thorn.dettachDisplayObject(wave.get());
    thorn.setY(0);
    EXPECT_EQ(wave->y(), 20);
}

TEST_F(ComponentViewsTest, ASelectedCellShinesInTheMetalThatIsLeft) {
    auto& metal = show<TypedCellView>("3+typed_cell_silver");
    player.tap({1, 1});
    EXPECT_EQ(picturesOf(metal), "typed_cell_gold typed_cell_silver typed_cell_silver_selected ");
    // The hit takes off the silver while the cell stays selected, so the shine has to change to
    // that of the gold.
    hit(DestroyerType::BOMB, {{1, 1}});
    expectRest();
    EXPECT_EQ(picturesOf(metal), "typed_cell_gold typed_cell_gold_selected ");
    player.board().setSelectedCell(nullptr);
    EXPECT_EQ(picturesOf(metal), "typed_cell_gold ");
}

TEST_F(ComponentViewsTest, WaterHasShoresTowardsDryCells) {
    open("1+water 2+water 1\n 3+water 1 4\n 6 5 1");
    const auto shores = [this](int row, int column) {
        return picturesOf(*cellView(row, column).componentsViews()[0]);
    };
    // The edge of the board counts as dry. Right of and below (0, 0) there is water, but (1, 1)
    // between them is dry, which makes the inner corner.
    EXPECT_EQ(shores(0, 0),
              "water water_edge_left water_edge_up water_edge_outer_corner_up_left "
              "water_edge_inner_corner_down_right ");
    // Dry above, to the right and below, water only to the left: three edges and the two outer
    // corners where they meet.
    EXPECT_EQ(shores(0, 1),
              "water water_edge_right water_edge_up water_edge_down "
              "water_edge_outer_corner_up_right water_edge_outer_corner_down_right ");
}

TEST_F(ComponentViewsTest, ASpiderTellsOfEachChangeOnce) {
    auto& spider = show<SpiderView>(".+spider2_chain1");
    std::string told;
    const auto change = [&](SpiderState state, const char* word) {
        spider.setState(state, [&told, word] { told += word; });
    };
    // The spider is in this state already, so the callback comes at once.
    change(SpiderState::DEFAULT, "same ");
    change(SpiderState::ACTIVATED, "cut ");
    EXPECT_EQ(told, "same ");
    // No tick passes between these calls. A change that is overtaken by the next one is told at
    // that moment instead of being dropped, and only the last one waits for its animation.
    change(SpiderState::THUNDERSTRUCK, "stunned ");
    change(SpiderState::DEFAULT, "awake ");
    EXPECT_EQ(told, "same cut stunned ");
    wait(10);
    EXPECT_EQ(told, "same cut stunned awake ");
}

TEST_F(ComponentViewsTest, ADuckFinishesWhatItDoesBeforeItDrinks) {
    auto& duck = show<DuckView>(".+duck");
    duck.setState(DuckState::DRUNK);
    wait(5);
    // Drops the sounds of the first drink, so that the next "destroy:duck" can only come from the
    // second.
    heard();
    duck.setState(DuckState::DEFAULT);
    bool drunk = false;
    // Asked for while the duck is still waking up, so it has to wait: after one second nothing is
    // heard, after two the drink has begun, and the callback comes later still.
    duck.setState(DuckState::DRUNK, [&] { drunk = true; });
    wait(1);
    EXPECT_EQ(heard(), "");
    wait(1);
    EXPECT_EQ(heard(), "destroy:duck");
    EXPECT_FALSE(drunk);
    ticksUntil([&] { return drunk; });
}

TEST_F(ComponentViewsTest, AChameleonTakesItsColoursOneAfterTheOther) {
    auto& chameleon = show<ChameleonView>(".+chameleon");
    chameleon.changeColor(GameItemType::ITEM1);
    // The second colour is asked for before the first has arrived. The first tongue lies over the
    // old look, then the second over the first, and item1 never gets to its idle film.
    chameleon.changeColor(GameItemType::ITEM2);
    wait(0.2);
    EXPECT_EQ(picturesOf(chameleon),
              "chameleon_stone chameleon_none_idle_ chameleon_item1_tongue ");
    wait(0.3);
    EXPECT_EQ(picturesOf(chameleon),
              "chameleon_stone chameleon_item1_tongue chameleon_item2_tongue ");
    // While colours are changing, the queue may not release animations and the trigger is false;
    // both turn round when the last change is over.
    EXPECT_TRUE(queue().animationReleaseSuspended());
    EXPECT_FALSE(chameleon.getAnimationsSuspendedTrigger()->triggerValue());
    wait(0.2);
    EXPECT_EQ(picturesOf(chameleon), "chameleon_stone chameleon_item2_idle_ ");
    EXPECT_FALSE(queue().animationReleaseSuspended());
    EXPECT_TRUE(chameleon.getAnimationsSuspendedTrigger()->triggerValue());
}

}  // namespace
}  // namespace view::games
