/*
 * Adds the cauldron to the home decor as an entry that depends on the inventory. A decor request
 * runs a command that registers the list held by RecipeDecorList. That list is filled and emptied
 * by RecipeDecorInList, which watches the amount of the item: above zero a CauldronDecor is
 * created, otherwise it is taken out and destroyed. The list object stays the same throughout, so
 * whoever received it sees the cauldron come and go.
 */
#include "cauldron/model/inventoryRecipes/cauldron_decor.h"

#include "home/model/decor/decor_list.h"
#include "player/model/inventory/inventory_item.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "utils/binding/value_handle.h"
#include "utils/collections/list_view_wrapper.h"

namespace model::inventoryRecipes {
namespace {

using inventory::InventoryItemAsset;
using location::LocationAsset;

constexpr const char* CAULDRON = "item_cauldron";

/// The cauldron as it stands in the scene. A tap on it uses the item.
class CauldronDecor final : public decor::IDecor, public ObservableObject {
public:
    explicit CauldronDecor(Inject in)
        : item_(in.get<inventory::InventoryItemAssetsList>()->getInventoryAsset(CAULDRON)),
          location_(in.get<location::LocationAssetsList>()->getAsset("world_1_location_1")),
          animations_(in) {}

    std::string name() const override { return item_->name(); }
    Ref<InventoryItemAsset> inventoryItemAsset() const override { return item_; }
    Ref<LocationAsset> locationAsset() const override { return location_; }
    Ref<displayImage::IImage> image() const override { return item_->image(); }
    Ref<displayAnimation::IDisplayAnimation> produceAnimation(const Ref<Clock>& clock) override {
        return animations_->getDecor(name(), clock);
    }

    bool movable() const override { return false; }
    bool isVirtual() const override { return true; }
    // The place is fixed: both setters ignore their value, in line with movable() returning false.
    double x() const override { return 616; }
    void setX(double) override {}
    double y() const override { return 249; }
    void setY(double) override {}

    double power() const override { return 0; }
    inventory::DecorInventoryReactionType* reaction() const override {
        return inventory::DecorInventoryReactionType::SNIFF;
    }
    void execute() override { item_->itemInstance()->useItem(); }
    // The entry leaves the list through the item's amount, so a direct removal is refused with an
    // exception.
    void remove() override { throw Error("the cauldron stays"); }

private:
    const Ref<InventoryItemAsset> item_;
    const Ref<LocationAsset> location_;
    const Ref<displayAnimation::IDisplayAnimationsFactory> animations_;
};

/// Keeps the cauldron in the list of decor while the player has one.
class RecipeDecorInList final : public ItemInList {
public:
    RecipeDecorInList(Injector& injector, const Ref<ViewedArrayList>& list)
        : ItemInList(list, valuePasses(cauldron(injector), "amount",
                                       [](int amount) { return amount > 0; })),
          injector_(injector) {}

protected:
    Ref<Object> getItem() override { return injector_.create<CauldronDecor>(); }
    void removeItem(const Ref<Object>& item) override { item->destroy(); }

private:
    static Ref<inventory::IInventoryItem> cauldron(Injector& injector) {
        return injector.get<inventory::InventoryItemAssetsList>()
            ->getInventoryAsset(CAULDRON)
            ->itemInstance();
    }

    Injector& injector_;
};

class RecipeDecorList final : public virtual Object {
public:
    explicit RecipeDecorList(Inject in) : injector_(in.injector()) {}
    // Held by this object, so the watching lasts as long as the list's owner does.
    void init() override { hold(make<RecipeDecorInList>(injector_, decorList)); }

    const Ref<ViewedArrayList> decorList = make<ViewedArrayList>();

private:
    Injector& injector_;
};

class RegisterRecipeDecorList final : public Command {
public:
    explicit RegisterRecipeDecorList(Inject in) : request_(in), list_(in) {}
    void execute() override { request_->register_(list_->decorList); }

private:
    Ref<decor::IDecorRequest> request_;
    Ref<RecipeDecorList> list_;
};

}  // namespace

void CauldronDecorConfig::configure() {
    // One shared instance: without it, every decor request would get a list of its own, each with
    // its own cauldron.
    map<RecipeDecorList>().toSingleton();
    command<decor::NtfRequestDecor, RegisterRecipeDecorList>();
}

}  // namespace model::inventoryRecipes
