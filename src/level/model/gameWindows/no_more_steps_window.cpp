/*
 * Offers more moves, with a booster from the second purchase on, when a level has run out of them.
 * The count of earlier purchases picks the offer, and the window's result settles the promise that
 * the caller already holds. Moves and booster are added before the promise completes, so a caller
 * who goes on finds them in place.
 */
#include "level/model/gameWindows/no_more_steps_window.h"

#include <algorithm>
#include <optional>

#include "level/view/gameWindows/steps_complete_window_view.h"
#include "level/view/gameWindows/window_parts.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"
#include "rewards/model/offers/offers.h"
#include "screens/view/application/application_view.h"
#include "ui/game_moves_ended_window.h"

namespace model::gameWindows {
namespace {

constexpr int MOVES_FOR_SALE = 5;

/// What is offered after no purchase of moves in this level, after one, after two, and from the
/// third on.
const struct {
    const char* name;
    std::optional<match3::BonusType> bonus;
} MOVES_OFFERS[] = {
    {"additional_moves_offer", std::nullopt},
    {"powerup_bomb_and_moves_offer", match3::BonusType::BOMB},
    {"powerup_blender_and_moves_offer", match3::BonusType::BLENDER},
    {"powerup_bombblender_and_moves_offer", match3::BonusType::BOMB_BLENDER},
};

struct MovesForSale {
    /// Null when the player can't buy any yet.
    Ref<inventory::InventoryItemAsset> item;
    // Null when the offer has moves alone, or when the item found isn't an `IGameBonus`.
    Ref<match3::IGameBonus> bonus;
};

MovesForSale movesForSale(Injector& injector, int purchases) {
    const auto& items =
        injector.get<offers::OfferAssetsList>()->getOfferAsset(data::Offers::moves_ended)->items;
    // After 5 purchases the search begins at min(5, 3) = 3. If that item is missing or locked,
    // offers 2, 1 and 0 are tried in turn, so a player gets the best one open to him.
    for (int i = std::min<int>(purchases, std::size(MOVES_OFFERS) - 1); i >= 0; --i) {
        const auto& [name, bonus] = MOVES_OFFERS[i];
        const Ref<inventory::InventoryItemAsset> item = items->getAsset(name)->purchaseItem();
        if (!item || item->itemInstance()->locked()) continue;
        if (!bonus) return {item, nullptr};
        // What is bought is the offer's item; the booster that goes with it is looked up in the
        // inventory list under the name of its type.
        const auto booster =
            injector.get<inventory::InventoryItemAssetsList>()->getInventoryAsset(nameOf(*bonus));
        return {item, cast<match3::IGameBonus>(booster->itemInstance())};
    }
    // No offer was open. The null `item` makes `requestMoreSteps` fail without showing a window.
    return {};
}

}  // namespace

Ref<IAsyncResult> NoMoreStepsWindow::requestMoreSteps(match3::GameTasksList& tasks,
                                                      match3::GameStepsCounter& steps,
                                                      match3::GamePowerupsManager& powerups) {
    using namespace view::gameWindows;
    const auto answer = make<PromiseResult>();
    const MovesForSale sale = movesForSale(injector_, steps.gameFailures());
    if (!sale.item) {
        // The same error as when the player closes the window, so the caller needs no case of its
        // own for having nothing to sell.
        answer->error(view::WindowResult::CLOSE);
        return answer;
    }
    const auto clip =
        createInSkin<ui::I_game_moves_ended_window, ui::game_moves_ended_window_special,
                     ui::game_moves_ended_window_hard, ui::game_moves_ended_window_normal>(
            injector_, "game_moves_ended_window");
    const auto window =
        injector_.create<StepsCompleteWindowView>(clip, &tasks, sale.item, sale.bonus != nullptr);
    const auto handle = offer(injector_.get<view::IApplicationView>()->windowsQueue(), window);
    // The handler belongs to `steps` and holds plain references, so `powerups` must live as long
    // as `steps` does.
    handle->result()->handle(
        &steps, [&steps, &powerups, answer, bonus = sale.bonus](const Value&, const Value& result) {
            // Any result other than `SUCCESS` counts as giving up, and nothing is added.
            if (result != view::WindowResult::SUCCESS)
                return answer->error(view::WindowResult::CLOSE);
            steps.addSteps(MOVES_FOR_SALE, true);
            if (bonus) powerups.addBonuses({bonus});
            answer->complete(true);
        });
    return answer;
}

}  // namespace model::gameWindows
