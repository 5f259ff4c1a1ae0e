#include "home/view/home/food_basket_mediator.h"

#include "platform/display/frame_clip.h"
#include "rewards/view/drop/simple_fly_away_item.h"
#include "screens/module/display/flyaway/fly_away_path.h"
#include "screens/utils/tween/act.h"
#include "utils/errors.h"
#include "utils/workflow/suspended.h"

namespace view {

using model::foodBoard::IFoodSlot;
using namespace module::display::dragndrop;
using namespace module::display::flyaway;

namespace {

const std::string FOOD_BASKET = "food_basket";

/// Food was sold.
class DropFoodIntoTrashEventContext final : public model::journal::IEventContext {
public:
    DropFoodIntoTrashEventContext() : IEventContext("drop_food") {}
};

}  // namespace

FoodBasketMediator::FoodBasketMediator(Inject in)
    : injector_(in.injector()), view_(in), profile_(in), clock_(in), assets_(in), flights_(in) {}

void FoodBasketMediator::init() {
    const ui::home_overlay& overlay = view_->overlayClip();
    corner_ = hold(make<OverlayCorner>(clock_, overlay.foodBasketView(),
                                       make<SlideEffect>(SlideDirection::FROM_BOTTOM_RIGHT),
                                       overlay.foodBasket(), Point{20, 20}));
    makeCoin();
    listen();
}

void FoodBasketMediator::makeCoin() {
    coin_ = make<FrameClip>(assets_->getTextures("nut_anim_"));
    view_->overlayClip().trash_coin_food()->addChild(coin_);
    coin_->play();
    hold(make<SuspendedAnimatable>(clock_, coin_));
}

void FoodBasketMediator::listen() {
    injector_.get<NtfDropTargetRequest>()->add(
        this, [this](std::vector<Weak<IDropTarget>>& targets) { targets.emplace_back(this); });
    injector_.get<NtfRequestFlyAwayTarget>()->add(this, [this](IFlyAwayTargetRequest& request) {
        if (request.flyAwayDropTargetGroup() == FOOD_BASKET) request.register_(this);
    });
    injector_.get<NtfDragStarted>()->add(this, [this](const Ref<Object>& model) {
        if (!canDrop(model.get())) return;
        dragged_ = corner_->suspend(this);
        corner_->duck();
    });
    injector_.get<NtfDragCompleted>()->add(this, [this](IDragNDropResult& result) {
        if (!canDrop(result.dragModel())) return;
        const Ref<ISuspended> shown = std::exchange(dragged_, NoSuspended::INSTANCE);
        if (result.dropTarget() == this) {
            pay(dynamic_cast<IFoodSlot&>(*result.dragModel()), shown);
        } else {
            shown->release();
        }
    });

    using namespace model::foodBoard;
    injector_.get<NtfFoodItemsSellStarted>()->add(this, [this] {
        selling_ = corner_->suspend(this);
        corner_->rise();
    });
    injector_.get<NtfFoodItemSold>()->add(this, [this](IFoodSlot& slot) {
        pay(slot, corner_->suspend(this));
        std::exchange(selling_, NoSuspended::INSTANCE)->release();
    });
}

bool FoodBasketMediator::canDrop(Object* model) {
    return dynamic_cast<IFoodSlot*>(model) != nullptr;
}

void FoodBasketMediator::pay(IFoodSlot& slot, const Ref<ISuspended>& shown) {
    if (slot.isEmpty()) return shown->release();
    const Ref<model::price::IPrice> price = slot.item()->price();
    slot.spend();
    if (!price->sellable()) return shown->release();
    const Ref<model::profile::ICoins> coins = profile_->coins(price->currency());
    coins->give(price->amount(), make<DropFoodIntoTrashEventContext>());
    // The counter grows when the coins have landed.
    const auto flying = make<SuspendedCollection>(coins->suspendSum(price->amount()), shown);
    const auto coin = make<drop::SimpleFlyAwayItem>("common_coins", coin_.get(), nullptr,
                                                    FlyAwayPathProc::COMMON_FROM_TRASH);
    for (int i = 0; i < price->amount(); ++i) flights_->register_(coin.get());
    flights_->apply()->addCompleteHandler(nullptr, [flying] { flying->release(); });
}

DisplayObject* FoodBasketMediator::getFlyAwayDisplayObjectTarget(const std::string& group) {
    if (group != FOOD_BASKET) throw NoMatchError(group);
    return dropDisplayObject();
}

}  // namespace view
