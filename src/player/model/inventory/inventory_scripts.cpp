#include "player/model/inventory/inventory_scripts.h"

#include "datafiles/model/script/script_command.h"
#include "player/model/inventory/inventory_contexts.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "rewards/model/drop/drop.h"
#include "rewards/model/rewards/rewards.h"

namespace model::inventory {
namespace {

/// Runs the "give" scripts of an item, once for each unit.
class ExecuteInventoryGiveScript final : public Command {
public:
    explicit ExecuteInventoryGiveScript(Inject in) : injector_(in.injector()), change_(in) {}

    void execute() override {
        const script::ScriptAssetsList& scripts = *change_->inventoryItem()->asset()->script();
        if (scripts.empty()) return;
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

    void execute() override {
        const InventoryItemAsset& bought = *purchase_->inventoryItem();
        bought.script()->apply("buy", injector_, make<BuyInventoryItemContext>(bought));
    }

private:
    Injector& injector_;
    Ref<inventoryExchange::IInventoryItemBuySuccess> purchase_;
};

/// "giveItem": which, how many, and "true" if it shall be shown as a drop.
class GiveItemCommand final : public script::IScriptCommand {
public:
    explicit GiveItemCommand(Inject in) : call_(in), items_(in), drop_(in) {}

    void execute() override {
        if (argument(2) != "true") {
            item()->itemInstance()->give(count(), call_->context());
            return;
        }
        drop_->displayDrop(nullptr, {make<drop::DropSourceInfoFromInventoryItem>(
                                        item(), count(), call_->context())});
    }
    void applyReward(rewards::IRewardsRequest& request) override {
        request.giveInventoryItem(item(), count(), call_->context());
    }

private:
    std::string argument(size_t index) const {
        const auto& arguments = call_->command().args();
        return index < arguments.size() ? arguments[index]->value() : std::string();
    }
    const Ref<InventoryItemAsset>& item() const { return items_->getInventoryAsset(argument(0)); }
    int count() const { return Value(argument(1)).toInt(); }

    Ref<script::ICommandCall> call_;
    Ref<InventoryItemAssetsList> items_;
    Later<drop::IDrop> drop_;
};

class RequestItemScript final : public Command {
public:
    explicit RequestItemScript(Inject in) : commands_(in) {}
    void execute() override { commands_->map<GiveItemCommand>("giveItem"); }

private:
    Ref<script::IScriptCommandRequest> commands_;
};

}  // namespace

void InventoryScriptsConfig::configure() {
    command<inventoryExchange::NtfInventoryItemBuySuccess, ExecuteInventoryBuyScript>();
    command<NtfInventoryItemGived, ExecuteInventoryGiveScript>();
    command<NtfInventoryItemUsed, ExecuteInventoryUseScript>();
    command<script::NtfReqeustScripts, RequestItemScript>();
}

}  // namespace model::inventory
