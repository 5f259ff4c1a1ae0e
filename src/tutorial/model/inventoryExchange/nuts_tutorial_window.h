#pragma once

#include "platform/core/injector.h"
#include "screens/view/windows/offer_handle.h"

namespace model::inventoryExchange {

/// Shows where nuts come from, and leads on to the next level.
class NutsTutorialWindow final : public virtual Object {
public:
    explicit NutsTutorialWindow(Inject in) : injector_(in.injector()) {}

    Ref<view::IOfferHandle> display();

private:
    void offerLevel();

    Injector& injector_;
};
using INutsTutorialWindow = NutsTutorialWindow;

}  // namespace model::inventoryExchange
