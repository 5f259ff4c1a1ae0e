/*
 * Turns the pictures of a container into coins that can fly to the counter, each carrying a
 * portion of the amount. The pictures are collected, wrapped if wanted, and sorted by height. Then
 * each is registered with a portion held back from the counter, which its item releases on landing
 * or when it is destroyed.
 */
#include "rewards/model/rewards/coins_in_basket.h"

#include <algorithm>
#include <cmath>

#include "platform/core/random.h"
#include "player/model/profile/coins.h"
#include "utils/functional/makers.h"

namespace model::rewards {
namespace {

/// Coins that lie within so many units of height leave in any order.
constexpr double COIN_LAYER_HEIGHT = 10;

// Puts the picture into a new container whose origin is the picture's top left corner, without
// moving it on the screen. A picture at x = 100 whose bounds start at -20 gets a wrapper at 80 and
// lies at 20 inside it, again 100 in all.
Ref<DisplayObject> wrapInPlace(const Ref<DisplayObject>& picture) {
    const Rectangle bounds = picture->bounds(picture.get());
    const auto wrapper = make<Container>();
    wrapper->setPosition(picture->x() + bounds.x, picture->y() + bounds.y);
    // Must come before the picture moves, since afterwards its parent would be the wrapper itself.
    picture->parent()->addChild(wrapper);
    wrapper->addChild(picture);
    picture->setPosition(-bounds.x, -bounds.y);
    return wrapper;
}

}  // namespace

// The picture is held weakly, so it may be gone before its flight. There is no parent then.
Container* CoinFlyAwayItem::flyAwayDisplayObjectParent() {
    return picture_ ? picture_->parent() : nullptr;
}

void CoinFlyAwayItem::flyAwayStarted(flyaway::IFlyAwayTarget&) {
    if (picture_) picture_->setVisible(false);
}

void CoinFlyAwayItem::flyAwayDropComplete(flyaway::IFlyAwayTarget& target) {
    // The portion is released first, so the counter already includes it when the target hears of
    // the arrival. `onDestroy` releases it again later, so the handle has to bear a second
    // release.
    portion_->release();
    target.flyAwayItemReceived(flyAwayDropTargetGroup());
}

void CoinsInBasket(Container& pictures, profile::ICoins& coins, int amount,
                   flyaway::IFlyAway& flyAway, bool wrap, flyaway::FlyAwayPathProc* path) {
    std::vector<Ref<DisplayObject>> heap;
    // Copies the children before any wrapping, because `wrapInPlace` changes the child list that
    // is read here.
    for (int i = 0; i < pictures.numChildren(); ++i) heap.emplace_back(pictures.childAt(i));
    if (wrap) std::ranges::transform(heap, heap.begin(), wrapInPlace);

    // The last one that is registered flies first.
    Random::shared().shuffle(heap);
    // Sorts by descending y, so the topmost layer is registered last and flies first. Heights 47
    // and 52 both round to layer 5 and keep their shuffled order, which needs a stable sort; 30 is
    // layer 3 and leaves before them.
    std::ranges::stable_sort(heap, std::greater(), [](const Ref<DisplayObject>& each) {
        return std::round(each->y() / COIN_LAYER_HEIGHT);
    });
    const auto nextPortion = Portions(amount, static_cast<int>(heap.size()));
    for (const Ref<DisplayObject>& each : heap) {
        const auto portion = coins.suspendSum(nextPortion());
        flyAway.register_(make<CoinFlyAwayItem>(each.get(), coins.currency(), portion, path).get());
    }
}

}  // namespace model::rewards
