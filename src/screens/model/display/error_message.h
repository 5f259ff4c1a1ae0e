#pragma once

#include "datafiles/model/text/text_storage.h"
#include "platform/core/injector.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/offer_handle.h"

namespace model::display {

/// Tells the player, in a line across the screen, that something didn't work.
class ErrorMessage final : public virtual Object {
public:
    explicit ErrorMessage(Inject in) : injector_(in.injector()), view_(in), texts_(in) {}

    /// The line stays until it is tapped, or with `autoClose` for three seconds.
    Ref<view::IOfferHandle> request(const Ref<text::ITextItem>& text, bool autoClose = false);
    Ref<view::IOfferHandle> requestNoInternet(bool autoClose = false);
    /// For the game in a web page: it stays until the page is loaded anew.
    Ref<view::IOfferHandle> requestNoWebConnection();
    /// A screen couldn't be shown. This line lies above the clouds.
    Ref<view::IOfferHandle> requestNoScreen();

private:
    Injector& injector_;
    Later<view::IApplicationView> view_;
    Ref<text::ITextStorage> texts_;
};
using IErrorMessage = ErrorMessage;

}  // namespace model::display
