#pragma once

#include "board/powerups/booster_item.h"
#include "player/model/inventory/abstract_inventory_item.h"

namespace model::inventory {

/// A meal. It is bought without a question, and lands on the food board.
class FoodInventoryItem final : public VirtualInventoryItem {
public:
    using VirtualInventoryItem::VirtualInventoryItem;
    Ref<FoodInventoryItemAsset> foodAsset() const { return cast<FoodInventoryItemAsset>(asset()); }

protected:
    Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase) override { return purchase.make(); }
};

/// Asks those who keep decor, the location and the storage chest, how many pieces they have.
struct DecorCount {
    const InventoryItemAsset& asset;
    int amount = 0;
};
class NtfRequestDecorCount final : public Notice<DecorCount&> {};

class DecorInventoryItem final : public VirtualInventoryItem {
public:
    using VirtualInventoryItem::VirtualInventoryItem;
    /// Counted anew each time; it tells of no change.
    int amount() const override;

protected:
    Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase) override;
};

/// A thing that is all in its scripts: lives, coins, more moves.
class OtherInventoryItem final : public VirtualInventoryItem {
public:
    using VirtualInventoryItem::VirtualInventoryItem;

protected:
    Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase) override;
};

/// What lies in a product of the bank.
class BankInventoryItem final : public VirtualInventoryItem {
public:
    using VirtualInventoryItem::VirtualInventoryItem;
    Ref<BankInventoryItemAsset> bankAsset() const { return cast<BankInventoryItemAsset>(asset()); }
};

/// The boosters of one kind.
class GameBonusInventoryItem final : public InventoryItem, public view::games::IBoosterItem {
public:
    GameBonusInventoryItem(Inject in, const Ref<GameBonusInventoryItemAsset>& asset)
        : InventoryItem(in, asset), bonus_(*asset) {}

    match3::BonusType type() const override { return bonus_.bonusType(); }
    match3::PowerupCategory powerupCategory() const override { return bonus_.powerupCategory(); }
    const std::string& name() const override { return bonus_.name(); }
    int amount() const override { return InventoryItem::amount(); }
    bool locked() const override { return InventoryItem::locked(); }
    /// 0 for one that isn't sold.
    int price() const override;

    using InventoryItem::take;
    /// One was used on the board.
    void take() override;
    void offer(Object* owner, std::function<void()> onBought) override;

protected:
    Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase) override;

private:
    const GameBonusInventoryItemAsset& bonus_;
};

/// Several boosters that are sold as one; its scripts say which.
class PowerupPackInventoryItem final : public InventoryItem {
public:
    static constexpr const char* PROVIDER = "powerup_pack";
    using InventoryItem::InventoryItem;

protected:
    Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase) override;
};
using PowerupPackInventoryItemFactory = InventoryItemFactory<PowerupPackInventoryItem>;

/// A thing that is kept until it is used up, like a potion. It is never locked or sold.
class CountableInventoryItem final : public InventoryItem {
public:
    /// Its first letter is Cyrillic, as in the data files.
    static constexpr const char* PROVIDER = "сountable_item";
    using InventoryItem::InventoryItem;

    void useItem() override;

protected:
    void initBindings() override;
};
using CountableInventoryItemFactory = InventoryItemFactory<CountableInventoryItem>;

}  // namespace model::inventory
