/*
 * Commands that show rewards and the offer of lives by asking the game's own services for them, so
 * the usual windows and effects can be tried without earning anything.
 */
#include "rewards.h"

#include "game.h"
#include "level/model/gameLevels/game_levels.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "player/model/profile/coins.h"
#include "player/model/profile/profile.h"
#include "rewards/model/drop/drop.h"
#include "rewards/model/offers/health_offer.h"

namespace {

/// "powerup_bomb" is one of that item, "common:30" so many coins.
Ref<model::drop::IDropSourceInfo> rewardNamed(Injector& game, const std::string& word) {
    using namespace model;
    const size_t colon = word.find(':');
    // In "common:30" the colon is at 6: the six characters before it name the currency, and the
    // amount begins at 7. std::stoi throws std::invalid_argument when no number stands there.
    if (colon == std::string::npos) {
        return make<drop::DropSourceInfoFromInventoryItem>(
            game.get<inventory::InventoryItemAssetsList>()->getAsset(word));
    }
    return make<drop::DropSourceInfoFromCurrency>(
        game.get<profile::IProfile>()->coins(profile::Currency::parse(word.substr(0, colon))),
        std::stoi(word.substr(colon + 1)));
}

void dropRewards(Scenario& scenario, std::istream& arguments) {
    Injector& game = injectorOf(scenario);
    model::drop::DropInfos rewards;
    // All words of the line go into one drop, in their order.
    for (std::string each; arguments >> each;) rewards.push_back(rewardNamed(game, each));
    game.get<model::drop::IDrop>()->displayDrop(nullptr, rewards);
}

void openLivesOffer(Scenario& scenario, std::istream&) {
    Injector& game = injectorOf(scenario);
    // The offer is for whatever resource the main sequence of levels uses, so it isn't named here.
    const auto lives = game.get<model::gameLevels::IGameLevels>()->mainSequence()->resource();
    game.get<model::offers::IHealthOffer>()->request(lives, false, false);
}

}  // namespace

void addRewardCommands(Scenario& scenario) {
    scenario.add("drop", dropRewards);
    scenario.add("open lives", openLivesOffer);
}
