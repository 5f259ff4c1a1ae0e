#pragma once

#include <utility>

#include "screens/module/display/flyaway/fly_away.h"
#include "services/model/profile/currency.h"

namespace model::profile {
class Coins;
using ICoins = Coins;
}

namespace model::rewards {

namespace flyaway = module::display::flyaway;

/// One picture of a heap of coins. The counter shows its portion only when it has landed.
class CoinFlyAwayItem final : public flyaway::IFlyAwayItem {
public:
    CoinFlyAwayItem(DisplayObject* picture, profile::Currency* currency, Ref<ISuspended> portion,
                    flyaway::FlyAwayPathProc* path)
        : picture_(picture), currency_(currency), portion_(std::move(portion)), path_(path) {}

    DisplayObject* flyAwayDisplayObject() override { return picture_.get(); }
    Container* flyAwayDisplayObjectParent() override;
    std::string flyAwayDropTargetGroup() override { return currency_->flyAwayTarget(); }
    flyaway::FlyAwayPathProc* flyAwayPathProc() override { return path_; }
    void flyAwayStarted(flyaway::IFlyAwayTarget&) override;
    void flyAwayDropComplete(flyaway::IFlyAwayTarget& target) override;

protected:
    /// One that never flies doesn't keep the counter low for good.
    void onDestroy() override { portion_->release(); }

private:
    const Weak<DisplayObject> picture_;
    profile::Currency* const currency_;
    const Ref<ISuspended> portion_;
    flyaway::FlyAwayPathProc* const path_;
};

/// Makes the children of `pictures` a heap of `amount` coins, ready to fly from the top down. The
/// counter shows that much less until they land. The caller gives the coins and starts the flight.
/// `wrap` puts each picture into a container of its own first.
void CoinsInBasket(Container& pictures, profile::ICoins& coins, int amount,
                   flyaway::IFlyAway& flyAway, bool wrap, flyaway::FlyAwayPathProc* path = nullptr);

}  // namespace model::rewards
