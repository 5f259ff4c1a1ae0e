#pragma once

#include "player/model/inventory/abstract_inventory_item.h"
#include "rewards/model/drop/drop_item_assets.h"
#include "services/model/timers/timer.h"

// Chests and their keys. They are items of the inventory.

namespace model::profile {
class Coins;
}

namespace model::chests {

using inventory::EventContext;
using inventory::IBuyRequest;
using inventory::InventoryItemAsset;
using inventory::VirtualInventoryItem;

// ---- What falls out of them.

class TimedChestDropAssetsList final : public drop::DropItemAssetsList {
public:
    TimedChestDropAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : DropItemAssetsList(container, document, "TimedChestDrop") {}
};
class GoldenChestDropAssetsList final : public drop::DropItemAssetsList {
public:
    GoldenChestDropAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : DropItemAssetsList(container, document, "GoldenChestDrop") {}
};

class TimedChestDropRequestGroup final : public drop::IDropRequestGroup {
public:
    std::string dropGroupName() const override { return "timed_chest"; }
};
class GoldenChestDropRequestGroup final : public drop::IDropRequestGroup {
public:
    std::string dropGroupName() const override { return "golden_chest"; }
};

// ---- The timed chest.

/// A chest that opens some hours after it was found, or at once for its price.
class ITimedChestInventoryItem : public virtual inventory::IInventoryItem {
public:
    /// How long it stays closed, in milliseconds.
    virtual double timeout() const = 0;
    virtual Ref<timers::ITimerView> openTimeout() const = 0;
};

/// The player holds one at most. Only opening it takes it away.
class TimedChestItem final : public inventory::InventoryItem, public ITimedChestInventoryItem {
public:
    static constexpr const char* PROVIDER = "timed_chest";
    static constexpr const char* TIMER_PROVIDER_GROUP = "timed_chest";

    TimedChestItem(Inject in, const Ref<InventoryItemAsset>& asset);

    double timeout() const override { return timeoutMs_; }
    Ref<timers::ITimerView> openTimeout() const override { return wait_; }

    /// While he has one, he can't get another; but then he can buy the rest of its wait.
    bool give(int count, const EventContext& context) override;
    bool take(int, const EventContext&) override { return false; }
    bool canBuy() const override { return false; }
    bool canUsed() const override { return true; }
    /// Opens it, or offers to open it now.
    void useItem() override;

protected:
    Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase) override;

private:
    void open();

    const double timeoutMs_;
    const Ref<timers::ITimer> wait_;
};

// ---- The golden chest.

/// Is opened with keys, as soon as it is bought.
class GoldenChestItem final : public VirtualInventoryItem {
public:
    static constexpr const char* PROVIDER = "golden_chest";
    using VirtualInventoryItem::VirtualInventoryItem;

    /// It is always for sale.
    bool exists() const override { return true; }
    bool give(int count, const EventContext& context) override;

protected:
    /// A player who lacks keys is told where they come from.
    Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase) override;
};

// ---- Keys.

/// Keys are money. This is their face among the items: it has as many as there are coins of the
/// currency, and its script turns those that are bought or won into coins.
class KeyItem : public VirtualInventoryItem {
public:
    void init() override;

    int amount() const override;
    bool exists() const override { return true; }

protected:
    KeyItem(Inject in, const Ref<InventoryItemAsset>& asset, profile::Currency* currency);
    Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase) override;

private:
    const Ref<profile::Coins> keys_;
};

class KeySilverItem final : public KeyItem {
public:
    static constexpr const char* PROVIDER = "chess_key_silver";
    KeySilverItem(Inject in, const Ref<InventoryItemAsset>& asset)
        : KeyItem(in, asset, profile::Currency::SILVER_KEY) {}
};
class KeyGoldenItem final : public KeyItem {
public:
    static constexpr const char* PROVIDER = "chess_key_golden";
    KeyGoldenItem(Inject in, const Ref<InventoryItemAsset>& asset)
        : KeyItem(in, asset, profile::Currency::GOLDEN_KEY) {}
};

}  // namespace model::chests
