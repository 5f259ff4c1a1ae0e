/*
 * Mirrors stored rows as slots and keeps their number in line with a scale. Putting an item into a
 * slot writes only the row; the row's signal makes the slot read itself again and notify, and the
 * chest then runs resize(). So resize() is the one place that adds or removes slots for the size
 * and recounts the filled ones.
 */
#include "rewards/model/chest/chest.h"

#include <algorithm>

#include "player/model/inventory/inventory_items.h"
#include "player/model/profile/property_scale.h"
#include "services/model/dataStorage/data_storage.h"
#include "utils/binding/value_handle.h"

namespace model::chest {

using dataStorage::UserChestSlotRecord;
using inventory::InventoryItemAsset;

// ---- A slot.

ChestSlot::ChestSlot(Inject in, Ref<UserChestSlotRecord> row)
    : row_(std::move(row)), items_(in), added_(in), removed_(in) {}

void ChestSlot::init() {
    read();
    row_->propertyChangedSignal().add(this, [this] {
        read();
        notify("itemClass", item_);
    });
    // Called after read(), so listeners already find the item in the slot.
    added_->call(*this);
}

void ChestSlot::onDestroy() {
    removed_->call(*this);
}

void ChestSlot::read() {
    const std::string& name = row_->itemClass;
    // A name without an asset reads as empty, and the row keeps that name.
    item_ = items_->hasAsset(name) ? items_->getInventoryAsset(name) : nullptr;
}

// item_ isn't touched here; it follows through the row's signal.
void ChestSlot::put(const Ref<InventoryItemAsset>& item) {
    if (item) {
        row_->itemClass = item->name();
    } else {
        row_->itemClass = nullptr;
    }
}

const PropertyTable* ChestSlot::properties() const {
    static const PropertyTable table = PropertyTable().add<&ChestSlot::itemClass>("itemClass");
    return &table;
}

// ---- The chest.

Chest::Chest(Inject in)
    : injector_(in.injector()), storage_(in), size_(in.named("chest_size")), count_(in) {}

void Chest::init() {
    const Ref<inventory::InventoryItemAssetsList> items =
        injector_.get<inventory::InventoryItemAssetsList>();
    for (const auto& row : storage_->proxy().list<UserChestSlotRecord>().items()) {
        // What only a newer build knows stays where it lies, unseen.
        const std::string& item = row->itemClass;
        if (item.empty() || items->hasAsset(item)) add(row);
    }
    hold(make<ValueHandle>(size_, "value", [this] { resize(); }));
    count_->add(this, [this](inventory::DecorCount& count) {
        count.amount += static_cast<int>(std::ranges::count_if(
            slots_, [&](const auto& slot) { return slot->itemClass().get() == &count.asset; }));
    });
}

void Chest::onDestroy() {
    // The list is emptied first, so whoever hears of a removal finds no half-destroyed slots in
    // it. The rows stay in the table.
    for (const Ref<IChestSlot>& each : std::exchange(slots_, {})) each->destroy();
    filled_->setValue(0);
}

Ref<IChestSlot> Chest::firstEmptySlot() const {
    const auto found =
        std::ranges::find_if(slots_, [](const auto& slot) { return !slot->itemClass(); });
    return found == slots_.end() ? nullptr : *found;
}

bool Chest::canGrow() const {
    // There must be room for a whole slot: 9.5 of 10 isn't enough.
    return size_->value() + 1 <= size_->max();
}

void Chest::resize() {
    // A fraction is cut off, so 5.9 gives five slots. If the size falls from 5 to 3 with four
    // slots filled, only the empty one goes and four remain.
    const auto size = static_cast<size_t>(size_->value());
    while (slots_.size() < size) add(storage_->proxy().insert<UserChestSlotRecord>());
    // A slot with something in it stays, even beyond the size, until that is taken out.
    while (slots_.size() > size && hasEmptySlot()) remove(firstEmptySlot());
    filled_->setValue(static_cast<int>(std::ranges::count_if(
        slots_, [](const auto& slot) { return slot->itemClass() != nullptr; })));
}

void Chest::add(const Ref<UserChestSlotRecord>& row) {
    const auto slot = injector_.create<ChestSlot>(row);
    slots_.push_back(slot);
    // Taking an item out of a slot beyond the size thus removes that slot at once.
    slot->propertyChangedSignal().add(this, [this] { resize(); });
}

void Chest::remove(const Ref<IChestSlot>& slot) {
    // The argument may refer to an element of slots_, which the erase would overwrite or destroy,
    // so a copy holds the slot.
    const Ref<IChestSlot> removed = slot;
    std::erase(slots_, removed);
    // The row is fetched while the slot is still alive, and leaves the table last, after the slot
    // has announced its end.
    const auto row = removed->row();
    removed->destroy();
    storage_->proxy().remove(row);
}

}  // namespace model::chest
