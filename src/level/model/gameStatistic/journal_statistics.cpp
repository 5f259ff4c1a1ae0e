/*
 * Keeps lasting counts for the journals in the local settings: starts, wins, losses and items.
 * init() loads the item figures, counts this start, then listens for results and inventory
 * changes. The counters go through add(), which returns the new total for the signals and for
 * items_, itself saved as JSON under items_data.
 */
#include "level/model/gameStatistic/journal_statistics.h"

#include <limits>

#include "level/model/gameStatistic/stored_figures.h"
#include "platform/core/encoding/json.h"
#include "player/model/inventory/inventory_item.h"
#include "rewards/model/daily/daily_counter.h"
#include "services/config/client_version.h"
#include "services/model/journal/event_context.h"
#include "services/model/settings/typed_settings.h"
#include "utils/trigger/trigger_handler.h"

namespace model::gameStatistic {

void JournalStatistics::init() {
    items_ = readFigures(settings_->readStringDef("items_data", "{}"));
    countStart();
    // The result is asked for each time inGame turns true, so later games are counted as well as
    // the first.
    hold(make<TriggerHandler>(status_->inGame(), [this](bool inGame) {
        if (!inGame) return;
        status_->result()->handle(this, [this](const Value& error, const Value& result) {
            if (error.isNone()) countResult(*result.object<gameStatus::GameResult>());
        });
    }));
    const auto count = [this](inventory::InventoryItemChangedResult& change) { countItem(change); };
    injector_.get<inventory::NtfInventoryItemGived>()->add(this, count);
    injector_.get<inventory::NtfInventoryItemTaked>()->add(this, count);
}

// Measured from the exact moment of the first start, not by calendar dates.
int JournalStatistics::daysAfterInstall() const {
    return toInt32((clock_->ms() - installDate()) / IntervalUnits::DAY->ms);
}

void JournalStatistics::countStart() {
    // Written only while the key is missing, so later starts leave the first time and build alone.
    if (!settings_->hasKey("install_date")) settings_->writeFloat("install_date", clock_->ms());
    if (!settings_->hasKey("start_version")) {
        settings_->writeInt("start_version", injector_.get<config::IClientVersion>()->buildNumber);
    }
    add("session_number", 1);
    const auto days =
        make<daily::DailyCounter>(make<settings::SettingsWithPrefix>(settings_, "daily."), *clock_,
                                  IntervalUnits::DAY, std::numeric_limits<int>::max());
    days->applyBonus();
    dailyBonusDays_ = days->continuousVisitCount();
}

void JournalStatistics::countResult(const gameStatus::GameResult& result) {
    if (result.success()) {
        totalTimesWinChanged.dispatch(add("total_times_win", 1));
    } else {
        totalTimesLoseChanged.dispatch(add("total_times_lose", 1));
    }
}

void JournalStatistics::countItem(const inventory::InventoryItemChangedResult& change) {
    const inventory::InventoryItemAsset& item = *change.inventoryItem()->asset();
    const bool isBooster = item.category() == inventory::InventoryCategory::GAME_BONUS;
    const bool isBought = item.logToJournal() && change.context()->name() == "buy_inventory_item";
    if (!isBooster && !isBought) return;

    // This is the amount he has now, not the change, so it holds after giving and taking alike.
    if (isBooster) items_->set(item.name(), change.inventoryItem()->amount());
    if (isBought) {
        // Tells a direct purchase from an item that came with another one. If item "a" with alias
        // "b" is bought directly, total_a and total_b are set; otherwise total_indirect_a and
        // total_indirect_b are.
        const bool itself = change.context()->args()->get("item").toText() == item.name();
        for (const std::string& name : {item.name(), item.logToJournalAlias()}) {
            if (name.empty()) continue;
            items_->set((itself ? "total_" : "total_indirect_") + name,
                        add("inventory." + name, change.changed()));
        }
    }
    settings_->writeString("items_data", toJson(items_));
    itemsDataChanged.dispatch(items_);
}

int JournalStatistics::add(const std::string& key, int amount) {
    return make<settings::IntValueFromIO>(settings_, key, 0)->inc(amount);
}

}  // namespace model::gameStatistic
