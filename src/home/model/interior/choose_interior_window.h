#pragma once

#include "home/model/interior/interior.h"
#include "screens/view/windows/offer_handle.h"

namespace model::interior {

/// Lets the player choose what stands in a place of his house.
class ChooseInteriorWindow final : public virtual Object {
public:
    explicit ChooseInteriorWindow(Inject in) : injector_(in.injector()) {}
    Ref<view::IOfferHandle> display(const Ref<ILocationInteriorPlace>& place);

private:
    Injector& injector_;
};
using IChooseInteriorWindow = ChooseInteriorWindow;

}  // namespace model::interior
