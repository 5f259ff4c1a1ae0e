#pragma once

#include "platform/core/injector.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/offer_handle.h"
#include "services/model/platform/application_update_url.h"

namespace model::platformUpdate {

class UpdateWindow final : public virtual Object {
public:
    explicit UpdateWindow(Inject in) : injector_(in.injector()) {}

    /// Leads to the next version, as often as the player wants. Nothing closes the window of an
    /// important one.
    Ref<view::IOfferHandle> display(const Ref<platform::IApplicationUpdateUrl>& page,
                                    bool important);
    /// Thanks the player for having updated.
    Ref<view::IOfferHandle> displayRewards();

private:
    Injector& injector_;
};
using IUpdateWindow = UpdateWindow;

}  // namespace model::platformUpdate
