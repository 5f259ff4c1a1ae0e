#pragma once

#include "utils/enum.h"
#include "utils/package.h"

namespace model::gifts {

/// What a gift does when it is taken.
class GiftType final : public Enum<GiftType> {
public:
    static Constant HEALTH, OFFER, DAILY_BONYS, REWARD;
    GiftType(std::string name, bool takenAtOnce) : Enum(std::move(name)), autoused(takenAtOnce) {}

    /// It is taken as soon as it arrives, and has no card.
    const bool autoused;
};
/// A life from a friend.
inline GiftType::Constant GiftType::HEALTH = define("health", false);
/// Begins a discount.
inline GiftType::Constant GiftType::OFFER = define("offer", true);
/// Says which daily bonus is due.
inline GiftType::Constant GiftType::DAILY_BONYS = define("daily_bonus", true);
/// Coins and items.
inline GiftType::Constant GiftType::REWARD = define("reward", true);

}  // namespace model::gifts
