/*
 * Implements what inventory items have in common and the two basic ways to own them: not counted
 * at all, or counted in a row of the player's table. Property changes go through `set`, which
 * tells bound listeners. For a counted item the table row is the only source of the amount: `give`
 * and `take` change the row, and the table's events lead back to `follow` and the "amount"
 * notification. Giving, taking and using are also announced as notices, through which other
 * modules react.
 */
#include "player/model/inventory/abstract_inventory_item.h"

#include <algorithm>
#include <limits>

#include "player/model/inventoryExchange/inventory_exchange.h"
#include "player/model/profile/property_scale.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorage/table_record_handle.h"
#include "utils/binding/value_handle.h"
#include "utils/errors.h"
#include "utils/trigger/trigger_handler.h"

namespace model::inventory {

using dataStorage::UserInventoryRecord;

AbstractInventoryItem::AbstractInventoryItem(Inject in, Ref<InventoryItemAsset> asset)
    : injector_(in.injector()), asset_(std::move(asset)) {}

void AbstractInventoryItem::initBindings() {
    const auto level = injector_.get<profile::IProfilePropertyScale>("level");
    // With an unlock level of 5 the item is locked at 4 and open at 5. `setCanBuy` reads
    // `locked_`, so it has to come second.
    hold(make<ValueHandle>(level, "value", [this](double reached) {
        setLocked(reached < asset_->unlockLevel());
        setCanBuy(!locked_);
    }));
}

// Stores the value before notifying, so listeners read the new state, and stays silent when
// nothing changed.
void AbstractInventoryItem::set(bool& member, bool value, std::string_view property) {
    if (std::exchange(member, value) != value) notify(property, value);
}

void AbstractInventoryItem::useItem() {
    injector_.get<NtfInventoryItemUsed>()->call(*this);
}

// Goes through the confirmation, unlike `buyRequest`, which turns to the exchange at once.
Ref<IBuyRequest> AbstractInventoryItem::buyWithCustomDescription(
    IInventoryExchange& exchange, int count, const Ref<text::ITextItem>& description) {
    return showBuyConfirm({&exchange, this, count, description});
}

Ref<IBuyRequest> AbstractInventoryItem::buyRequest(IInventoryExchange& exchange, int count) {
    return exchange.buyItem(this, count);
}

Ref<IBuyRequest> AbstractInventoryItem::showBuyConfirm(const Purchase&) {
    throw NotImplementsError(this, "showBuyConfirm");
}

// The category's factory name also selects its confirmation, so an item can borrow the question of
// a category other than its own.
Ref<IBuyRequest> AbstractInventoryItem::askAs(const InventoryCategory* category,
                                              const Purchase& purchase) {
    return injector_.get<inventoryExchange::IBuyConfirmation>(category->factoryName())
        ->ask(purchase);
}

void AbstractInventoryItem::announceGiven(int count, const EventContext& context) {
    injector_.get<NtfInventoryItemGived>()->call(
        *make<InventoryItemChangedResult>(this, count, context));
}

// One table serves all items and is built on the first call. The getters are virtual, so an
// overriding class needs no table of its own for these properties.
const PropertyTable* AbstractInventoryItem::properties() const {
    static const PropertyTable table =
        PropertyTable()
            .add<&IInventoryItem::amount>("amount")
            .add<&IInventoryItem::locked>("locked")
            .add<&IInventoryItem::exists>("exists")
            .add<&IInventoryItem::canBuy>("canBuy")
            .add<&IInventoryItem::canUsed>("canUsed")
            .add<&IInventoryItem::isUsed>("isUsed")
            .add<&IInventoryItem::isRightLocation>("isRightLocation");
    return &table;
}

// Zero is refused here, while a counted item accepts it.
bool VirtualInventoryItem::give(int count, const EventContext& context) {
    if (count <= 0) return false;
    announceGiven(count, context);
    return true;
}

// ---- Items that are counted.

InventoryItem::InventoryItem(Inject in, Ref<InventoryItemAsset> asset)
    : AbstractInventoryItem(in, std::move(asset)), storage_(in), logger_(in) {}

void InventoryItem::init() {
    // Another device may add, change or remove the row at any time.
    hold(make<dataStorage::TableRecordHandle<UserInventoryRecord>>(
        storage_->proxy(),
        [this](const UserInventoryRecord& row) { return row.item_id == asset()->name(); },
        [this](UserInventoryRecord* row) { follow(row); }));
    storage_->proxy().rowUpdated.add(
        this, [this](auto&, dataStorage::TableRecord& row, std::string_view column) {
            // The event comes for any row of the table, so other items' rows and other columns are
            // filtered out.
            if (&row == row_.get() && column == "amount") notify("amount", amount());
        });
    // Comes after the row is followed, because a binding made there with `ownWhile` may call
    // `setAmount`, which relies on `row_`.
    initBindings();
}

// `row` is null when the player has no such row; the amount then reads as 0.
void InventoryItem::follow(UserInventoryRecord* row) {
    row_ = row;
    notify("amount", amount());
}

int InventoryItem::amount() const {
    return row_ ? std::max(row_->amount.value().toInt(), 0) : 0;
}

// Keeps the rule that an item the player has none of needs no row: going from 0 to 3 inserts one,
// 3 to 5 changes it, and 5 to 0 removes it. Zero without a row never reaches the insertion, since
// the first check returns.
void InventoryItem::setAmount(int amount) {
    if (amount == this->amount()) return;
    logger_->info("Число {0} изменено с {1} на {2}", {asset()->name(), this->amount(), amount});
    if (!row_) {
        storage_->proxy().insert<UserInventoryRecord>(asset()->name(), amount);
    } else if (amount == 0) {
        // A separate reference is passed because `follow` may replace `row_` during the removal.
        storage_->proxy().remove(Ref(row_));
    } else {
        row_->amount = amount;
    }
}

bool InventoryItem::give(int count, const EventContext& context) {
    if (count < 0) {
        logger_->error("Число предметов должно быть положительным");
        return false;
    }
    logger_->info("Добавлено {0} {1}", {count, asset()->name()});
    // The sum is capped instead of overflowing: at 3 below the largest `int`, giving 10 adds 3.
    setAmount(amount() + std::min(count, std::numeric_limits<int>::max() - amount()));
    announceGiven(count, context);
    return true;
}

bool InventoryItem::take(int count, const EventContext& context) {
    if (count < 0) {
        logger_->error("Число предметов должно быть положительным");
        return false;
    }
    if (count > amount()) {
        logger_->error("Нельзя отнять {0} {1}", {count, asset()->name()});
        return false;
    }
    logger_->info("Отобрано {0} {1}", {count, asset()->name()});
    setAmount(amount() - count);
    // The change is reported with its sign, so taking 2 is announced as -2.
    injector().get<NtfInventoryItemTaked>()->call(
        *make<InventoryItemChangedResult>(this, -count, context));
    return true;
}

void InventoryItem::ownWhile(const Ref<ITrigger>& trigger) {
    // The amount is set first, so a listener of "exists" already finds the new count. The value is
    // kept on release because the count is stored: destroying the item must not count as losing
    // it.
    hold(make<TriggerHandler>(trigger, [this](bool owned) {
             setAmount(owned ? 1 : 0);
             setExists(owned);
         })->keepValueOnRelease());
}

}  // namespace model::inventory
