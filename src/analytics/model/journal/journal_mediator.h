#pragma once

#include <string>

#include "level/model/gameStatistic/current_game_statistic.h"
#include "platform/core/context.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/coins.h"
#include "player/model/profile/profile_data.h"
#include "player/model/profile/property_scale.h"
#include "services/model/settings/local_settings.h"
#include "shop/model/bank/bank.h"
#include "story/model/quests/quest.h"

namespace model::diary {
class PageAsset;
}

namespace model::journal {

/// The base of the journals that other services keep. It turns what happens in the game into calls
/// with all figures worked out; a journal overrides those that it wants to hear.
class JournalMediator : public Mediator {
public:
    void init() final;

protected:
    explicit JournalMediator(Inject in);

    /// An amount of coins before and after a change that is never 0.
    struct CoinsChange {
        profile::Currency* currency;
        int change;
        int last;
        int current;
        const IEventContext& context;
    };
    struct EnteredGame {
        Ref<gameLevels::ILevelId> level;
        int rank;
        /// -1 where attempts aren't counted.
        int timesPlayedBefore;
    };
    struct CompletedGame : EnteredGame {
        gameStatus::IGameResult* result;
        /// The share of its goals that was reached.
        double progress;
        int movesLeft;
        int additionalMovesBought;
        Ref<gameStatistic::ICurrentGameStatistic> statistic;
        /// 0 unless it was won.
        int coinsGained;
        int specialCoinsGained;
    };

    /// Comes first; what it starts ends in `onDestroy()`.
    virtual void onInit() {}

    virtual void onCoinsChanged(const CoinsChange&) {}
    // `onCoinsChanged` is followed by one of these.
    virtual void onCoinsIncrease(const CoinsChange&) {}
    virtual void onCoinsSpend(const CoinsChange&) {}
    /// For gains and losses alike.
    virtual void onItemChanged(const inventory::IInventoryItemChangedResult&) {}
    virtual void onItemUsed(const inventory::InventoryItemAsset&) {}

    virtual void onQuestActivated(const quests::QuestAsset&) {}
    virtual void onQuestCompleted(const quests::QuestAsset&) {}
    virtual void onQuestClosed(const quests::QuestAsset&) {}
    virtual void onPageGived(const diary::PageAsset&) {}
    virtual void onTutorialCompleted(const std::string& /*step*/) {}
    /// The goods are the player's by now.
    virtual void onBankItemProduced(const bank::IBankTransaction&, const ValueRecord* /*order*/) {}

    virtual void onLevelup(int /*last*/, int /*current*/) {}
    virtual void onHealthChanged(int /*last*/, int /*current*/) {}
    /// Whether a level costs nothing. It is told again only when that has changed, also since the
    /// last run.
    virtual void onUnlimitedHealthChanged(bool) {}

    virtual void onGameEntered(const EnteredGame&) {}
    virtual void onGameCompleted(const CompletedGame&) {}

    /// The price as the bank shows it, but with a point for its comma: "6.99".
    static std::string priceOf(const bank::IBankProductView& product);

    Injector& injector() const { return injector_; }
    settings::ILocalSettings& settings() const { return *settings_; }

private:
    void listen();
    void takeCoins(profile::Currency* currency, const ValueChange& change,
                   const IEventContext& context);
    void followProfile();
    void followScale(const std::string& name, void (JournalMediator::*hook)(int, int));
    void takeEnterPrice(double price);
    void enterGame();
    void completeGame(const EnteredGame& entered, gameStatus::IGameResult* result);

    Injector& injector_;
    Ref<settings::ILocalSettings> settings_;
    Ref<profile::IProfileData> profile_;
    Ref<gameStatus::IGameStatus> status_;
};

}  // namespace model::journal
