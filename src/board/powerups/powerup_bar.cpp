/*
 * Fills the bar with a tab for each booster of the level and carries choices between the two. A
 * chosen tab is reported to the level as NtfPowerupUsed, and an index of -1 clears the active
 * bonus. When the level reports a finished powerup, one is taken from the player's stock and the
 * bar returns to -1. The play phase decides whether the bar takes touches.
 */
#include "board/powerups/powerup_bar.h"

#include <algorithm>

#include "board/model/gameStatus/game_status.h"
#include "board/screen/game_view.h"
#include "match3/level/level_scope.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "ui/game_gui.h"
#include "ui/game_powerup_item.h"
#include "utils/trigger/trigger_handler.h"

namespace view::games {
namespace {

constexpr int STEPS_LEFT_FOR_HINT = 3;

}  // namespace

GamePowerupsMediator::GamePowerupsMediator(Inject in)
    : injector_(in.injector()), view_(in), level_(in) {}

void GamePowerupsMediator::init() {
    injector_.map<GamePowerupsMediator>().toValue(this);
    // The group would choose the first tab that it gets; tabs refuse that while the bar takes no
    // touches.
    bar().setTouchable(false);
    addTabs();
    // Comes before the listener is added, so this first reset doesn't reach the level.
    bar().setIndex(-1);

    bar().indexChanged.add(this, [this](assets::TabsGroup&, int index) { onIndexChanged(index); });
    level_->signal<NtfPowerupActivateComplete>().add(
        this, [this](IGameBonus* used) { onPowerupActivateComplete(*used); });
    level_->signal<NtfSuspendUserInteractionChanged>().add(this, [this](bool locked) {
        if (!locked) offerBooster();
    });
    const Ref<ITrigger> playing = injector_.get<model::gameStatus::IGameStatus>()->isPlayPhase();
    hold(make<TriggerHandler>(playing, [this](bool open) {
             bar().setTouchable(open);
             // Puts down a booster that is still armed when the play phase ends; onIndexChanged()
             // then clears the level's active bonus.
             if (!open) bar().setIndex(-1);
         })->keepValueOnRelease());
}

// tabs_ and the bar's children must keep the same order, because onIndexChanged() looks up tabs_
// by the bar's index. PowerupViewType::parse() throws on a name that it doesn't know, so each
// booster here needs a view type.
void GamePowerupsMediator::addTabs() {
    std::vector<Ref<IGameBonus>> boosters = level_->get<IGamePowerupsManager>().gamePowerups();
    std::ranges::sort(boosters, {}, [](const Ref<IGameBonus>& each) { return each->type(); });
    for (const Ref<IGameBonus>& each : boosters) {
        const Ref<IBoosterItem> item = cast<IBoosterItem>(each);
        tabs_.push_back(make<PowerupView>(ui::game_powerup_item::create(injector_), item,
                                          PowerupViewType::parse(item->name())));
        bar().addChild(tabs_.back());
    }
}

assets::TabsGroup& GamePowerupsMediator::bar() const {
    return *view_->clip().powerup_container();
}

PowerupView* GamePowerupsMediator::tabOf(BonusType type) const {
    for (const Ref<PowerupView>& each : tabs_) {
        if (each->powerup().type() == type) return each.get();
    }
    return nullptr;
}

void GamePowerupsMediator::onIndexChanged(int index) {
    if (index < 0) return level_->get<IActivePowerupSelector>().setActiveBonus(nullptr);
    level_->signal<NtfPowerupUsed>().call(&tabs_[static_cast<size_t>(index)]->powerup());
}

void GamePowerupsMediator::onPowerupActivateComplete(IGameBonus& used) {
    // Bonuses without a tab end here: nothing is taken and the choice in the bar stays.
    if (!tabOf(used.type())) return;
    // The board is in the middle of its move, and must get to its end.
    uncaught::guard([&] { used.take(); });
    bar().setIndex(-1);
}

/// Points out the booster that helps with the last open goal, whether or not the player has one.
void GamePowerupsMediator::offerBooster() {
    if (level_->stepsCounter().stepsLeft() > STEPS_LEFT_FOR_HINT) return;
    const GameTask* last = nullptr;
    for (const Ref<GameTask>& each : level_->tasks().tasks()) {
        if (each->ignorePowerupAlert()) continue;
        // Leaves at the second task that counts, or at one that needs no alert. So `last` is set
        // only if exactly one task counts and it asks for a powerup.
        if (last || !each->needPowerupAlert()) return;
        last = each.get();
    }
    const PowerupView* tab = last ? tabOf(last->alertingPowerupType()) : nullptr;
    // Neither a booster whose level isn't reached nor one that is still on its way is pointed out.
    if (!tab || tab->powerup().locked() || tab->isLocked()) return;
    level_->signal<NtfBonusAlertRequest>().call(tab->powerup().type());
}

}  // namespace view::games
