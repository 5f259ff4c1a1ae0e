/*
 * Keeps each level's rank, attempts and flags in a row and works out the level's rank from them.
 * GameLevelStatisticsStorage finds or makes the rows and caches them; PlayerRank reads and changes
 * them through of(). Flags raise a rank when it is read, so completeLevel() and faultLevel() call
 * getRank() before they reset the flags.
 */
#include "level/model/gameStatistic/player_rank.h"

#include <algorithm>
#include <ranges>

#include "level/model/gameStatistic/stored_figures.h"
#include "match3/level/level_asset.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/variables/variables.h"

namespace model::gameStatistic {
namespace {

using Row = GameLevelStatisticsStorage::Row;

constexpr int HIGHEST_RANK = 3;
constexpr int POWERUPS_USED = 2;
constexpr int CAME_BACK = 4;

int normalised(int rank) {
    return std::clamp(rank, 0, HIGHEST_RANK);
}

// The rank must be 0 to 3, as nothing checks it here; getRank() keeps to that by way of
// normalised().
dataStorage::Column<int32_t>& attemptsAt(Row& row, int rank) {
    const std::array columns = {&row.enter_attempts0, &row.enter_attempts1, &row.enter_attempts2,
                                &row.enter_attempts3};
    return *columns[static_cast<size_t>(rank)];
}

int increment(dataStorage::Column<int32_t>& count) {
    return count = count + 1;
}

}  // namespace

// ---- The rows.

GameLevelStatisticsStorage::GameLevelStatisticsStorage(Inject in)
    : storage_(in), oldFigures_(in.named("levelStatistics")) {}

/// What another device has saved may take the place of a row.
void GameLevelStatisticsStorage::init() {
    // Cached references would otherwise go on changing a row that the tables no longer hold. The
    // whole cache goes, and of() looks each level up again.
    storage_->proxy().rowDeleted.add(this, [this] { found_.clear(); });
}

Ref<Row> GameLevelStatisticsStorage::of(const ILevelId& level) {
    const std::string key = level.sequenceId() + "_" + level.id();
    if (const auto known = found_.find(key); known != found_.end()) return known->second;
    return found_[key] = findOrAdd(level);
}

Ref<Row> GameLevelStatisticsStorage::findOrAdd(const ILevelId& level) {
    const std::string sequence = level.sequenceId();
    const Ref<Row> found = storage_->proxy().selectFirst<Row>([&](const Row& each) {
        return each.level_index == level.index() && each.levels_sequence == sequence;
    });
    if (found) return found;
    const auto row = make<Row>();
    row->levels_sequence = sequence;
    row->level_index = level.index();
    row->rank = NO_RANK;
    row->statictics = std::string();
    if (sequence == "main") takeOverOldFigures(level, *row);
    storage_->proxy().add(row);
    return row;
}

/// Earlier versions of the game kept them among the player's variables, as JSON.
void GameLevelStatisticsStorage::takeOverOldFigures(const ILevelId& level, Row& row) const {
    const Ref<ValueRecord> old =
        readFigures(oldFigures_->readStringDef("level_" + level.id(), "{}"));
    // Without an old rank it must stay NO_RANK, since 0 is a real rank and would keep getRank()
    // from deriving one.
    if (!old->get("rank").isNone()) row.rank = old->get("rank").toInt();
    row.enter_attempts = old->get("e").toInt();
    row.flags = old->get("flags").toInt();
    for (int rank = 0; rank <= HIGHEST_RANK; ++rank) {
        attemptsAt(row, rank) = old->get("a" + std::to_string(rank)).toInt();
    }
}

// The flags stay, so a POWERUPS_USED that completeLevel() set for this level can still raise its
// rank.
void GameLevelStatisticsStorage::clearRankStatistics(const ILevelId& level) {
    const Ref<Row> row = of(level);
    row->rank = NO_RANK;
    row->enter_attempts = 0;
    for (int rank = 0; rank <= HIGHEST_RANK; ++rank) attemptsAt(*row, rank) = 0;
}

// ---- The rank.

int PlayerRank::withBonus(const ILevelId& level, int rank) const {
    const int flags = statistics_->of(level)->flags;
    const gameLevels::ILevelInfo& info = level.levelInfo();
    const int forPowerups = flags & POWERUPS_USED ? info.powerupRankBonus() : 0;
    // Boosters can't lift the rank above maxPowerupRankBonus, though a rank already higher stays.
    // With rank 1, a bonus of 2 and a maximum of 2, room is 1 and the result is 2; CAME_BACK would
    // make it 3.
    const int room = std::max(0, info.maxPowerupRankBonus() - normalised(rank));
    return normalised(rank + std::min(forPowerups, room) + (flags & CAME_BACK ? 1 : 0));
}

int PlayerRank::getRank(const ILevelId& level) const {
    // Back to the last level that has a rank; each one after it follows from the one before.
    std::vector<Ref<const ILevelId>> unranked;
    int rank = 0;
    for (Ref<const ILevelId> each = &level; each; each = each->getPrevLevel()) {
        const int stored = statistics_->of(*each)->rank;
        if (stored != GameLevelStatisticsStorage::NO_RANK) {
            rank = withBonus(*each, stored);
            break;
        }
        unranked.push_back(each);
    }
    // Collected from the latest level back, so it is read in reverse. If level 3 has a rank and 4
    // and 5 haven't, 4 is derived from 3 and then 5 from 4; with no rank anywhere, the first level
    // is derived from 0.
    for (const Ref<const ILevelId>& each : unranked | std::views::reverse) {
        rank = withBonus(*each, each->levelInfo().calcInitialRank(rank));
    }
    return rank;
}

void PlayerRank::setRank(const ILevelId& level, int rank) {
    statistics_->of(level)->rank = normalised(rank);
}

int PlayerRank::getEnterAttempts(const ILevelId& level) const {
    return statistics_->of(level)->enter_attempts;
}

PlayerRank& PlayerRank::enterLevel(const ILevelId& level, bool powerupsUsed) {
    const Ref<Row> row = statistics_->of(level);
    if (powerupsUsed) row->flags = row->flags | POWERUPS_USED;
    row->rank = getRank(level);
    increment(row->enter_attempts);
    return *this;
}

PlayerRank& PlayerRank::completeLevel(const ILevelId& level, bool powerupsUsed) {
    const Ref<Row> row = statistics_->of(level);
    // Must come before the flags are cleared, because getRank() depends on them; the attempt then
    // counts under the rank stored here.
    row->rank = getRank(level);
    increment(attemptsAt(*row, row->rank));
    increment(row->completed);
    row->flags = 0;
    if (const Ref<ILevelId> next = powerupsUsed ? level.getNextLevel() : nullptr) {
        const Ref<Row> nextRow = statistics_->of(*next);
        nextRow->flags = nextRow->flags | POWERUPS_USED;
    }
    return *this;
}

PlayerRank& PlayerRank::faultLevel(const ILevelId& level, const match3::LevelAsset& file,
                                   bool powerupsUsed) {
    const Ref<Row> row = statistics_->of(level);
    const int rank = getRank(level);
    const int attemptCount = file.generatorPatterns.empty() ? 0 : file.getAttemptForRank(rank);
    const int allowed = attemptCount * std::max(1, level.levelInfo().attemptsMult(rank));
    // With 3 attempts and a multiplier of 2, the sixth loss at this rank uses it up.
    const bool usedUp = increment(attemptsAt(*row, rank)) >= allowed;
    // CAME_BACK has already added its one in getRank(), so the loss doesn't add another.
    setRank(level, usedUp && !(row->flags & CAME_BACK) ? rank + 1 : rank);
    row->flags = powerupsUsed ? POWERUPS_USED : 0;
    return *this;
}

}  // namespace model::gameStatistic
