#pragma once

#include "services/model/dataStorage/table_record.h"

namespace model::dataStorage {

// The player's tables: all that must survive a restart and follow the player to other devices.

/// A value of a module, in a group of its own.
struct UserVariablesRecord final : TableRecord {
    Column<std::string> group{this, "group", KEY};
    Column<std::string> name{this, "name", KEY};
    Column<std::string> value{this, "value"};
};

/// A timer that runs. It ends `interval_value` milliseconds after its start.
struct UserTimersRecord final : TableRecord {
    /// "discounts:spring": the owner's group, then the timer.
    Column<std::string> name{this, "name", KEY};
    Column<Date> start_time{this, "start_time"};
    Column<double> interval_value{this, "interval_value"};
};

/// Something that the player hasn't looked at yet.
struct UserNotifyRecord final : TableRecord {
    Column<GUID> id{this, "id", KEY};
    Column<std::string> group{this, "group"};
    Column<std::string> name{this, "name"};
    /// JSON.
    Column<std::string> data{this, "data"};
};

/// How much the player has of a currency, or what a named counter shows.
struct UserCoinsRecord final : TableRecord {
    Column<std::string> currency{this, "currency", KEY};
    Column<int32_t> amount{this, "amount"};
};

/// Energy, level and the like.
struct UserScaleRecord final : TableRecord {
    Column<std::string> scale{this, "scale", KEY};
    /// When the scale last moved by itself, in milliseconds of the local clock.
    Column<double> lastTimeout{this, "lastTimeout"};
    Column<double> value{this, "value"};
};

/// How the player got on with a level.
struct UserGameLevelsRecord final : TableRecord {
    Column<std::string> levels_sequence{this, "levels_sequence", KEY};
    Column<int32_t> level_index{this, "level_index", KEY};
    /// 0 to 3, the harder the level was for the player; -1 for not known yet.
    Column<int32_t> rank{this, "rank"};
    Column<int32_t> enter_attempts{this, "enter_attempts"};
    /// The attempts at each rank.
    Column<int32_t> enter_attempts0{this, "enter_attempts0"};
    Column<int32_t> enter_attempts1{this, "enter_attempts1"};
    Column<int32_t> enter_attempts2{this, "enter_attempts2"};
    Column<int32_t> enter_attempts3{this, "enter_attempts3"};
    /// Bits: 2 a booster was used, 4 the player has come back after a while.
    Column<int32_t> flags{this, "flags"};
    Column<std::string> statictics{this, "statictics"};
    /// How often the level was completed, and its reward paid.
    Column<int32_t> completed{this, "completed"};
    Column<int32_t> rewarded{this, "rewarded"};
};

struct UserInventoryRecord final : TableRecord {
    Column<std::string> item_id{this, "item_id", KEY};
    Column<double> amount{this, "amount"};
};

/// A piece of decor that stands somewhere.
struct UserDecorRecord final : TableRecord {
    Column<GUID> id{this, "id", KEY};
    Column<std::string> location_id{this, "location_id"};
    Column<std::string> decorClass{this, "decorClass"};
    Column<double> x{this, "x"};
    Column<double> y{this, "y"};
};

/// A diary page that the player was given.
struct UserDiaryPageRecord final : TableRecord {
    Column<std::string> diary{this, "diary", KEY};
    Column<std::string> page{this, "page", KEY};
};

/// A place in the decor chest.
struct UserChestSlotRecord final : TableRecord {
    Column<GUID> id{this, "id", KEY};
    /// Null for an empty one.
    Column<std::string> itemClass{this, "itemClass"};
};

/// The interior that the player chose for a place.
struct UserInteriorPlaceRecord final : TableRecord {
    Column<std::string> location_id{this, "location_id", KEY};
    Column<std::string> place_id{this, "place_id", KEY};
    /// Null while there is none.
    Column<std::string> item_id{this, "item_id"};
};

struct UserFriendsRecord final : TableRecord {
    /// "network:friend"
    Column<std::string> friend_id{this, "friend_id", KEY};
    Column<Date> last_online{this, "last_online"};
    Column<Date> last_visited{this, "last_visited"};
    /// What waits to be collected in the friend's home.
    Column<int32_t> junks_count{this, "junks_count"};
};

/// A location that is unlocked.
struct UserLocationRecord final : TableRecord {
    Column<std::string> location_id{this, "location_id", KEY};
    Column<bool> opened{this, "opened"};
};

struct UserActiveQuestsRecord final : TableRecord {
    Column<std::string> quest_id{this, "quest_id", KEY};
    Column<std::string> tasks_data{this, "tasks_data"};
};

struct UserCompletedQuestsRecord final : TableRecord {
    /// "bunch/quest"
    Column<std::string> quest_id{this, "quest_id", KEY};
};

}  // namespace model::dataStorage
