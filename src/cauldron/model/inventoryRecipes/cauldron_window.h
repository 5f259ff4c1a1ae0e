#pragma once

#include "cauldron/model/inventoryRecipes/recipe.h"
#include "screens/view/windows/offer_handle.h"

namespace model::inventoryRecipes {

/// Opens the window in which the player brews.
class CauldronWindow final : public virtual Object {
public:
    explicit CauldronWindow(Inject in) : injector_(in.injector()) {}

    /// Without a recipe it opens where it was last. Without `displayDrop` the player gets what he
    /// brews in silence.
    Ref<view::IOfferHandle> display(const Ref<IRecipe>& recipe = nullptr, bool displayDrop = true);

private:
    Injector& injector_;
};
using ICauldronWindow = CauldronWindow;

}  // namespace model::inventoryRecipes
