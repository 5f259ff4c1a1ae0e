/*
 * Plays random moves on boards full of random objects and checks that whatever appears or vanishes
 * is also announced. mixedLevel() scatters objects over a fixed drawing, and Books starts from a
 * count of the board and then changes it only by what signals, destroy plans and refill steps
 * tell. After each move that tally must equal a fresh count of the field. Books has to exist
 * before the first change, or it would miss part of the story.
 */
#include <gtest/gtest.h>

#include <map>

#include "model/games/boards.h"
#include "model/games/components/component_stacking.h"
#include "model/games/components/multicell/multicell_game_component.h"
#include "model/games/refill/magic.h"

namespace match3::test {
namespace {

/// Portals, a ring of ants and the road of a frog.
constexpr const char* roads =
    R"(
    ^? ^? ^? ^? ^? ^? ^? ^? ^?
     ?  ?  ?  ?  ?  ?  ?  ?  ?
     ?  ?  ?  ?  ?  ?  ?  ?  ?+portal_disappear
     ?  ?  ?  ?  ?  ?  ?  ?  #
     ?  ?  ?  ?  ?  ?  ?  ?  ?+portal_appear
     ?  ?  ?  ?  ?  ?  ?  ?  ?
     ?  ?  ?  ?  ?  ?  ?  ?  ?
    ?+ant_road_part_corner_tl+ant_top .+ant_road_part_corner_tr ? ? ? ? ? ? ?
)"
    ".+ant_road_part_corner_bl .+ant_road_part_corner_br ? .+frog_road_part_start_l+frog_right "
    "?+frog_road_part_line_h ?+frog_road_part_line_h .+frog_road_part_start_r+frog_finish ? ?";

/// A board on which objects of all kinds lie, each where the level editor would let it.
Ref<LevelAsset> mixedLevel(Random& random) {
    Ref<LevelAsset> level = levelOf(roads);
    // A scratch field serves to ask the stacking rules about each placement; its cells are saved
    // back into the level at the end.
    GameField field;
    field.generateCells(*level);
    for (int tries = 0; tries < 60; ++tries) {
        // The type is drawn first and then one of its ids, so a type with many variants comes up
        // no more often than one with few.
        const auto type =
            static_cast<GameComponentType>(random.below(countOf<GameComponentType>()));
        const std::span<const std::string> ids = allInnerTypeIDs(type);
        GameComponentParams params =
            paramsOf(ids[static_cast<size_t>(random.below(static_cast<int>(ids.size())))]);
        constexpr GameComponentTypes partsOfRoads = {
            GameComponentType::PORTAL,         GameComponentType::ANT,
            GameComponentType::ANT_ROAD_PART,  GameComponentType::ANT_PORTAL,
            GameComponentType::FROG_ROAD_PART, GameComponentType::FROG,
            GameComponentType::FROG_FINISH};
        // Roads and portals come only from the drawing, where their parts fit together. A rejected
        // draw still uses up one of the 60 tries.
        if (partsOfRoads.has(type) || hiddenComponentOf(params)) continue;

        const CellPosition base{random.below(9), random.below(9)};
        const bool isMulticell = specificationOf(type).isMulticell;
        if (isMulticell) params.cells = getAllCellsForBaseComponentCell(base, params);
        const std::vector<CellPosition> cells = isMulticell ? params.cells : std::vector{base};
        // Part of a large object may reach past the edge from a random base, so a cell off the
        // board yields a default result, which is relied on to mean no.
        const auto placeOn = [&](const CellPosition& at) {
            return field.contains(at.rowIndex, at.columnIndex)
                       ? checkCanAddComponent(type, field.getCell(at.rowIndex, at.columnIndex))
                       : ComponentAddActionInfo{};
        };
        // The cells are checked before any is changed, so an object of several cells is placed
        // whole or not at all.
        if (!std::all_of(cells.begin(), cells.end(),
                         [&](const auto& at) { return placeOn(at).canAddComponent(); })) {
            continue;
        }
        for (const CellPosition& at : cells) {
            const ComponentAddActionInfo place = placeOn(at);
            GameCell& cell = field.getCell(at.rowIndex, at.columnIndex);
            // Each cell gets its own instance, and each instance carries the full list of cells.
            // An object of four cells thus counts as 4 in countComponents(), which book() allows
            // for.
            cell.insertComponent(createComponentInstance(nullptr, params), place.componentAddIndex);
            if (place.addGameItem) cell.setItemType(GameItemType::SOME);
            if (place.removeGameItem) cell.setItemType(GameItemType::NONE);
        }
    }
    level->cells = field.save();
    return level;
}

using Counts = std::map<std::string_view, int>;

Counts countComponents(GameField& field) {
    Counts counts;
    for (const GameCell& cell : field.gameCells()) {
        for (const auto& each : cell.components()) ++counts[each->name()];
    }
    return counts;
}

/// Keeps the books on what is said to come and go.
class Books final : public virtual Object {
public:
    explicit Books(Board& board) : counts(countComponents(board.field)) {
        board.scope->signal<NtfDestroyPlanApplied>().add(
            this, [this](DestroyPlan* plan) { book(*plan); });
        board.scope->signal<NtfGameComponentsCreated>().add(
            this, [this](const std::vector<Ref<GameComponent>>& created, GameObjectCreatorType) {
                for (const auto& each : created) ++counts[each->name()];
            });
        // Refill steps carry their own losses and gains in the sparks, so they are booked from
        // there.
        board.field.MAGicCreated.add(this, [this](const MAGic& magic) {
            for (size_t i = 0; i < magic.stepCount(); ++i) {
                for (const MAGicSpark& each : magic.step(i)) {
                    if (each.destroyPlan) book(*each.destroyPlan);
                    if (each.createdComponent) ++counts[each.createdComponent->name()];
                }
            }
        });
    }

    void book(const DestroyPlan& plan) {
        if (plan.ignoreCreationComponents) {
            for (const GameComponentParams& each : plan.componentsToCreateAfterDestroy) {
                ++counts[nameOf(each.componentType)];
            }
        }
        for (const DestroyWave& wave : plan.waves) {
            for (const DestroyNode& node : wave.nodes) {
                for (const DestroyTarget& each : node.destroyTargets) {
                    const GameComponent* component = each.targetComponent.get();
                    // A hit that only takes off a layer changes no count, nor does an object that
                    // stays after its destruction. The destroyed check comes first, so the
                    // component pointer is used only for targets that have one.
                    if (!each.targetComponentDestroyed() ||
                        !component->specification().removeOnDestroy) {
                        continue;
                    }
                    const size_t units = component->params().cells.size();
                    // One target stands for the whole object, so a four-cell one takes off 4,
                    // matching its four instances. An object with no cell list takes off 1.
                    counts[component->name()] -= std::max(1, static_cast<int>(units));
                }
            }
            for (const GameComponentCreationWave& creations : wave.componentCreationPlan.waves) {
                for (const GameComponentCreationNode& node : creations.nodes) {
                    // Skipped nodes and those without a new component put nothing on the board, so
                    // they are not booked.
                    if (!node.skip() && node.newComponent) {
                        ++counts[nameOf(node.creationParams->componentType)];
                    }
                }
            }
        }
    }

    Counts counts;
};

TEST(MixedBoard, LosesAndGainsOnlyWhatItTells) {
    // Taken before the first board and compared after the last one is gone, so an object kept
    // alive by a reference cycle shows up.
    const int living = Object::livingCount();
    for (uint64_t seed = 1; seed <= 50; ++seed) {
        // One generator places the objects and then picks the moves, so a change in the number of
        // draws while placing also changes the moves of that seed.
        Random random(seed);
        Board board(mixedLevel(random), seed);
        const Ref<Books> books = make<Books>(board);
        board.field.checkGameObjectsToCreate();
        for (int i = 0; i < 20; ++i) {
            const std::vector<MoveVariant> moves =
                board.field.getAllMoveVariants(MoveVariantInfoType::JUST_MOVE_VARIANT);
            if (moves.empty()) break;
            const MoveVariant& move =
                moves[static_cast<size_t>(random.below(static_cast<int>(moves.size())))];
            const std::string before = draw(board.field);
            // A variant with the same cell at both ends stands for a double touch, not a swap.
            if (move.fromCell == move.toCell) {
                board.scope->signal<NtfGameCellDoubleTouch>().dispatch(move.fromCell);
            } else {
                board.field.swap(*move.fromCell, *move.toCell);
            }
            // A fresh count has no entry for absent kinds, and map equality compares keys too, so
            // a kind that fell to 0 must be dropped first.
            std::erase_if(books->counts, [](const auto& each) { return each.second == 0; });
            // Stops at the first difference, since the tally would stay wrong for the moves after
            // it.
            ASSERT_EQ(countComponents(board.field), books->counts)
                << "seed " << seed << " move " << i << ": " << move.fromCell->id()
                << move.toCell->id() << "\n"
                << before << "\n\n"
                << draw(board.field);
        }
    }
    EXPECT_EQ(Object::livingCount(), living);
}

}  // namespace
}  // namespace match3::test
