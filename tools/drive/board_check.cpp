/*
 * Walks over the cells of the board and collects a line for each difference between what a cell's
 * model holds and what its views show. The views met on the way go into a set, and the search
 * through the layers afterwards reports views outside that set, so the cells have to come first.
 * The counters of goals and moves are compared last. While a hint is showing, places and shapes
 * aren't compared.
 */
#include "board_check.h"

#include <cmath>
#include <set>

#include "board/animations/hint/next_move_helper.h"
#include "board/components/barriers/transforming_by_game_item_component_view.h"
#include "board/components/barriers/water_view.h"
#include "board/components/creatures/ladybug_view.h"
#include "board/components/creatures/rabbit_in_bushes_view.h"
#include "board/components/creatures/spider_view.h"
#include "board/components/multicell/radish_view.h"
#include "board/field/game_field_mediator.h"
#include "board/screen/game_view.h"
#include "board/screen/task_views.h"
#include "match3/components/barriers/water.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "ui/game_gui.h"

namespace {

using namespace view::games;

// Places, scales and alpha are fractions that arithmetic may leave slightly off, so 0.995 passes
// for 1 and 0.98 doesn't.
bool near(double a, double b) {
    return std::abs(a - b) < 0.01;
}

bool standsAt(const DisplayObject& object, const Point& place) {
    return near(object.x(), place.x) && near(object.y(), place.y);
}

bool fullyShown(const DisplayObject& object) {
    return object.visible() && near(object.alpha(), 1);
}

bool inShape(const DisplayObject& object) {
    return near(object.scaleX(), 1) && near(object.scaleY(), 1) && near(object.rotation(), 0);
}

/// Whether the view has caught up with all that can become of an object of its kind.
bool showsStateOf(const GameComponentView& view, const GameComponent& object) {
    using enum GameComponentType;
    // A view without such a figure goes on to the comparison by type; one that has it must hold it
    // inside and fully shown.
    if (const DisplayObject* figure = view.displayObject()) {
        if (!figure->isInside(&view) || !fullyShown(*figure)) return false;
    }
    switch (object.type()) {
        case RABBIT_IN_BUSHES:
            return view.currentLevel() == object.level() &&
                   static_cast<const RabbitInBushesView&>(view).hasHiddenRabbit() ==
                       object.params().hasHiddenRabbit;
        case RADISH:
            return static_cast<const RadishView&>(view).radishCount() == object.level();
        case WATER:
            return static_cast<const WaterView&>(view).directions() ==
                   static_cast<const Water&>(object).allWithWaterDirections();
        // No level is compared here, just its sign: below 0 the ladybug must be activated, from 0
        // on it must not be. The spider follows the same rule.
        case LADYBUG:
            return (static_cast<const LadybugView&>(view).currentState() ==
                    LadybugState::ACTIVATED) == (object.level() < 0);
        case SPIDER:
            return (static_cast<const SpiderView&>(view).currentState() ==
                    SpiderState::THUNDERSTRUCK) == (object.level() < 0);
        case RAINBOW_FLOWER:
        case CHAMELEON: {
            const GameItemType colour = object.params().itemType;
            const std::string& picture =
                static_cast<const TransformingByGameItemComponentView&>(view)
                    .coloredDisplayObject()
                    ->name();
            // The name of a real item has to occur somewhere in the picture's name, which may be
            // longer.
            return picture.find(isRealItem(colour) ? nameOf(colour) : "") != std::string::npos;
        }
        default:
            // The level matters for components with destroy stages or with a multilevel view. The
            // others pass, as nothing else is known to compare.
            const bool counts = object.specification().hasDestroyStagesCount ||
                                dynamic_cast<const MultilevelGameComponentView*>(&view);
            return !counts || view.currentLevel() == object.level();
    }
}

// Good for one run: run() moves the findings out, and the set of known views isn't emptied.
class BoardCheck {
public:
    explicit BoardCheck(Injector& game)
        : game_(game),
          board_(*game.get<GameFieldMediator>()),
          hinting_(board_.nextMoveHelper().moveVariantShowing()) {}

    std::vector<std::string> run() && {
        for (const Ref<GameCellView>& each : board_.view().cellsViews()) {
            const std::string where = std::to_string(each->cell().rowIndex()) + "," +
                                      std::to_string(each->cell().columnIndex()) + ": ";
            checkItem(*each, where);
            checkComponents(*each, where);
        }
        // A board without a move keeps what was destroyed.
        if (board_.gameField().moveVariantExists()) checkLayers();
        checkCounters();
        return std::move(found_);
    }

private:
    // Hands the condition back, so that a caller can stop before it uses a view that is null.
    bool expect(bool holds, const std::string& otherwise) {
        if (!holds) found_.push_back(otherwise);
        return holds;
    }

    void checkView(const GameObjectView& view, const GameCellView& cell, const std::string& what) {
        // Noted before the checks, so that a view with a fault still counts as belonging to a cell
        // when the layers are searched.
        known_.insert(&view);
        expect(view.isInside(&board_.view()), what + " isn't in a layer of the board");
        expect(fullyShown(view), what + " can't be seen");
        expect(hinting_ || standsAt(view, cell.cellPos()), what + " isn't in its place");
        expect(hinting_ || inShape(view), what + " is out of shape");
    }

    void checkItem(const GameCellView& cell, const std::string& where) {
        const GameItemView* view = cell.itemView();
        const std::string what = where + std::string(nameOf(cell.cell().itemType()));
        // An empty cell must have no item view, and then there is nothing further to compare.
        if (!cell.cell().hasItem()) {
            expect(!view, where + "an item is shown where there is none");
            return;
        }
        if (!expect(view, what + " has no view")) return;
        expect(view->itemType() == cell.cell().itemType(),
               what + " is shown as " + std::string(nameOf(view->itemType())));
        checkView(*view, cell, what);
        // The view stands at the cell's place and the picture at the middle within the view: at
        // (40, 40) if a cell is 80 by 80.
        const Point middle{board_.view().cellWidth() / 2, board_.view().cellHeight() / 2};
        expect(fullyShown(*view->image()), what + " hides its picture");
        expect(hinting_ || (inShape(*view->image()) && standsAt(*view->image(), middle)),
               what + " doesn't rest");
    }

    void checkComponents(const GameCellView& cell, const std::string& where) {
        size_t drawnHere = 0;
        for (const Ref<GameComponent>& each : cell.cell().components()) {
            const MulticellGameComponent* multicell = each->asMulticell();
            // A component over several cells is looked at from its base cell alone. Elsewhere it
            // is neither expected to have a view nor counted.
            if (multicell && multicell->baseCell() != &cell.cell()) continue;
            ++drawnHere;
            const std::string what = where + std::string(each->name());
            const GameComponentView* view = cell.getComponentView(*each);
            if (!expect(view, what + " has no view")) continue;
            checkView(*view, cell, what);
            expect(showsStateOf(*view, *each), what + " shows another state");
        }
        // Missing views have been reported above, so just a surplus matters here: two components
        // with three views give one line.
        expect(cell.componentsViews().size() <= drawnHere, where + "has a view too many");
    }

    // Whatever lies directly among the items must be a known view, of whatever type. The four
    // animation layers must be empty, so there each child is a finding without further tests.
    void checkLayers() {
        findStrayViews(board_.view());
        for (const Ref<DisplayObject>& each : board_.view().itemsContainer().children()) {
            expect(known_.contains(each.get()), each->toString() + " is left among the items");
        }
        const IAnimationFactory::Layers& layers = board_.animationFactory().layers();
        for (const Container* layer :
             {layers.top, layers.bottom, layers.superTop, layers.screenTop}) {
            for (const Ref<DisplayObject>& each : layer->children()) {
                expect(false,
                       each->toString() + " \"" + each->name() + "\" is left in " + layer->name());
            }
        }
    }

    void findStrayViews(const Container& layer) {
        for (const Ref<DisplayObject>& each : layer.children()) {
            // This test comes before the one for containers, so the inside of a piece's view isn't
            // searched. Other containers are, to any depth.
            if (dynamic_cast<const GameObjectView*>(each.get())) {
                expect(known_.contains(each.get()), each->toString() + " belongs to no cell");
            } else if (const auto* inner = dynamic_cast<const Container*>(each.get())) {
                findStrayViews(*inner);
            }
        }
    }

    void checkCounters() {
        const Ref<GameTasksList> tasks = game_.get<IGameTasksList>();
        for (const Ref<GameTask>& each : tasks->tasks()) {
            const std::string& id = each->asset().id;
            // A view that counts below 0 is taken as showing 0.
            const double shown =
                std::max(game_.get<ITaskViewList>()->getTaskView(id)->currentValue(), 0.0);
            // A completed goal has nothing left, whatever its progress value says. With -1 in the
            // view both sides become 0 and agree.
            const double left = each->isCompleted() ? 0 : each->progressValue();
            expect(shown == left, utils::format("the goal %s shows %s, not %s", id, shown, left));
        }
        // A won level counts its moves down by itself.
        const std::string moves = game_.get<IGameView>()->clip().steps_count()->text();
        expect(tasks->isCompleted() ||
                   moves == std::to_string(game_.get<IGameStepsCounter>()->stepsLeft()),
               "the counter shows " + moves + " moves");
    }

    Injector& game_;
    GameFieldMediator& board_;
    /// The hint moves some pieces.
    bool hinting_;
    // Addresses of the item and component views that belong to cells. They are compared with the
    // children of the layers and not followed.
    std::set<const DisplayObject*> known_;
    std::vector<std::string> found_;
};

}  // namespace

std::vector<std::string> checkBoard(Injector& game) {
    return BoardCheck(game).run();
}
