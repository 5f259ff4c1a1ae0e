#include "events/model/weeklyEventsCrown/crown_bonuses.h"

#include <algorithm>
#include <vector>

#include "platform/core/time.h"
#include "services/model/journal/event_context.h"
#include "utils/async/async_results.h"
#include "utils/workflow/parallel_worker.h"

namespace model::weeklyEventsCrown {
namespace {

/// The bonuses for one, two and three crowns.
const std::vector<std::string> BONUSES[] = {
    {"crown_bonus_item_bomb"},
    {"crown_bonus_item_bombblender"},
    {"crown_bonus_item_bombblender", "crown_bonus_moves_3"},
};

/// Why the player got a booster. The journals know it by this spelling.
class CrownBonusContext final : public journal::IEventContext {
public:
    explicit CrownBonusContext(const inventory::InventoryItemAsset& item)
        : IEventContext("crown_bonus_gived", {{"crown_step", item.name()}}) {}
};

}  // namespace

Ref<IAsyncResult> CrownBonusItemAsset::activate(IGameStepsCounter&,
                                                IGamePowerupsManager& gamePowerupsManager,
                                                GameStepsMediator&) {
    const auto booster = env()
                             .injector()
                             .get<inventory::InventoryItemAssetsList>()
                             ->getAssetAs<inventory::GameBonusInventoryItemAsset>(item_);
    const Ref<inventory::IInventoryItem> item = booster->itemInstance();
    item->give(1, make<CrownBonusContext>(*booster));
    gamePowerupsManager.addBonuses({cast<match3::IGameBonus>(item)});
    return SuccessedAsyncResult::TRUE;
}

Ref<IAsyncResult> CrownBonusMovesAsset::activate(IGameStepsCounter& gameSteps,
                                                 IGamePowerupsManager&,
                                                 GameStepsMediator& gameStepsView) {
    constexpr double betweenMoves = 800;
    if (moves_ < 1) return SuccessedAsyncResult::TRUE;
    const auto added = make<PromiseResult>();
    for (int i = 0; i < moves_; ++i) {
        Timers::once(&gameStepsView, i * betweenMoves, [=, this, &gameSteps, &gameStepsView] {
            gameStepsView.updateStepsAdd(gameSteps.stepsLeft() + i + 1);
            if (i + 1 < moves_) return;
            gameSteps.addSteps(moves_, false);
            added->complete(true);
        });
    }
    return added;
}

Ref<IAsyncResult> CrownBonusSet::getBonus(int crowns, IGameStepsCounter& gameSteps,
                                          IGamePowerupsManager& gamePowerupsManager,
                                          GameStepsMediator& gameStepsView) {
    return make<AsyncResult>([&](const Ref<IPromise>& given) {
        const auto bonuses = make<ParallelWorker>([given] { given->complete(true); });
        for (const std::string& each : BONUSES[std::clamp(crowns, 1, 3) - 1]) {
            const Ref<AsyncTask> bonus = bonuses->getTask();
            items_->getAssetAs<ICrownBonus>(each)
                ->activate(gameSteps, gamePowerupsManager, gameStepsView)
                ->handle(this, [bonus](const Value&, const Value&) { bonus->complete(); });
        }
        bonuses->start();
    });
}

}  // namespace model::weeklyEventsCrown
