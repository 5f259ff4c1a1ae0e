#pragma once

#include "player/model/inventoryExchange/inventory_exchange.h"
#include "screens/controller/show_confirm_window.h"

namespace model::inventoryExchange {

/// The base of windows that ask before a purchase: "success" buys, anything else cancels. A kind
/// only has to `createWindow`.
class ShowInventoryItemBuyConfirmWindowAbstract : public controller::ShowConfirmWindow,
                                                  public IInventoryExchangeConformCommand {
public:
    Ref<IBuyRequest> getBuyRequest() const final { return request_; }

protected:
    ShowInventoryItemBuyConfirmWindowAbstract(Inject in, Purchase purchase, std::string source = {})
        : ShowConfirmWindow(in, std::move(source)), purchase_(std::move(purchase)) {}

    const Purchase& purchase() const { return purchase_; }

    void onWindowResult(const Value& result) override;
    /// A window that never opened has cancelled its purchase.
    void onRelaseAssets() override;

private:
    const Purchase purchase_;
    const Ref<BuyRequestProxy> request_ = make<BuyRequestProxy>();
    bool answered_ = false;
};

}  // namespace model::inventoryExchange
