/*
 * Checks the roads of the ants and of the frog: the geometry of the road pieces, the travellers'
 * steps, the errors for broken roads and the rules for laying pieces in the editor. Drawings use
 * short signs, which `lay` turns into full component ids before the board is built, and expected
 * drawings go through it as well. Ants carry items round a ring at the end of a move, while the
 * frog walks towards its finish as its food is eaten.
 */
#include <gtest/gtest.h>

#include <regex>

#include "match3/boards.h"
#include "match3/components/trails/ant_trail.h"
#include "match3/components/trails/frog_trail.h"
#include "match3/components/trails/trail_editing.h"

namespace match3::test {
namespace {

using enum DirectionType;
using Hit = DestroyerType;

/// Lays the roads of "ant" or "frog" in a drawing. "1/tl@top" is an item on a top left corner with
/// a traveller who looks up.
std::string lay(const std::string& kind, std::string drawing) {
    // The sign is what follows the first underscore of the shape's name. The word boundary keeps
    // "/t" from matching the beginning of "/tl" or "/tr", so the order of the shapes doesn't
    // matter.
    for (const Named<RoadPartType>& each : Names<RoadPartType>::all) {
        const std::string shape(each.name);
        drawing =
            std::regex_replace(drawing, std::regex("/" + shape.substr(shape.find('_') + 1) + "\\b"),
                               "+" + kind + "_road_part_" + shape);
    }
    // With "ant", "@top" becomes "+ant_top". A text without signs, such as "no", comes back
    // unchanged.
    return std::regex_replace(drawing, std::regex("@"), "+" + kind + "_");
}

// Gives an empty text when the board could be built.
std::string errorOf(const std::string& drawing) {
    try {
        const Board board(drawing);
    } catch (const DataError& error) {
        return error.message();
    }
    return "";
}

TEST(RoadPartType, LeadsTravellersOn) {
    struct Case {
        RoadPartType shape;
        DirectionType heading;
        std::optional<DirectionType> way;
        double rotation;  // in eighths of a turn
    };
    using enum RoadPartType;
    // A top left corner is open to the right and to the bottom: a traveller who looks up is led
    // right, one who looks left is led down. Looking right, he has turned already and goes on.
    // Where the road doesn't let him in there is no way and no rotation.
    const Case cases[] = {
        {HORIZONTAL_LINE, LEFT, LEFT, -4},     {HORIZONTAL_LINE, TOP, {}, 0},
        {VERTICAL_LINE, BOTTOM, BOTTOM, 2},    {TOP_LEFT_CORNER, TOP, RIGHT, -1},
        {TOP_LEFT_CORNER, RIGHT, RIGHT, -1},   {TOP_LEFT_CORNER, LEFT, BOTTOM, 3},
        {TOP_RIGHT_CORNER, TOP, LEFT, -3},     {TOP_RIGHT_CORNER, RIGHT, BOTTOM, 1},
        {BOTTOM_LEFT_CORNER, LEFT, TOP, -3},   {BOTTOM_LEFT_CORNER, BOTTOM, RIGHT, 1},
        {BOTTOM_RIGHT_CORNER, RIGHT, TOP, -1}, {BOTTOM_RIGHT_CORNER, BOTTOM, LEFT, 3},
        {TOP_START, BOTTOM, BOTTOM, 2},        {TOP_START, TOP, {}, 0},
        {RIGHT_START, LEFT, LEFT, -4},         {RIGHT_START, BOTTOM, {}, 0},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(nameOf(each.shape));
        EXPECT_EQ(getMoveDirectionForMovingObjectDirection(each.shape, each.heading), each.way);
        // An eighth of a turn is a quarter of pi, so -1 is a corner taken at 45 degrees and -4 a
        // traveller turned right round.
        const double angle = each.rotation * std::numbers::pi / 4;
        // A row without a way asks for TOP_LEFT, which no road piece here leads to, and expects 0.
        EXPECT_DOUBLE_EQ(getRotationForMoveDirection(each.shape, each.way.value_or(TOP_LEFT)),
                         angle);
    }
}

// ---- Ants ----

TEST(AntTrail, CarriesItemsRound) {
    struct Case {
        const char* name;
        const char* before;
        std::vector<const char*> moves;
    };
    // In the first case the item goes clockwise round four cells and is back after four moves. The
    // id of an ant keeps the direction it was laid with, hence "@top" all the way round. A chain
    // holds its own ring still and leaves the other one running. With portals two cells make a
    // ring: out on the right through pair 1, into the top of the other, and from its bottom back
    // through pair 2.
    const Case cases[] = {
        {"one ant",
         "1/tl@top ./tr\n./bl ./br",
         {"./tl 1/tr@top\n./bl ./br", "./tl ./tr\n./bl 1/br@top", "./tl ./tr\n1/bl@top ./br",
          "1/tl@top ./tr\n./bl ./br"}},
        {"two ants",
         "1/tl@top ./tr\n./bl 2/br@left",
         {"./tl 1/tr@top\n2/bl@left ./br", "2/tl@left ./tr\n./bl 1/br@top"}},
        {"ice comes along", "1/tl@top+ice1 ./tr\n./bl ./br", {"./tl 1/tr@top+ice1\n./bl ./br"}},
        {"only the ring without a chain",
         "1/tl@top ./tr 2/tl@top+chain1 ./tr\n./bl ./br ./bl ./br",
         {"./tl 1/tr@top 2/tl@top+chain1 ./tr\n./bl ./br ./bl ./br"}},
        {"through portals",
         "1/h+ant_portal_left:2+ant_portal_right:1@right # "
         "./v+ant_portal_top:1+ant_portal_bottom:2",
         {"./h+ant_portal_left+ant_portal_right # 1/v+ant_portal_top+ant_portal_bottom@right",
          "1/h+ant_portal_left+ant_portal_right@right # ./v+ant_portal_top+ant_portal_bottom"}},
    };
    for (const Case& each : cases) {
        Board board(lay("ant", each.before));
        // The board isn't rebuilt between the drawings, so each shows the state one move after the
        // one before.
        for (const char* after : each.moves) {
            endMove(board);
            EXPECT_EQ(draw(board.field), lay("ant", after)) << each.name;
        }
    }
}

TEST(AntTrail, MustBeARingWithAnAnt) {
    // The messages say in turn: no ant on the road, the road isn't a ring, the ants' directions
    // disagree, the road is in a wrong state. For the directions, the ant on the top left goes
    // right while the one on the bottom right goes up, so both head for the same corner. In the
    // last drawing the second ring has no ant.
    const std::pair<const char*, const char*> cases[] = {
        {"./tl ./tr\n./bl ./br", "На муравьиной дорожке нет ни одного муравья."},
        {"1/h@right", "Муравьиная дорожка не циклична."},
        {"1/h@right ./l", "Муравьиная дорожка не циклична."},
        // This path runs into a ring, in which an ant would go round for ever.
        {"1/h@right ./tl ./tr\n# ./bl ./br", "Муравьиная дорожка не циклична."},
        {"1/tl@top ./tr\n./bl 1/br@top", "Несогласованные направления муравьёв."},
        {"1/tl@top ./tr ./tl ./tr\n./bl ./br ./bl ./br",
         "Не корректное состояние муравьиной дорожки."},
    };
    for (const auto& [drawing, message] : cases) {
        EXPECT_EQ(errorOf(lay("ant", drawing)),
                  std::string("match3::AntTrailManager:: ") + message);
    }
}

// ---- The frog ----

/// A road with so much frog food below it, out of reach.
struct FrogBoard : Board {
    FrogBoard(const std::string& road, int food) : Board(lay("frog", road + below(road, food))) {
        // The listener holds `this`, so the board must stay where it was built.
        scope->signal<NtfFrogTrailCompleted>().add(nullptr, [this] { ++timesHome; });
    }
    // Adds a row of holes and a row of food under the road, as wide as the road's first row. A
    // three cell road with food 2 gets "# # #" and then item3, item2 and a hole. More food than
    // there are columns is cut off.
    static std::string below(const std::string& road, int food) {
        std::string holes = "\n";
        std::string foods = "\n";
        std::istringstream line(road.substr(0, road.find('\n')));
        for (std::string word; line >> word; --food) {
            holes += "# ";
            foods += food > 0 ? ".+frog_food_item" + std::to_string(food % 6 + 1) + " " : "# ";
        }
        return holes + foods;
    }

    void eatAll(Hit by = Hit::BOMB) {
        // The positions are gathered first and struck together, so the food goes in a single plan.
        std::vector<CellPosition> food;
        for (const GameCell& each : field.gameCells()) {
            if (each.contains(GameComponentType::FROG_FOOD)) food.push_back(each.position());
        }
        hit(*this, by, food);
    }
    // Cuts the drawing at the first row that starts with a hole, which is the one under the road.
    // No lower row of a road may start with "#".
    std::string road() { return draw(field).substr(0, draw(field).find("\n#")); }

    int timesHome = 0;
};

TEST(FrogTrail, TakesAStepForEachFoodEaten) {
    struct Case {
        const char* name;
        int food;
        const char* before;
        const char* after;
    };
    // The frog changes places with what it passes, so after three steps items 1, 2 and 3 have each
    // moved back by one cell. Food beyond the finish is lost. An obstacle costs a step for each
    // bite: ice1 takes one and leaves one for walking, stone3 takes both and is left as stone1.
    // The rabbit's bushes use up steps without changing.
    const Case cases[] = {
        {"three steps", 3, "./l@right 1/h 2/h 3/h 4/h ./r+frog_finish",
         "1/l 2/h 3/h ./h@right 4/h ./r+frog_finish"},
        {"home", 3, "./l@right 4/h ./r+frog_finish", "4/l ./h ./r+frog_finish@right"},
        {"round a corner", 2, "./l@right 1/tr\n5 ./b+frog_finish",
         "1/l ./tr\n5 ./b+frog_finish@right"},
        {"bites and goes on", 2, "./l@right 1/h+ice1 ./r+frog_finish",
         "1/l ./h@right ./r+frog_finish"},
        {"bites again", 2, "./l@right ./h+stone3 ./r+frog_finish",
         "./l@right ./h+stone1 ./r+frog_finish"},
        {"bites in vain", 2, "./l@right ./h+rabbit_in_bushes1 ./r+frog_finish",
         "./l@right ./h+rabbit_in_bushes1 ./r+frog_finish"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        FrogBoard board(each.before, each.food);
        board.eatAll();
        // Eating alone moves nothing: the steps are saved up until the move ends.
        EXPECT_EQ(board.road(), lay("frog", each.before));
        endMove(board);
        endMove(board);  // earns it nothing more
        EXPECT_EQ(board.road(), lay("frog", each.after));
        // The flag counts as 0 or 1, so the signal must come exactly once when the frog gets home,
        // even though two moves end.
        EXPECT_EQ(board.timesHome, std::string(each.after).find("finish@") != std::string::npos);
    }
}

TEST(FrogTrail, ActsAtOnceAfterABooster) {
    FrogBoard board("./l@right 1/h 2/h ./r+frog_finish", 1);
    // No move ends here: food eaten by a hammer sets the frog going at once.
    board.eatAll(Hit::HAMMER);
    EXPECT_EQ(board.road(), lay("frog", "1/l ./h@right 2/h ./r+frog_finish"));
}

TEST(FrogTrail, BringsNewFoodUntilTheFrogIsHome) {
    Board board(lay("frog", "./l@right ./r+frog_finish\n# #\n^.+frog_food_item1 #"));
    GameCell& plate = board.at(2, 0);
    const auto frogIsHome = [&] { return board.at(0, 1).contains(GameComponentType::FROG); };

    // Moss grows over the food; nobody has eaten it.
    const Ref<DestroyPlan> moss = make<DestroyPlan>(Hit::GROWING_UP_COMPONENT);
    // Built by hand, because the destroyer type is what matters: this plan takes the food from
    // level 1 to 0, but as something that grew over it, which earns the frog no step.
    moss->addWave()
        .nodes.emplace_back(plate, Hit::GROWING_UP_COMPONENT)
        .destroyTargets.push_back(DestroyTarget::ofComponent(*plate.getTopComponent(), 1, 0));
    board.field.applyDestroyToCells(*moss);
    endMove(board);
    // The food has come back although nobody ate it, since the frog is still on its way.
    EXPECT_TRUE(plate.contains(GameComponentType::FROG_FOOD));
    EXPECT_FALSE(frogIsHome());

    hit(board, Hit::BOMB, {plate.position()});
    endMove(board);
    // The same move brings new food and takes the frog over its last step.
    EXPECT_TRUE(plate.contains(GameComponentType::FROG_FOOD));
    EXPECT_TRUE(frogIsHome());

    hit(board, Hit::BOMB, {plate.position()});
    // With the frog at home nothing replaces the food, and an ordinary item takes the cell.
    EXPECT_TRUE(plate.hasFreeItem());
}

TEST(FrogTrail, GoesBackWithTheBot) {
    FrogBoard board("./l@right 1/h ./r+frog_finish", 2);
    const std::string before = draw(board.field);
    const std::vector<GameCellAsset> cells = board.field.save();
    auto& manager = board.scope->get<FrogTrailManager>();
    ProgressWriter progress;
    manager.saveProgress(progress);
    // The second round starts from the loaded state and passes only if loading undoes everything
    // the first one did, including that the trail is no longer active.
    for (int attempt = 0; attempt < 2; ++attempt) {
        // Of the three road cells two are still ahead; the one the frog stands on doesn't count.
        EXPECT_EQ(manager.getTrailCellsNeedMoveOn().size(), 2u);
        EXPECT_FALSE(manager.isCellFrogNeedMoveOn(board.at(0, 0)));
        EXPECT_TRUE(manager.isCellFrogNeedMoveOn(board.at(0, 2)));
        board.eatAll();
        endMove(board);
        EXPECT_EQ(manager.getTrailCellsNeedMoveOn().size(), 0u);
        EXPECT_FALSE(manager.active());

        board.field.updateCellsFromLevelAsset(cells);
        ProgressReader reader(progress.numbers());
        manager.loadProgress(reader);
        EXPECT_EQ(draw(board.field), before);
    }
}

TEST(FrogTrail, MustLeadOneFrogHome) {
    // The messages say in turn: no frog, no finish (three times), directions that disagree, a
    // wrong state of the trail, more than one trail. A ring that would do for ants fails here
    // because it has no finish, and a loose piece of road beside a good trail is the wrong state.
    const std::pair<const char*, const char*> cases[] = {
        {"./l ./r+frog_finish", "На лягушачьей дорожке нет лягушки."},
        {"./l@right 1/h ./r", "Лягушачья дорожка не имеет финишной части."},
        {"./l@right 1/h 1", "Лягушачья дорожка не имеет финишной части."},
        {"1/tl@top ./tr\n./bl ./br", "Лягушачья дорожка не имеет финишной части."},
        {"./l@right ./r@left", "Несогласованные направления."},
        {"./l@right ./r+frog_finish 1/h", "Не корректное состояние лягушачьей дорожки."},
        {"./l@right ./r+frog_finish ./l@right ./r+frog_finish",
         "На поле может быть только одна лягушачья дорожка."},
    };
    for (const auto& [drawing, message] : cases) {
        EXPECT_EQ(errorOf(lay("frog", drawing)),
                  std::string("match3::FrogTrailManager:: ") + message);
    }
}

// ---- The level editor ----

/// The middle cell of a small board after a piece of a trail was added to it, or "no".
std::string add(const std::string& kind, const std::string& cell, const std::string& piece) {
    GameField field;
    // The cell under test lies in the middle of a cross of plain items, with holes in the corners.
    field.generateCells(*levelOf(lay(kind, "# 1 #\n1 " + cell + " 1\n# 1 #")));
    GameCell& middle = field.getCell(1, 1);
    // `lay` puts a "+" before the id, which is dropped here: "/h" and "@left" become the ids of a
    // road piece and of a traveller, and "+stone1" becomes "stone1".
    const std::string id = lay(kind, piece).substr(1);
    if (!canAddTrailEntity(middle, id)) return "no";
    addTrailEntity(middle, createComponentInstance(nullptr, paramsOf(id)));
    const std::string drawn = draw(field);
    // The first row starts with a hole, so the first "1" after a line break opens the middle row.
    // The three characters skipped are the break, that item and the blank; the word after them is
    // the middle cell.
    const size_t start = drawn.find("\n1 ") + 3;
    return drawn.substr(start, drawn.find(' ', start) - start);
}

TEST(TrailEditing, PutsPiecesWhereTheyFit) {
    struct Case {
        const char* kind;
        const char* cell;
        const char* piece;
        const char* after;
    };
    // An ant's road clears the item from the cell, the frog's road leaves it, and the frog and its
    // finish clear it. A corner can take the place of another one and keeps the traveller, a new
    // traveller replaces the old one, and a piece that is there already is refused. Travellers
    // need a road that leads their way; the frog also needs an end piece, which it can't share
    // with the finish.
    const Case cases[] = {
        {"ant", "1", "/h", "./h"},
        {"ant", "1+portal_appear", "/h", ".+portal_appear/h"},
        {"ant", "1+portal_appear", "/v", "no"},
        {"ant", "1+exit", "/tl", "no"},
        {"ant", "1+typed_cell_gold", "/h", "no"},
        {"ant", ".+stone1", "/h", "no"},
        {"ant", "1/h", "/h", "no"},
        {"ant", "1/tl@top", "/tr", "./tr@top"},
        {"ant", "1/tl@top", "/h", "no"},
        {"ant", "1/tl+ant_portal_right", "/v", "no"},
        {"ant", "1/h", "@left", "1/h@left"},
        {"ant", "1/h", "@top", "no"},
        {"ant", "1/tl@left", "@top", "1/tl@top"},
        {"ant", "1", "@top", "no"},
        {"ant", "^1/h@left", "+ant_portal_right", "1/h+ant_portal_right@left"},
        {"ant", "1/h+ant_portal_left", "+ant_portal_right", "1/h+ant_portal_right+ant_portal_left"},
        {"ant", "1/h", "+ant_portal_top", "no"},

        {"frog", "1", "/h", "1/h"},
        {"frog", "1+ice1", "/h", "1/h+ice1"},
        {"frog", "1+exit", "/t", "no"},
        {"frog", "./l@right", "/h", "no"},
        {"frog", "./l@right", "/r", "no"},
        {"frog", "./l+frog_finish", "/r", "./r+frog_finish"},
        {"frog", "1/l", "@right", "./l@right"},
        {"frog", "1/l", "@left", "no"},
        {"frog", "1/h", "@right", "no"},
        {"frog", "1/l", "+frog_finish", "./l+frog_finish"},
        {"frog", "./l@right", "+frog_finish", "no"},
        {"frog", "1", "+stone1", "no"},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(add(each.kind, each.cell, each.piece), lay(each.kind, each.after))
            << each.kind << " " << each.cell << " " << each.piece;
    }
}

TEST(TrailEditing, KeepsTheAntsRoadOpen) {
    // The other way round from the test above: the road is there first and the component comes
    // later. An exit goes with a road that runs across but not with one that runs up and down, and
    // portal_appear goes with "/t" but not with "/b", so it matters which sides the road uses. A
    // generator point is refused even on a road across.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"1", "exit", true},
        {"1/h", "exit", true},
        {"1/v", "exit", false},
        {"1/t", "portal_appear", true},
        {"1/b", "portal_appear", false},
        {"1/h", "generator_point", false},
    };
    for (const auto& [cell, id, fits] : cases) {
        GameField field;
        field.generateCells(*levelOf(lay("ant", cell)));
        EXPECT_EQ(canAddGameComponent(field.getCell(0, 0), id), fits) << cell << " " << id;
    }
}

}  // namespace
}  // namespace match3::test
