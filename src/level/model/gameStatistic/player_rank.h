#pragma once

#include <unordered_map>

#include "board/model/gameLevels/level_id.h"
#include "platform/core/injector.h"
#include "services/model/dataStorage/tables.h"

namespace match3 {
class LevelAsset;
}
namespace model::dataStorage {
class DataStorage;
}
namespace model::variables {
class Variables;
}

namespace model::gameStatistic {

using gameLevels::ILevelId;

/// How the player got on with each level: one row of his tables for each.
class GameLevelStatisticsStorage final : public virtual Object {
public:
    using Row = dataStorage::UserGameLevelsRecord;
    /// The rank of a row that hasn't one yet.
    static constexpr int NO_RANK = -1;

    explicit GameLevelStatisticsStorage(Inject in);
    void init() override;

    /// Made when it is first asked for.
    Ref<Row> of(const ILevelId& level);
    /// As if the player had never tried it; what he has won there stays.
    void clearRankStatistics(const ILevelId& level);

private:
    Ref<Row> findOrAdd(const ILevelId& level);
    void takeOverOldFigures(const ILevelId& level, Row& row) const;

    Ref<dataStorage::DataStorage> storage_;
    Ref<variables::Variables> oldFigures_;
    std::unordered_map<std::string, Ref<Row>> found_;
};
using IGameLevelStatisticsStorage = GameLevelStatisticsStorage;

/// Keeps levels from being too hard. A level has a way of drawing new items for each rank from 0 to
/// 3, each kinder than the one before. Losing it often enough raises the rank, and so does spending
/// a bonus on it; the next level begins one lower.
class PlayerRank final : public virtual Object {
public:
    explicit PlayerRank(Inject in) : statistics_(in) {}

    int getRank(const ILevelId& level) const;
    void setRank(const ILevelId& level, int rank);
    int getEnterAttempts(const ILevelId& level) const;

    PlayerRank& enterLevel(const ILevelId& level, bool powerupsUsed);
    PlayerRank& completeLevel(const ILevelId& level, bool powerupsUsed);
    /// The level's file says how many attempts each rank lasts.
    PlayerRank& faultLevel(const ILevelId& level, const match3::LevelAsset& file,
                           bool powerupsUsed);

private:
    int withBonus(const ILevelId& level, int rank) const;

    Ref<GameLevelStatisticsStorage> statistics_;
};
using IPlayerRank = PlayerRank;

}  // namespace model::gameStatistic
