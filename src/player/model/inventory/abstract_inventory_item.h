#pragma once

#include "player/model/inventory/inventory_item.h"

namespace model::dataStorage {
class DataStorage;
struct UserInventoryRecord;
}  // namespace model::dataStorage

namespace model::inventory {

/// What all kinds of items share: the lock of the player's level, buying and using.
class AbstractInventoryItem : public virtual IInventoryItem, public ObservableObject {
public:
    AbstractInventoryItem(Inject in, Ref<InventoryItemAsset> asset);
    void init() override { initBindings(); }

    const Ref<InventoryItemAsset>& asset() const final { return asset_; }
    bool locked() const override { return locked_; }
    bool exists() const override { return exists_; }
    bool canBuy() const override { return canBuy_; }
    bool canUsed() const override { return canUsed_; }
    bool isUsed() const override { return false; }
    bool isRightLocation() const override { return true; }

    /// Sets off its "use" scripts.
    void useItem() override;
    Ref<IBuyRequest> buyWithCustomDescription(IInventoryExchange& exchange, int count,
                                              const Ref<text::ITextItem>& description) override;
    Ref<IBuyRequest> buyRequest(IInventoryExchange& exchange, int count) override;

    std::string toString() const override { return asset_->name(); }
    const PropertyTable* properties() const override;

protected:
    using Purchase = inventoryExchange::Purchase;

    /// Binds the item's properties to what they depend on. By default an item is locked, and not
    /// for sale, until the player has reached its level.
    virtual void initBindings();
    void setLocked(bool locked) { set(locked_, locked, "locked"); }
    void setExists(bool exists) { set(exists_, exists, "exists"); }
    void setCanBuy(bool canBuy) { set(canBuy_, canBuy, "canBuy"); }
    void setCanUsed(bool canUsed) { set(canUsed_, canUsed, "canUsed"); }

    /// How `buy` goes on: mostly with `askAs` or `ask<Window>`. For a kind that doesn't say, `buy`
    /// is an error.
    virtual Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase);
    /// Asks as for things of that category.
    Ref<IBuyRequest> askAs(const InventoryCategory* category, const Purchase& purchase);
    /// Asks with a window of its own.
    template <class Confirmation>
    Ref<IBuyRequest> ask(const Purchase& purchase) {
        using Question = inventoryExchange::BuyConfirmation<Confirmation>;
        return injector_.create<Question>()->ask(purchase);
    }

    void announceGiven(int count, const EventContext& context);
    Injector& injector() const { return injector_; }

private:
    void set(bool& member, bool value, std::string_view property);

    Injector& injector_;
    const Ref<InventoryItemAsset> asset_;
    bool locked_ = false;
    bool exists_ = false;
    bool canBuy_ = false;
    bool canUsed_ = false;
};

/// An item of which no count is stored. Giving one only announces it: its scripts, or the module
/// that keeps such things, do the rest.
class VirtualInventoryItem : public AbstractInventoryItem {
public:
    using AbstractInventoryItem::AbstractInventoryItem;

    int amount() const override { return 0; }
    bool give(int count, const EventContext& context) override;
    bool take(int, const EventContext&) override { return false; }
};

/// An item that is counted: a row of the player's table `UserInventory`, as long as he has any.
class InventoryItem : public AbstractInventoryItem {
public:
    InventoryItem(Inject in, Ref<InventoryItemAsset> asset);
    void init() override;

    int amount() const override;
    /// A negative count is an error, and so is taking more than there are.
    bool give(int count, const EventContext& context) override;
    bool take(int count, const EventContext& context) override;

protected:
    void setAmount(int amount);
    /// For `initBindings`: the player has one of it exactly while the trigger is true.
    void ownWhile(const Ref<ITrigger>& trigger);
    dataStorage::DataStorage& storage() const { return *storage_; }

private:
    void follow(dataStorage::UserInventoryRecord* row);

    Ref<dataStorage::DataStorage> storage_;
    Ref<ILogger> logger_;
    Ref<dataStorage::UserInventoryRecord> row_;
};

/// The factory of a kind of items: `Item` is made of an `Inject` and a `Ref<Asset>`.
///
///     map<IInventoryItemFactory>("timed_chest").toType<InventoryItemFactory<TimedChestItem>>();
template <class Item, class Asset = InventoryItemAsset>
class InventoryItemFactory final : public IInventoryItemFactory {
public:
    explicit InventoryItemFactory(Inject in) : injector_(in.injector()) {}

    Ref<InventoryItemAsset> createAsset(assets::IAssetsContainer& container,
                                        XmlElement& element) override {
        return make<Asset>(container, element);
    }
    Ref<IInventoryItem> create(const Ref<InventoryItemAsset>& asset) override {
        return injector_.create<Item>(cast<Asset>(asset));
    }

private:
    Injector& injector_;
};

}  // namespace model::inventory
