/*
 * Implements the script commands that give items or show drops, and registers them by name. Each
 * command reads its arguments from the current call. Items are either given straight to the
 * inventory or passed to the drop service, which shows them and pays them; the two random commands
 * choose an item first and then give one of it directly. `RequestDropScript` at the end ties the
 * command names to the classes.
 */
#include "rewards/model/drop/drop_scripts.h"

#include <algorithm>
#include <cmath>

#include "datafiles/model/script/command_validator.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/property_scale.h"
#include "player/model/rewards/rewards.h"
#include "rewards/model/drop/drop.h"
#include "screens/model/displayImage/just_image.h"
#include "utils/collections/random_wheel.h"

namespace model::drop {
namespace {

using inventory::IInventoryItem;
using inventory::InventoryItemAssetsList;
using LiveItems = std::vector<Ref<IInventoryItem>>;

/// "giveItem": which, how many, and "true" if it shall be shown as a drop.
class GiveItemCommand final : public script::IScriptCommand {
public:
    explicit GiveItemCommand(Inject in) : call_(in), items_(in), drop_(in) {}

    void execute() override {
        // Anything but the exact text "true", including a missing third argument, gives the items
        // without showing a drop.
        if (argument(2) != "true") {
            item()->itemInstance()->give(count(), call_->context());
            return;
        }
        drop_->displayDrop(
            nullptr, {make<DropSourceInfoFromInventoryItem>(item(), count(), call_->context())});
    }
    // Adds the items to the request instead of giving them, and doesn't look at the third
    // argument.
    void applyReward(rewards::IRewardsRequest& request) override {
        request.giveInventoryItem(item(), count(), call_->context());
    }

private:
    // A missing argument reads as empty text, so the optional ones can be left out without reading
    // past the end.
    std::string argument(size_t index) const {
        const auto& arguments = call_->command().args();
        return index < arguments.size() ? arguments[index]->value() : std::string();
    }
    const Ref<inventory::InventoryItemAsset>& item() const {
        return items_->getInventoryAsset(argument(0));
    }
    int count() const { return Value(argument(1)).toInt(); }

    Ref<script::ICommandCall> call_;
    Ref<InventoryItemAssetsList> items_;
    Later<IDrop> drop_;
};

/// Shows a picture that flies somewhere, and gives nothing: name, picture, target.
class GiveDropCommand final : public script::IScriptCommand {
public:
    explicit GiveDropCommand(Inject in) : call_(in), drop_(in), loader_(in) {}

    void execute() override {
        const auto& args = call_->command().args();
        if (args.empty() || args.size() > 3) throw NoMatchError("giveDrop takes 1 to 3 values");
        const std::string& name = args[0]->value();
        // With a single value the name also serves as the picture: "star" shows star.png and flies
        // to "inventory".
        const std::string& picture = args.size() > 1 ? args[1]->value() : name;
        const std::string target = args.size() > 2 ? args[2]->value() : "inventory";
        const auto image = make<displayImage::JustImage>(loader_, picture + ".png");
        drop_->displayDrop(nullptr, {make<DropSourceInfo>(image, name, true, target)});
    }

private:
    Ref<script::ICommandCall> call_;
    Ref<IDrop> drop_;
    Ref<IGameAssets> loader_;
};

/// For each of its chances, tries once to give any one of the items.
class NormalDropCommand final : public script::IScriptCommand {
public:
    explicit NormalDropCommand(Inject in) : call_(in), args_(in), records_(in) {}

    void execute() override {
        // Names without a record are left out of the list instead of stopping the command.
        const LiveItems items = args_.mapList("inventoryItem", 1, 0, [&](const std::string& name) {
            return records_->hasAsset(name)
                       ? std::optional(records_->getAsset(name)->itemInstance())
                       : std::nullopt;
        });
        Random& random = Random::shared();
        // The tries are independent. Chances 0.5 and 0.5 can give nothing, one item or two, and
        // the same item may come twice.
        for (const double chance : args_.floatList("chanse", 1)) {
            if (random.next() >= chance) continue;
            const int picked = random.below(static_cast<int>(items.size()));
            items[static_cast<size_t>(picked)]->give(1, call_->context());
        }
    }

private:
    Ref<script::ICommandCall> call_;
    script::CommandValidator args_;
    Ref<InventoryItemAssetsList> records_;
};

/// One item of a category: most likely one that the player is about to unlock and has few of.
class ChestDropCommand final : public script::IScriptCommand {
public:
    explicit ChestDropCommand(Inject in)
        : call_(in), args_(in), logger_(in), records_(in), level_(in.named("level")) {}

    void execute() override {
        const auto* category = args_.enumArg<inventory::InventoryCategory>("category");
        // The sum is rounded down: a level of 7.6 with an offset of 2 makes 9, and items that
        // unlock at 9 or later qualify.
        LiveItems items =
            itemsOf(category, std::floor(level_->value() + args_.intArg("levelOffset")));
        // When nothing unlocks that late, the whole category is taken, so a player beyond the last
        // unlock still gets something.
        if (items.empty()) items = itemsOf(category, -INFINITY);
        if (items.empty()) {
            logger_->warn("There is nothing to drop in the category {0}", {category->name()});
            return;
        }
        pick(items)->give(1, call_->context());
    }

private:
    LiveItems itemsOf(const inventory::InventoryCategory* category, double fromLevel) const {
        LiveItems items;
        for (const auto& each : records_->list()) {
            // There is only a lower bound; items far above the player's level stay in and are
            // merely made unlikely by `pick`.
            if (each->category() == category && each->unlockLevel() >= fromLevel) {
                items.push_back(each->itemInstance());
            }
        }
        return items;
    }

    // The list must not be empty, since the lowest and highest of nothing are undefined; `execute`
    // returns before that.
    static Ref<IInventoryItem> pick(const LiveItems& items) {
        const auto levelOf = [](const auto& item) { return item->asset()->unlockLevel(); };
        const auto amountOf = [](const auto& item) { return item->amount(); };
        const double lowest = levelOf(std::ranges::min(items, {}, levelOf));
        const double highest = levelOf(std::ranges::max(items, {}, levelOf));
        // Amounts count relative to the scarcest item, so large stocks all round don't distort the
        // choice.
        const double fewest = amountOf(std::ranges::min(items, {}, amountOf));
        const RandomWheel wheel(items, [&](const Ref<IInventoryItem>& item, size_t) {
            // Lies between 0 for the lowest level and just under 1, given levels from 0 up,
            // because the divisor is one more than the highest.
            const double ahead = (levelOf(item) - lowest) / (highest + 1);
            // The level gives a weight from 100 down towards 1, falling steeply: with levels 4 and
            // 9 in the list, 4 weighs 100 and 9 about 7.2. That is divided by the square of the
            // surplus plus one, so an item with one more than the fewest weighs a quarter. The
            // added one also prevents a division by zero.
            return (1 + 99 * std::pow(ahead - 1, 4)) / std::pow(amountOf(item) - fewest + 1, 2);
        });
        return wheel.takeObject();
    }

    Ref<script::ICommandCall> call_;
    script::CommandValidator args_;
    Ref<ILogger> logger_;
    Ref<InventoryItemAssetsList> records_;
    Ref<profile::IProfilePropertyScale> level_;
};

}  // namespace

void RequestDropScript::execute() {
    request_->map<GiveItemCommand>("giveItem");
    request_->map<GiveDropCommand>("giveDrop");
    request_->map<ChestDropCommand>("chestDrop");
    request_->map<NormalDropCommand>("normalDrop");
}

}  // namespace model::drop
