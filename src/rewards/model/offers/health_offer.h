#pragma once

#include "platform/core/injector.h"
#include "screens/view/windows/offer_handle.h"

namespace model::gameLevels {
class ILevelEnterResource;
}

namespace model::offers {

/// Shows the player every way to get lives, in one window at a time.
class HealthOffer final : public virtual Object {
public:
    explicit HealthOffer(Inject in) : injector_(in.injector()) {}

    /// With `closeWhenEnough` the window closes by itself as soon as `resource` pays for a level;
    /// `withGifts` lists the lives that friends have sent. While a window is open, this gives its
    /// handle and changes nothing.
    Ref<view::IOfferHandle> request(const Ref<gameLevels::ILevelEnterResource>& resource,
                                    bool closeWhenEnough, bool withGifts);

private:
    Injector& injector_;
    Ref<view::IOfferHandle> current_;
};
using IHealthOffer = HealthOffer;

}  // namespace model::offers
