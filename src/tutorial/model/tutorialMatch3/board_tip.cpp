/*
 * Makes a tip from a dialog and tells it which places to leave free: the board's cells and the
 * information panel. The caller owns the result and has to release it.
 */
#include "tutorial/model/tutorialMatch3/board_tip.h"

#include "board/field/game_field_mediator.h"
#include "board/screen/game_view.h"
#include "story/model/diary/dialog_assets.h"
#include "ui/game_gui.h"

namespace model::tutorial {
namespace {

/// The cells of the board with the frame around them.
std::vector<Rectangle> placesOf(const view::games::GameFieldMediator& board) {
    constexpr double frame = 20;
    const view::games::GameFieldView& view = board.view();
    std::vector<Rectangle> places;
    for (const match3::GameCell& each : board.gameField().gameCells()) {
        // Gaps in the field aren't listed, so the tip isn't kept away from them.
        if (!each.isGameCell()) continue;
        const Point at = view.getCellPos(each.rowIndex(), each.columnIndex());
        places.push_back(Rectangle{at.x, at.y, view.cellWidth(), view.cellHeight()}.grown(frame));
    }
    return places;
}

}  // namespace

Ref<tutorialTip::TipFromDialogAsset> tellBesideBoard(Injector& injector,
                                                     const std::string& dialog) {
    const auto tip = make<tutorialTip::TipFromDialogAsset>(
        *injector.get<diary::DialogAssetsList>()->getAsset(dialog),
        *injector.get<tutorialTip::ITutorialTip>());
    const auto board = injector.get<view::games::GameFieldMediator>();
    // The places are in the board view's own coordinates and are measured once, at this call.
    tip->keepClearOf(&board->view(), placesOf(*board));
    LayoutGroup* panel = injector.get<view::games::IGameView>()->clip().informationPanel();
    // The panel is one rectangle from its own origin, with a weight of its own.
    tip->keepClearOf(panel, {{0, 0, panel->width(), panel->height()}}, /*weight=*/20);
    return tip;
}

}  // namespace model::tutorial
