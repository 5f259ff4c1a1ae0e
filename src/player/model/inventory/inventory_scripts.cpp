/*
 * Ties the scripts of an item's record to what happens to the item. `InventoryScriptsConfig` maps
 * three notices, bought, given and used, each to a command that takes the notice's subject from
 * its injection and applies the record's scripts for that event. The commands share no state and
 * don't call each other.
 */
#include "player/model/inventory/inventory_scripts.h"

#include "datafiles/model/script/script_command.h"
#include "player/model/inventory/inventory_contexts.h"
#include "player/model/inventoryExchange/inventory_exchange.h"

namespace model::inventory {
namespace {

/// Runs the "give" scripts of an item, once for each unit.
class ExecuteInventoryGiveScript final : public Command {
public:
    explicit ExecuteInventoryGiveScript(Inject in) : injector_(in.injector()), change_(in) {}

    void execute() override {
        const script::ScriptAssetsList& scripts = *change_->inventoryItem()->asset()->script();
        if (scripts.empty()) return;
        // A change of 3 applies the scripts three times; a zero or negative one, not at all. The
        // context of the change is passed on, so whatever the scripts give still carries the first
        // cause.
        for (int unit = 0; unit < change_->changed(); ++unit) {
            scripts.apply("give", injector_, change_->context());
        }
    }

private:
    Injector& injector_;
    Ref<IInventoryItemChangedResult> change_;
};

class ExecuteInventoryUseScript final : public Command {
public:
    explicit ExecuteInventoryUseScript(Inject in) : injector_(in.injector()), item_(in) {}

    // Unlike giving, a use starts a cause of its own, named after the item.
    void execute() override {
        const InventoryItemAsset& used = *item_->asset();
        used.script()->apply("use", injector_, make<UseInventoryItemContext>(used));
    }

private:
    Injector& injector_;
    Ref<IInventoryItem> item_;
};

/// Runs the "buy" scripts of an item, once however many were bought.
class ExecuteInventoryBuyScript final : public Command {
public:
    explicit ExecuteInventoryBuyScript(Inject in) : injector_(in.injector()), purchase_(in) {}

    // The purchase's `inventoryItem` is already the record, not the live item, so there is no
    // `asset()` step here.
    void execute() override {
        const InventoryItemAsset& bought = *purchase_->inventoryItem();
        bought.script()->apply("buy", injector_, make<BuyInventoryItemContext>(bought));
    }

private:
    Injector& injector_;
    Ref<inventoryExchange::IInventoryItemBuySuccess> purchase_;
};

}  // namespace

void InventoryScriptsConfig::configure() {
    command<inventoryExchange::NtfInventoryItemBuySuccess, ExecuteInventoryBuyScript>();
    command<NtfInventoryItemGived, ExecuteInventoryGiveScript>();
    command<NtfInventoryItemUsed, ExecuteInventoryUseScript>();
}

}  // namespace model::inventory
