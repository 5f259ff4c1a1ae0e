#pragma once

#include "platform/core/context.h"
#include "player/model/inventoryExchange/buy_request.h"
#include "screens/model/displayImage/image.h"
#include "screens/view/windows/offer_handle.h"

// Pictures that explain chests while the fairy speaks.

namespace model::chests {

/// Keys are short: shows how silver ones become golden ones. Where it stands before a purchase,
/// that is cancelled.
class ShowChestKeysTutorialWindow final
    : public Command,
      public inventoryExchange::IInventoryExchangeConformCommand {
public:
    explicit ShowChestKeysTutorialWindow(Inject in) : injector_(in.injector()) {}
    void execute() override;

    Ref<inventoryExchange::IBuyRequest> getBuyRequest() const override {
        return make<inventoryExchange::BuyRequest>(inventoryExchange::PurchaseResult::CANCEL);
    }

private:
    Injector& injector_;
};

/// Shows that a thing comes out of a chest.
class DropFromChestTutorialWindow final : public virtual Object {
public:
    explicit DropFromChestTutorialWindow(Inject in) : injector_(in.injector()) {}

    Ref<view::IOfferHandle> display(const Ref<displayImage::IImage>& picture);

private:
    Injector& injector_;
};
using IDropFromChestTutorialWindow = DropFromChestTutorialWindow;

}  // namespace model::chests
