/*
 * Creates one item for each asset of the inventory and answers lookups by asset, category,
 * provider or game bonus. `init` walks the asset list and `create` picks a factory for each entry,
 * first by the asset's provider and then by its category. The factories are mapped in
 * `InventoryConfig::configure`, which must therefore run before the inventory is initialised. The
 * same configuration registers the loader of the static data and the "inventory" rule, which reads
 * an item's amount through its asset.
 */
#include "player/model/inventory/inventory.h"

#include <algorithm>
#include <iterator>

#include "datafiles/model/rules/rule_types.h"
#include "player/model/inventory/inventory_items.h"
#include "player/model/inventory/inventory_scripts.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "player/model/inventoryNotify/inventory_notify.h"
#include "services/config/config_environment.h"
#include "services/model/data/load_static_data_abstract.h"
#include "utils/errors.h"

namespace model::inventory {
namespace {

/// Stands for every item in the level editor, which has no player.
class MockInventoryItem final : public VirtualInventoryItem {
public:
    using VirtualInventoryItem::VirtualInventoryItem;

    // Together with the refusals below, this keeps the editor from changing or using anything: an
    // item can't be given, and using or buying it is an error.
    bool isRightLocation() const override { return false; }
    bool give(int, const EventContext&) override { return false; }
    void useItem() override { throw NotImplementsError(this, "useItem"); }
    Ref<IBuyRequest> buyRequest(IInventoryExchange&, int) override {
        throw NotImplementsError(this, "buyRequest");
    }

protected:
    // Replaces the binding to the player's level, which the editor doesn't have. `canBuy` keeps
    // its initial false.
    void initBindings() override { setLocked(true); }
};

class LoadInventoryStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<InventoryItemAssetsList>(assets().xmlDataFile("inventory.xml"));
        appendTextLibrary("text/%s/inventory.xml");
    }
};

/// "inventory": compares how many of an item the player has.
class InventoryAsset final : public rules::SubjectRuleAsset<IInventoryItem> {
public:
    InventoryAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset(container, element),
          inventoryItem_(getFirst("inventoryItem")),
          comparison_{getFirstEnum<Comporator>("cmp"), static_cast<double>(getFirstInt("amount"))} {
    }

protected:
    /// Items belong to the data files' own services, whoever asks.
    Ref<IInventoryItem> subject(Injector&) const override {
        // The injector passed in is ignored on purpose, so the rule finds the same item from any
        // context that evaluates it.
        Injector& injector = env().injector();
        return injector.get<InventoryItemAssetsList>()
            ->getInventoryAsset(inventoryItem_)
            ->itemInstance();
    }
    // The item's amount is compared with the number from the XML, using the operator in "cmp". An
    // item that isn't counted always enters as 0.
    bool holds(const IInventoryItem& item) const override {
        return comparison_.holds(item.amount());
    }

private:
    const std::string inventoryItem_;
    const rules::Comparison comparison_;
};

}  // namespace

// Items keep the order of the asset list, and the lists returned below keep it too. `items_` owns
// them, while `byAsset_` only points to them.
void Inventory::init() {
    for (const auto& asset : injector_.get<InventoryItemAssetsList>()->list()) {
        items_.push_back(create(asset));
        byAsset_[asset.get()] = items_.back().get();
    }
}

Ref<IInventoryItem> Inventory::create(const Ref<InventoryItemAsset>& asset) const {
    if (injector_.get<config::ConfigEnvironment>()->mode() ==
        config::ApplicationMode::MATH3_EDITOR) {
        // Decided before any factory is looked up, so the editor gets the same class for every
        // asset.
        return injector_.create<MockInventoryItem>(asset);
    }
    const std::string& provider = asset->provider();
    if (injector_.has<IInventoryItemFactory>(provider)) {
        return injector_.get<IInventoryItemFactory>(provider)->create(asset);
    }
    if (!provider.empty()) {
        logger_->warn("IInventoryItemFactory|{0} for {1} not exists", {provider, asset->name()});
    }
    return injector_.get<IInventoryItemFactory>(asset->category()->factoryName())->create(asset);
}

// The lookup is emptied first, so `getItem` returns null instead of an item that is being
// destroyed. Items then go from last to first, and each leaves the list only after its `destroy`
// has returned.
void Inventory::onDestroy() {
    byAsset_.clear();
    for (; !items_.empty(); items_.pop_back()) items_.back()->destroy();
}

// Searches by the address of the asset, not by its name: an equal asset from another storage isn't
// found and gives null.
Ref<IInventoryItem> Inventory::getItem(const InventoryItemAsset& asset) const {
    const auto found = byAsset_.find(&asset);
    return found == byAsset_.end() ? nullptr : found->second;
}

Inventory::Items Inventory::listByCategory(const InventoryCategory* category) const {
    Items found;
    // Categories are compared by address, so the caller has to pass one of the shared constants.
    std::ranges::copy_if(items_, std::back_inserter(found),
                         [&](const auto& each) { return each->asset()->category() == category; });
    return found;
}

// Compares the name written in the asset. An item whose provider had no factory, and which was
// made by its category, is therefore still listed here.
Inventory::Items Inventory::listByProvider(std::string_view provider) const {
    Items found;
    std::ranges::copy_if(items_, std::back_inserter(found),
                         [&](const auto& each) { return each->asset()->provider() == provider; });
    return found;
}

std::vector<Ref<match3::IGameBonus>> Inventory::gameBonuses() const {
    std::vector<Ref<match3::IGameBonus>> bonuses;
    for (const Ref<IInventoryItem>& each : items_) {
        // The cast gives null for an item that isn't a game bonus, which leaves it out. The kind
        // is thus decided by the class of the item and not by its category.
        if (const auto bonus = cast<match3::IGameBonus>(each)) bonuses.push_back(bonus);
    }
    return bonuses;
}

// Maps the factory under the name that `create` asks for when no provider applies. A new category
// needs a call of this in `configure`, or its items have no factory to fall back on.
template <class Item, class Asset>
void InventoryConfig::mapCategory(const InventoryCategory* category) {
    map<IInventoryItemFactory>(category->factoryName())
        .template toSingleton<InventoryItemFactory<Item, Asset>>();
}

void InventoryConfig::configure() {
    Config::configure<inventoryExchange::InventoryExchangeConfig, InventoryScriptsConfig>();
    injector().ensure<NtfInventoryItemTaked>();
    injector().ensure<NtfRequestDecorCount>();
    command<NtfRequestStaticData, LoadInventoryStaticData>();
    rules::Type::add<InventoryAsset>("inventory");
    map<IInventory>().toSingleton();

    mapCategory<FoodInventoryItem, FoodInventoryItemAsset>(InventoryCategory::FOOD);
    // The three decor categories share the item and asset classes, but each has a factory under
    // its own name.
    mapCategory<DecorInventoryItem, DecorInventoryItemAsset>(InventoryCategory::PLANT);
    mapCategory<DecorInventoryItem, DecorInventoryItemAsset>(InventoryCategory::PREMIUM);
    mapCategory<DecorInventoryItem, DecorInventoryItemAsset>(InventoryCategory::DECOR);
    mapCategory<OtherInventoryItem, OtherInventoryItemAsset>(InventoryCategory::OTHER);
    mapCategory<GameBonusInventoryItem, GameBonusInventoryItemAsset>(InventoryCategory::GAME_BONUS);
    mapCategory<BankInventoryItem, BankInventoryItemAsset>(InventoryCategory::BANK);
    // These two are found by the provider's name and so take precedence over the category's
    // factory.
    map<IInventoryItemFactory>(CountableInventoryItem::PROVIDER)
        .toSingleton<CountableInventoryItemFactory>();
    map<IInventoryItemFactory>(PowerupPackInventoryItem::PROVIDER)
        .toSingleton<PowerupPackInventoryItemFactory>();

    Config::configure<inventoryNotify::InventoryNotifyConfig>();
}

}  // namespace model::inventory
