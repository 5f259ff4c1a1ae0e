#pragma once

#include "platform/core/injector.h"
#include "services/model/service/service.h"
#include "shop/model/bank/bank_product.h"

namespace view {
class IHostingPage;
}

namespace model::social {
class ISocialProxy;
}

namespace model::socialWebBilling {

/// Lets the player pay in the social network on whose page he plays. A build for one brings it.
class IWebProductPurchaser : public virtual Object {
public:
    /// Succeeds when the goods are the player's. `waiting` is held while he has to wait.
    virtual Ref<IAsyncResult> purchaseProduct(const Ref<ISuspendable>& waiting,
                                              const Ref<bank::IBankProduct>& product) = 0;
};

/// What the game sells on the page of a social network. The game server knows it.
class WebBilling final : public virtual Object {
public:
    explicit WebBilling(Inject in);

    /// Succeeds with a `ValueList` of the network's products, in the server's order.
    Ref<IAsyncResult> requestProducts(const Ref<social::ISocialProxy>& network,
                                      const Ref<IWebProductPurchaser>& purchaser);

private:
    Injector& injector_;
    Ref<service::IService> service_;
    Ref<view::IHostingPage> page_;
};
using IWebBilling = WebBilling;

}  // namespace model::socialWebBilling
