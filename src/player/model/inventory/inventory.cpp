#include "player/model/inventory/inventory.h"

#include "player/model/inventory/inventory_assets.h"
#include "player/model/profile/property_scale.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/variables/variables.h"
#include "utils/text/format.h"
#include "utils/workflow/finally.h"

namespace model::inventory {
namespace {

using dataStorage::DataProxy;
using dataStorage::UserInventoryRecord;

/// The group of variables that says whose stock was given.
const std::string STOCK = "inventory_stock";

class LoadInventoryStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<InventoryItemAssetsList>(assets().xmlDataFile("inventory.xml"));
    }
};

}  // namespace

// ---- One item.

GameBonusInventoryItem::GameBonusInventoryItem(Inject in, Ref<GameBonusInventoryItemAsset> asset)
    : asset_(std::move(asset)), storage_(in), level_(in.named("level")) {}

void GameBonusInventoryItem::init() {
    // The row may be changed by another device, too.
    const auto follow = [this](DataProxy::Table&, dataStorage::TableRecord& row, auto...) {
        const auto* item = dynamic_cast<UserInventoryRecord*>(&row);
        if (item && item->item_id == asset_->name()) notify("amount", amount());
    };
    storage_->proxy().rowInserted.add(this, follow);
    storage_->proxy().rowUpdated.add(this, follow);
    storage_->proxy().rowDeleted.add(this, follow);
    level_->propertyChangedSignal().add(this, [this] { notify("locked", locked()); });
}

const std::string& GameBonusInventoryItem::name() const {
    return asset_->name();
}

match3::BonusType GameBonusInventoryItem::type() const {
    return asset_->bonusType;
}

int GameBonusInventoryItem::price() const {
    return asset_->price;
}

bool GameBonusInventoryItem::locked() const {
    return level_->value() < unlockLevel();
}

int GameBonusInventoryItem::unlockLevel() const {
    return asset_->unlockLevel;
}

Ref<UserInventoryRecord> GameBonusInventoryItem::findRow() const {
    return storage_->proxy().selectFirst<UserInventoryRecord>(
        [this](const UserInventoryRecord& each) { return each.item_id == asset_->name(); });
}

int GameBonusInventoryItem::amount() const {
    const Ref<UserInventoryRecord> row = findRow();
    return row ? std::max(row->amount.value().toInt(), 0) : 0;
}

void GameBonusInventoryItem::give(int count) {
    change(count, 1);
}

void GameBonusInventoryItem::take(int count) {
    if (count > amount()) throw Error(format("Нельзя отнять %d %s", count, asset_->name()));
    change(count, -1);
}

void GameBonusInventoryItem::change(int count, int sign) {
    if (count < 0) throw Error("Число предметов должно быть положительным");
    if (count == 0) return;
    const int changed = amount() + sign * count;
    const Ref<UserInventoryRecord> row = findRow();
    if (!row) {
        storage_->proxy().insert<UserInventoryRecord>(asset_->name(), changed);
    } else if (changed == 0) {
        storage_->proxy().remove(row);
    } else {
        row->amount = changed;
    }
}

const PropertyTable* GameBonusInventoryItem::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&GameBonusInventoryItem::amount>("amount")
                                           .add<&GameBonusInventoryItem::locked>("locked");
    return &table;
}

// ---- All of them.

void Inventory::init() {
    for (const auto& each : injector_.get<InventoryItemAssetsList>()->list()) {
        items_.push_back(injector_.create<GameBonusInventoryItem>(each));
        giveStockOnce(*items_.back());
    }
}

void Inventory::giveStockOnce(GameBonusInventoryItem& item) {
    const auto given = injector_.get<variables::IVariables>(STOCK);
    const auto together = injector_.get<dataStorage::IDataStorage>()->beginTransaction(this);
    const Finally save([&] { together->release(); });
    if (given->readOrWriteBool(item.asset().name(), false)) return;
    given->write(item.asset().name(), true);
    item.give(item.asset().stock);
}

void InventoryConfig::configure() {
    variables::VariablesProvider::mapToInjector(injector(), STOCK);
    map<IInventory>().toSingleton();
    command<NtfRequestStaticData, LoadInventoryStaticData>();
}

}  // namespace model::inventory
