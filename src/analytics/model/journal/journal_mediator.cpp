#include "analytics/model/journal/journal_mediator.h"

#include "board/model/profile/game_complete_coins_reward.h"
#include "level/model/gameStatistic/player_rank.h"
#include "match3/level/level_scope.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "player/model/profile/game_results.h"
#include "story/model/diary/diary.h"
#include "tutorial/model/tutorial/completed_tutorial.h"
#include "utils/binding/value_handle.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"

namespace model::journal {

JournalMediator::JournalMediator(Inject in)
    : injector_(in.injector()), settings_(in), profile_(in), status_(in) {}

std::string JournalMediator::priceOf(const bank::IBankProductView& product) {
    std::string price = product.price()->render();
    if (const size_t comma = price.find(','); comma != std::string::npos) price[comma] = '.';
    return price;
}

void JournalMediator::init() {
    onInit();
    listen();
    onTriggered(this, profile_->readyStatus(), [this] { followProfile(); });
    hold(make<TriggerHandler>(status_->inGame(), [this](bool inGame) {
        if (inGame) enterGame();
    }));
}

void JournalMediator::listen() {
    injector_.get<profile::NtfCoinsChanged>()->add(
        this, [this](profile::Currency* currency, const ValueChange& change,
                     const Ref<IEventContext>& context) { takeCoins(currency, change, *context); });

    const auto changeItem = [this](const inventory::IInventoryItemChangedResult& change) {
        onItemChanged(change);
    };
    injector_.get<inventory::NtfInventoryItemGived>()->add(this, changeItem);
    injector_.get<inventory::NtfInventoryItemTaked>()->add(this, changeItem);
    injector_.get<inventory::NtfInventoryItemUsed>()->add(
        this, [this](const inventory::IInventoryItem& item) { onItemUsed(*item.asset()); });

    const auto tell = [this](void (JournalMediator::*hook)(const quests::QuestAsset&)) {
        return [this, hook](const quests::IQuest& quest) {
            if (const Ref<quests::QuestAsset> asset = quest.asset()) (this->*hook)(*asset);
        };
    };
    injector_.get<quests::NtfQuestActivated>()->add(this, tell(&JournalMediator::onQuestActivated));
    injector_.get<quests::NtfQuestCompleted>()->add(this, tell(&JournalMediator::onQuestCompleted));
    injector_.get<quests::NtfQuestClosed>()->add(this, tell(&JournalMediator::onQuestClosed));

    injector_.get<diary::NtfDiaryPageGived>()->add(
        this, [this](const diary::PageAsset& page) { onPageGived(page); });
    injector_.get<tutorial::NtfTutorialCompleted>()->add(
        this, [this](const std::string& step) { onTutorialCompleted(step); });
    injector_.get<bank::NtfBankProductProduced>()->add(
        this, [this](const bank::IBankTransaction& transaction, const Ref<ValueRecord>& order) {
            onBankItemProduced(transaction, order.get());
        });
}

void JournalMediator::takeCoins(profile::Currency* currency, const ValueChange& change,
                                const IEventContext& context) {
    const CoinsChange told{currency, change.currentValue - change.lastValue, change.lastValue,
                           change.currentValue, context};
    if (told.change == 0) return;
    onCoinsChanged(told);
    told.change > 0 ? onCoinsIncrease(told) : onCoinsSpend(told);
}

void JournalMediator::followProfile() {
    followScale("level", &JournalMediator::onLevelup);
    followScale("health", &JournalMediator::onHealthChanged);
    hold(make<ValueHandle>(injector_.get<profile::IStatGameEnterPrice>(), "value",
                           [this](double price) { takeEnterPrice(price); }));
}

void JournalMediator::followScale(const std::string& name,
                                  void (JournalMediator::*hook)(int, int)) {
    const auto scale = injector_.get<profile::IProfilePropertyScale>(name);
    scale->propertyChangedSignal().add(
        this, [this, hook, last = static_cast<int>(scale->value())](
                  INotifyPropertyChanged&, std::string_view property, const Value& value) mutable {
            const int current = property == "value" ? value.toInt() : last;
            if (current != last) (this->*hook)(std::exchange(last, current), current);
        });
}

void JournalMediator::takeEnterPrice(double price) {
    constexpr const char* TOLD = "statGameEnterPrice";
    if (settings_->readFloatDef(TOLD, 0) == price) return;
    settings_->writeFloat(TOLD, price);
    onUnlimitedHealthChanged(price == 0);
}

void JournalMediator::enterGame() {
    const auto ranks = injector_.get<gameStatistic::IPlayerRank>();
    const Ref<gameLevels::ILevelId> level = status_->levelId();
    const EnteredGame entered{level, ranks->getRank(*level), ranks->getEnterAttempts(*level) - 1};
    onGameEntered(entered);
    status_->result()->handle(this, [this, entered](const Value& error, const Value& result) {
        if (error.isNone()) completeGame(entered, result.object<gameStatus::IGameResult>());
    });
}

void JournalMediator::completeGame(const EnteredGame& entered, gameStatus::IGameResult* result) {
    // A level that is left before its board has started has nothing to tell.
    if (!injector_.has<gameStatistic::ICurrentGameStatistic>()) return;
    const auto board = injector_.get<match3::LevelScope>();
    const auto reward = injector_.get<profile::IGameCompleteCoinsReward>();
    const bool won = result->success();
    onGameCompleted({entered, result, board->tasks().preciseProgress(),
                     board->stepsCounter().stepsLeft(), board->stepsCounter().gameFailures(),
                     injector_.get<gameStatistic::ICurrentGameStatistic>(),
                     won ? reward->count() : 0, won ? reward->specialCount() : 0});
}

}  // namespace model::journal
