#include "level/view/gameWindows/steps_complete_window_view.h"

#include "level/view/gameWindows/goal_views.h"
#include "level/view/gameWindows/window_parts.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "ui/game_moves_ended_window.h"
#include "utils/flags/conditional_object_value.h"

namespace view::gameWindows {

StepsCompleteWindowView::StepsCompleteWindowView(Inject in,
                                                 const Ref<ui::I_game_moves_ended_window>& clip,
                                                 Ref<match3::GameTasksList> goals,
                                                 Ref<model::inventory::InventoryItemAsset> sold,
                                                 bool withBonus)
    : LayoutWindow(clip, make<ConditionalObjectValue>(Value(), [this] { return !buying_; })),
      injector_(in.injector()),
      clip_(clip),
      goals_(std::move(goals)),
      sold_(std::move(sold)),
      withBonus_(withBonus) {}

void StepsCompleteWindowView::init() {
    ILevelsSequence& sequence = *injector_.get<notify::IGameScreenRequest>()->levelsSequence;
    hold(sequence.gameEnterWindowBanner()->display(clip_->progressContainer()));
    hold(showPet(injector_, sequence, *clip_->characterPlace(), "lose"));
    for (const Ref<match3::GameTask>& goal : goals_->tasks()) {
        clip_->tasks()->addChild(injector_.create<StepsCompleteTaskView>(goal));
    }
    fillRow(*clip_->tasks(), 1.2);
    showOffer();

    warning_ = hold(injector_.create<LeaveWarning>(clip_->popupPlace()));
    clip_->button_close()->clicked.add(this, [this] { giveUp(); });
    clip_->button_confirm_steps()->clicked.add(this, [this] { buy(); });
    onTriggered(this, sequence.over(), [this] {
        if (!buying_) close();
    });
}

void StepsCompleteWindowView::showOffer() {
    clip_->message()->setLocalizableText(sold_->description());
    clip_->button_confirm_steps()->setPrice(sold_->price());
    if (withBonus_) {
        hold(sold_->image()->display(clip_->powerup()))->withBounds();
    } else {
        clip_->powerup()->setVisible(false);
        clip_->powerup()->setIncludeInLayout(false);
    }
}

void StepsCompleteWindowView::giveUp() {
    if (warning_->passes()) close();
}

void StepsCompleteWindowView::buy() {
    using namespace model::inventoryExchange;
    const auto purchase =
        sold_->itemInstance()->buyRequest(*injector_.get<IInventoryExchange>(), 1);
    buying_ = true;
    windowRoot()->setVisible(false);
    purchase->handle(this, [this](IPurchaseResult& result) {
        buying_ = false;
        windowRoot()->setVisible(true);
        if (result.success()) return close(WindowResult::SUCCESS);
        // The time may have run out while he was in the bank.
        if (injector_.get<notify::IGameScreenRequest>()->levelsSequence->over()->triggerValue())
            close();
    });
}

}  // namespace view::gameWindows
