/*
 * Queues the window for getting lives, remembers its handle so that further requests share it, and
 * can release it once the lives cover the price of a level.
 */
#include "rewards/model/offers/health_offer.h"

#include "board/model/gameLevels/level_enter_resource.h"
#include "player/model/profile/game_results.h"
#include "rewards/view/offers/health_offer_view.h"
#include "screens/view/application/application_view.h"

namespace model::offers {

Ref<view::IOfferHandle> HealthOffer::request(const Ref<gameLevels::ILevelEnterResource>& resource,
                                             bool closeWhenEnough, bool withGifts) {
    if (current_) return current_;
    const auto window = injector_.create<view::offers::HealthOfferView>(withGifts);
    const auto queued =
        injector_.get<view::IApplicationView>()->windowsQueue().appendWindow(window);
    // The handle is forgotten before anybody hears of the result, as a listener may want the next
    // window at once.
    queued->addResultHandler(this, [this](auto&&...) { current_ = nullptr; });
    const auto handle = make<view::OfferHandle>(window, queued);
    // A window that already has its result isn't remembered, or a finished handle could stay in
    // `current_` and be returned to later requests.
    if (queued->hasResultStatus()->triggerValue()) return handle;

    current_ = handle;
    if (closeWhenEnough) {
        const auto price = injector_.get<profile::IStatGameEnterPrice>();
        // Either side can tip the balance, a new life or a lower price, so both are watched. The
        // weak references keep the listener from prolonging the life of the resource, the price or
        // the handle, and it does nothing once one of them is gone.
        const auto closeIfEnough = [lives = Weak(resource), cost = Weak(price),
                                    open = Weak(handle)] {
            if (lives && cost && open && lives->amount().value() >= cost->value()) open->release();
        };
        resource->amount().connect(window.get(), closeIfEnough);
        price->propertyChangedSignal().add(window.get(), closeIfEnough);
    }
    return handle;
}

}  // namespace model::offers
