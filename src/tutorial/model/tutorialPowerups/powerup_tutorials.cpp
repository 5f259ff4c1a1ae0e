/*
 * Teaches boosters in two ways, both with a dialog and a stock filled up to three. Before a level,
 * the booster is made active and marked during the dialog, then the confirm button is the target,
 * and leaving the home screen completes the step. On the board, touches are locked until the right
 * booster is selected; then one cell is to be hit, and the signal after that completes the step.
 * Each stage is started by a callback of the one before.
 */
#include "tutorial/model/tutorialPowerups/powerup_tutorials.h"

#include "board/powerups/powerup_view.h"
#include "level/model/gameWindows/game_enter_window_state.h"
#include "player/model/profile/property_scale.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "story/model/diary/dialog_assets.h"
#include "tutorial/model/tutorial/tutorial_locks.h"
#include "tutorial/model/tutorialMatch3/board_tip.h"
#include "utils/trigger/on_triggered.h"

namespace model::tutorial {
namespace {

constexpr int STOCK = 3;

void topUp(inventory::IInventoryItem& item, ITutorialHandle& step) {
    // With one in stock he gets two; with three or more, nothing.
    if (item.amount() < STOCK) item.give(STOCK - item.amount(), step.eventContext());
}

Ref<inventory::IInventoryItem> itemNamed(const Inject& in, const std::string& name) {
    return in.get<inventory::InventoryItemAssetsList>()->getInventoryAsset(name)->itemInstance();
}

/// The window's play button stands at its lower edge.
const Ref<IPointInRect> FAR_TO_THE_RIGHT = make<PointByRatio>(10, 0.5);

}  // namespace

GameEnterPowerupTutorial::GameEnterPowerupTutorial(Inject in, const std::string& item,
                                                   std::string dialog)
    : injector_(in.injector()),
      handle_(in),
      item_(itemNamed(in, item)),
      dialog_(std::move(dialog)) {}

void GameEnterPowerupTutorial::execute() {
    // No lesson for players two or more levels past the unlock.
    const double level = injector_.get<profile::IProfilePropertyScale>("level")->value();
    // For an unlock at level 10, level 11 still gets the lesson and level 12 completes the step at
    // once, without gifts.
    if (level - item_->asset()->unlockLevel() > 1) return handle_->complete();

    topUp(*item_, *handle_);
    injector_.get<gameWindows::IGameEnterWindowState>()->setAsActive(*item_->asset());
    injector_.get<diary::IDialogs>()
        ->dialog(dialog_, false)
        ->onScreen("*")
        ->show()
        ->addLabelEnterListener(
            this, "showPowerup",
            [this](diary::IReplic&, const Ref<ITrigger>& left) {
                // The button is the target only until the dialog leaves this line.
                unsuspendOnTriggered(left,
                                     handle_->setTarget(make<PowerupButtonLock>(item_->asset())));
            })
        ->addCompleteListener(this, [this] { leadIntoLevel(); });
}

void GameEnterPowerupTutorial::leadIntoLevel() {
    // The arrow's source lies ten screen widths to the right, so the arrow comes in almost level
    // from that side.
    handle_->setTarget(TypeAndNameLock::of<Button>("#button_confirm", FAR_TO_THE_RIGHT));
    const auto atHome = injector_.get<view::IActiveScreenTriggerFabric>()->getTrigger("home");
    onTriggered(this, notTrue(atHome), [this] { handle_->complete(); });
}

// The type's name serves twice: it finds the inventory item here and the booster's view in
// leadToTab().
InGameEnterPowerupTutorial::InGameEnterPowerupTutorial(Inject in, match3::CellPosition cell,
                                                       match3::PowerupType type, std::string dialog,
                                                       std::string tip)
    : injector_(in.injector()),
      handle_(in),
      cell_(cell),
      type_(type),
      item_(itemNamed(in, std::string(nameOf(type)))),
      dialog_(std::move(dialog)),
      tipName_(std::move(tip)) {}

void InGameEnterPowerupTutorial::execute() {
    // Held through the dialog and the way to the tab, so that no move is made before the booster
    // is selected.
    boardLock_ = injector_.get<view::games::GameFieldMediator>()->suspendUserInteraction(this);
    injector_.get<diary::IDialogs>()
        ->dialog(dialog_, false)
        ->onScreen("game")
        ->show()
        ->addCompleteListener(this, [this] { leadToTab(); });
}

void InGameEnterPowerupTutorial::leadToTab() {
    topUp(*item_, *handle_);
    const Ref<ISuspended> target = handle_->setTarget(
        TypeAndNameLock::of<view::games::PowerupView>(std::string(nameOf(type_))));
    tip_ = tellBesideBoard(injector_, tipName_);

    // The callback has to remove its own slot, which exists only once add() has returned; hence
    // the shared box.
    const auto armed = std::make_shared<Slot>();
    *armed = injector_.get<match3::NtfPowerupSelected>()->add(
        this, [this, target, armed](match3::PowerupType selected) {
            // Another booster changes nothing, and the wait goes on.
            if (selected != type_) return;
            armed->remove();
            // Emptied as it is released, so onDestroy() doesn't release it again.
            std::exchange(boardLock_, nullptr)->release();
            target->release();
            leadToCell();
        });
}

void InGameEnterPowerupTutorial::leadToCell() {
    tip_->next();
    // He can't put it away again: only the board takes touches.
    handle_->setTarget(make<EverythingLock>());
    // Listens before the lesson is created, so its signal can't be missed. The lesson has just one
    // signal, so the text needs no check.
    injector_.get<notify::NtfGameFieldTutorialItemRequest>()->addOnce(this, [this] {
        onBoard_ = {};
        handle_->complete();
    });
    // `from` and `to` are the same cell: it is a place to hit, not a swap.
    const auto lesson = injector_.create<view::games::GameFieldTutorial>(
        std::vector<view::games::GameFieldTutorialItem>{
            {.from = cell_, .to = cell_, .matches = false, .canMoveBoth = false},
            {.signal = "complete"}});
    onBoard_ = Weak(lesson.get());
}

// Undoes whatever stage the step had reached. After a full lesson only the tip is left to release.
void InGameEnterPowerupTutorial::onDestroy() {
    if (onBoard_) onBoard_->breakOff();
    if (boardLock_) boardLock_->release();
    if (tip_) tip_->release();
}

}  // namespace model::tutorial
