#pragma once

#include "home/model/interior/interior.h"
#include "screens/view/windows/window_roles.h"

namespace view {

/// A row of cards at the lower edge, one for each thing that can stand in a place of the house. The
/// scene stays in sight, so the player sees each choice at once.
class ChooseInteriorWindowView final : public LayoutWindow,
                                       public IWindowWithColoredBackground,
                                       public IWindowWithButtonBack {
public:
    ChooseInteriorWindowView(Injector& injector,
                             Ref<model::interior::ILocationInteriorPlace> place);
    void init() override;

    double coloredBackgroundAlpha() const override { return 0; }
    bool backButtonClicked() override { return false; }
    void destroyWindow() override { destroy(); }

private:
    void addCard(const Ref<model::interior::IInterior>& interior);

    Injector& injector_;
    const Ref<model::interior::ILocationInteriorPlace> place_;
};

}  // namespace view
