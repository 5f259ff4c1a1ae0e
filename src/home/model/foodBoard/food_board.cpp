#include "home/model/foodBoard/food_board.h"

#include <algorithm>

#include "player/model/inventory/inventory_item.h"
#include "player/model/inventoryExchange/inventory_exchange.h"

namespace model::foodBoard {
namespace {

constexpr int PLACES = 7;

bool isFood(const Food& item) {
    return item.category() == inventory::InventoryCategory::FOOD;
}

}  // namespace

void FoodSlot::init() {
    held_->triggerSignal().add(this, [this] { notify("isSuspended", isSuspended()); });
}

void FoodSlot::spend() {
    if (isEmpty()) throw Error("Слот пустой");
    put(nullptr);
}

void FoodSlot::put(const Ref<Food>& item) {
    item_ = item;
    notify("item", item);
    notify("isEmpty", isEmpty());
}

const PropertyTable* FoodSlot::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&FoodSlot::item>("item")
                                           .add<&FoodSlot::isEmpty>("isEmpty")
                                           .add<&FoodSlot::isSuspended>("isSuspended");
    return &table;
}

FoodBoard::FoodBoard(Inject in) : injector_(in.injector()) {}

void FoodBoard::init() {
    for (int i = 0; i < PLACES; ++i) {
        slots_.push_back(make<FoodSlot>());
        slots_.back()->propertyChangedSignal().add(
            this, [this](INotifyPropertyChanged&, std::string_view name, const Value&) {
                if (name == "isEmpty") slotChanged();
            });
    }
    using namespace inventoryExchange;
    injector_.get<NtfInventoryItemBuyRequest>()->add(this, [this](IInventoryItemBuyRequest& order) {
        if (isFood(*order.inventoryItem()) && !freeSlot()) {
            order.dispatchResult(PurchaseResult::FOOD_BOARD_IS_FULL);
        }
    });
    // Bought food comes this way as well: a purchase gives the item.
    injector_.get<inventory::NtfInventoryItemGived>()->add(
        this, [this](inventory::IInventoryItemChangedResult& given) {
            const Ref<Food>& item = given.inventoryItem()->asset();
            if (isFood(*item)) take(item);
        });
}

int FoodBoard::slotsCount() const {
    return static_cast<int>(
        std::ranges::count_if(slots_, [](const auto& each) { return !each->isEmpty(); }));
}

IFoodSlot* FoodBoard::freeSlot() const {
    const auto found =
        std::ranges::find_if(slots_, [](const auto& each) { return each->isEmpty(); });
    return found == slots_.end() ? nullptr : found->get();
}

void FoodBoard::take(const Ref<Food>& food) {
    if (IFoodSlot* place = freeSlot()) {
        place->put(food);
    } else {
        waiting_.push_back(food);
    }
}

void FoodBoard::slotChanged() {
    if (!waiting_.empty() && freeSlot()) {
        const Ref<Food> next = waiting_.front();
        waiting_.pop_front();
        freeSlot()->put(next);  // which leads here again
        return;
    }
    if (wasEmpty_ != isEmpty()) {
        wasEmpty_ = isEmpty();
        notify("isEmpty", wasEmpty_);
    }
    notify("slotsCount", slotsCount());
}

const PropertyTable* FoodBoard::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&FoodBoard::isEmpty>("isEmpty")
                                           .add<&FoodBoard::slotsCount>("slotsCount");
    return &table;
}

}  // namespace model::foodBoard
