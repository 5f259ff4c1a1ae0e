#pragma once

#include "platform/core/injector.h"
#include "screens/view/windows/offer_handle.h"

namespace view {

/// Lets the player choose the language. The whole game speaks the one that is touched at once;
/// confirming keeps it. The cross, a touch beside the window and the back key bring the old one
/// back.
class LanguageChooseWindow final : public virtual Object {
public:
    explicit LanguageChooseWindow(Inject in) : injector_(in.injector()) {}

    /// Releasing the handle leaves the language as it is then.
    Ref<IOfferHandle> display();

private:
    Injector& injector_;
};
using ILanguageChooseWindow = LanguageChooseWindow;

}  // namespace view
