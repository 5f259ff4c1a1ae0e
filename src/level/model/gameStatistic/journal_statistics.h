#pragma once

#include "board/model/gameStatus/game_status.h"
#include "platform/core/injector.h"
#include "services/model/settings/local_settings.h"
#include "services/model/time/time.h"

namespace model::inventory {
class InventoryItemChangedResult;
}

namespace model::gameStatistic {

/// What the journals tell about the player of this device: since when and how often he plays, how
/// his levels end, what he buys. It counts from the moment that somebody first asks for it.
class JournalStatistics final : public virtual Object {
public:
    explicit JournalStatistics(Inject in)
        : injector_(in.injector()), settings_(in), clock_(in), status_(in) {}
    void init() override;

    int totalTimesWin() const { return settings_->readIntDef("total_times_win", 0); }
    /// Leaving a level and restarting it count, too.
    int totalTimesLose() const { return settings_->readIntDef("total_times_lose", 0); }
    Signal<int> totalTimesWinChanged;
    Signal<int> totalTimesLoseChanged;

    /// The starts of the game, with this one.
    int sessionNumber() const { return settings_->readInt("session_number"); }
    /// The time and the build of the first start.
    double installDate() const { return settings_->readFloat("install_date"); }
    int startVersion() const { return settings_->readInt("start_version"); }
    int daysAfterInstall() const;
    /// The days in a row on which he has played, with today.
    int dailyBonusDays() const { return dailyBonusDays_; }

    /// How many of each booster he has, and how many of some items he has bought in all.
    const Ref<ValueRecord>& itemsData() const { return items_; }
    Signal<const Ref<ValueRecord>&> itemsDataChanged;

private:
    void countStart();
    void countResult(const gameStatus::GameResult& result);
    void countItem(const inventory::InventoryItemChangedResult& change);
    int add(const std::string& key, int amount);

    Injector& injector_;
    Ref<settings::ILocalSettings> settings_;
    Ref<time::ITime> clock_;
    Ref<gameStatus::IGameStatus> status_;
    Ref<ValueRecord> items_;
    int dailyBonusDays_ = 0;
};
using IJournalStatistics = JournalStatistics;

}  // namespace model::gameStatistic
