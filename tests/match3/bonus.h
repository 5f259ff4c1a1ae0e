#pragma once

#include "match3/powerups/bonus_type.h"
#include "platform/core/error.h"

namespace match3::test {

/// So many of a bonus in the player's hands.
class Bonus final : public IGameBonus {
public:
    Bonus(BonusType type, int price, int owned = 1) : amount(owned), type_(type), price_(price) {}

    BonusType type() const override { return type_; }
    int price() const override { return price_; }
    void take() override {
        if (amount == 0) throw Error("none left");
        --amount;
    }

    int amount;

private:
    BonusType type_;
    int price_;
};

}  // namespace match3::test
