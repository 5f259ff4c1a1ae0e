#pragma once

#include "platform/core/context.h"
#include "rewards/model/offersDiscount/discounts.h"
#include "screens/view/windows/offer_handle.h"

namespace view::offersDiscount {

/// Opens the window of a discount: what it gives, the old price and the new one, and a clock. It
/// closes when the discount ends. When the player buys, its result is the `IAsyncResult` of that.
Ref<IOfferHandle> showDiscount(Injector& injector,
                               const Ref<model::offersDiscount::IDiscount>& discount);

}  // namespace view::offersDiscount
