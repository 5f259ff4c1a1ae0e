/*
 * Checks how views are built from a drawn level: which pieces of the outline each cell draws,
 * which container each kind of object goes into, and in what state pooled views come back. The
 * tests look straight at containers and their children. One of them also takes the whole board
 * down and builds it again, to see that nothing stays behind or is doubled.
 */
#include "board/level_test.h"

namespace view::games {
namespace {

using GameFieldViewTest = LevelTest;

/// "left outer_corner_up_left …": its edges, then its corners.
std::string outlineOf(const GameCellView& cell) {
    std::string all;
    for (const auto* pieces : {&cell.backView()->edges(), &cell.backView()->corners()}) {
        for (const Ref<BoardImage>& each : *pieces) {
            // The size of the literal includes its closing zero, which makes up for the underscore
            // after the prefix. The same count removes "edge_" below, so "edge_left" with its
            // variant ends up as "left".
            std::string name = each->name().substr(std::size("game_match3_cell"));
            if (name.starts_with("edge_")) name.erase(0, std::size("edge"));
            name.pop_back();  // its variant
            all += (all.empty() ? "" : " ") + name;
        }
    }
    return all;
}

TEST_F(GameFieldViewTest, EachCellDrawsItsShareOfTheOutline) {
    open(R"(1 2 1 # 4
            3 1 5 # #
            5 6 3 2 #
            # 4 6 # #)");
    // Holes and the rim of the board are both outside. The cell at 0,4 stands alone and gets all
    // four edges and corners, while 2,2 has a cell on each side and draws nothing, although 1,3
    // and 3,3 are holes.
    const std::pair<CellPosition, const char*> cases[] = {
        {{0, 0}, "left up outer_corner_up_left inner_corner_edge"},
        {{1, 1}, "inner_corner_edge"},
        {{2, 0}, "left down outer_corner_down_left"},
        {{1, 2}, "right inner_corner_down_left"},
        {{3, 1}, "left down inner_corner_up_right outer_corner_down_left"},
        {{2, 2}, ""},
        {{0, 4},
         "left right up down outer_corner_up_left outer_corner_down_left outer_corner_up_right "
         "outer_corner_down_right"},
    };
    for (const auto& [at, outline] : cases) {
        EXPECT_EQ(outlineOf(cellView(at.rowIndex, at.columnIndex)), outline) << at.id();
    }
    EXPECT_EQ(cellView(0, 3).backView(), nullptr);

    GameFieldView& board = player.board().view();
    const auto& backs = static_cast<Container&>(*board.gameFieldBackContainer().childAt(0));
    // One back for each cell in the drawing: 4 + 3 + 4 + 2. Holes have none.
    EXPECT_EQ(backs.numChildren(), 13);
    // Both layers must be empty after this, or create() would add a second set to the first. The
    // containers themselves stay, so the reference to the backs can still be used.
    board.release();
    // The cast gives both pointers the same type, which the list in braces needs.
    for (const Container* layer : {&backs, &std::as_const(board.itemsContainer())}) {
        EXPECT_EQ(layer->numChildren(), 0);
    }
    board.create(true);
    EXPECT_EQ(backs.numChildren(), 13);
    player.expectBoard();
}

TEST_F(GameFieldViewTest, ObjectsLieInTheLayersOfTheirKinds) {
    open(R"(1+portal_appear:1 2 1 1 .+thunderbolt_item3_h
            3+typed_cell_gold+ice1 4 5 .+barbaris .+barbaris
            2+portal_disappear:1 6 3 .+barbaris .+barbaris)");
    const GameFieldView& board = player.board().view();
    const auto viewOf = [this](int row, int column, const char* name) {
        return cellView(row, column).getComponentViewByName(name);
    };
    EXPECT_EQ(viewOf(0, 0, "portal")->parent(), &board.superTopComponentsContainer());
    EXPECT_EQ(viewOf(1, 0, "typed_cell")->parent(), &board.bottomComponentsContainer());
    EXPECT_EQ(viewOf(1, 0, "ice")->parent(), &board.topComponentsContainer());
    // The ice lies in this container too, so the order counts: the thunderbolt must be the last
    // child.
    EXPECT_EQ(board.topComponentsContainer().children().back(), viewOf(0, 4, "thunderbolt"));
    // The four barbaris cells form one object. Its view is found at the upper left cell, not at
    // the lower right.
    EXPECT_NE(viewOf(1, 3, "barbaris"), nullptr);
    EXPECT_EQ(viewOf(2, 4, "barbaris"), nullptr);
}

TEST_F(GameFieldViewTest, WhatComesOutOfAPoolIsAsNew) {
    open("1 2 1 1");
    GameObjectViewPool& pool = get<IGameObjectViewPool>();
    const Ref<GameItemView> used = pool.getGameItemView(GameItemType::ITEM4);
    // These calls upset what the pool has to put right: the help image, the item's own image, the
    // scale and the visibility.
    used->showHelpImage();
    used->onDestroyAnimationAdded();
    used->setScale(0.2);
    used->setVisible(false);
    // A second release must not put the view into the pool twice. If it did, two later requests
    // for ITEM4 would both get this one. Another kind of item must not get it at all.
    used->release();
    used->release();
    EXPECT_NE(pool.getGameItemView(GameItemType::ITEM5), used);
    EXPECT_EQ(pool.getGameItemView(GameItemType::ITEM4), used);
    EXPECT_NE(pool.getGameItemView(GameItemType::ITEM4), used);
    EXPECT_TRUE(used->visible() && used->image()->visible());
    EXPECT_EQ(used->scale(), 1);
    // Just the item's image is left, without the help image.
    EXPECT_EQ(used->numChildren(), 1);

    GameGuiResourceManager& pictures = get<IGameResourceManager>();
    const Ref<BoardImage> icon = pictures.getTaskImage("item3");
    EXPECT_EQ(icon->name(), "game_match3_item3");
    // Goal icons and item pictures come from one pool. The turned icon returns as a plain item,
    // and its upright bounds show that the rotation is gone.
    icon->setRotation(1);
    icon->release();
    icon->release();
    EXPECT_EQ(pictures.getItemImage(GameItemType::ITEM3, false), icon);
    EXPECT_NE(pictures.getItemImage(GameItemType::ITEM3), icon);
    EXPECT_EQ(icon->parentBounds(), (Rectangle{0, 0, 148, 148}));
}

}  // namespace
}  // namespace view::games
