/*
 * Builds the recipe window from its clip, the animated cauldron character and the given recipe,
 * then offers it to the application's window queue; the caller gets the handle of that offer, not
 * the window itself.
 */
#include "cauldron/model/inventoryRecipes/cauldron_window.h"

#include "cauldron/view/inventoryRecipes/recipes_window.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/view/application/application_view.h"
#include "ui/window_cauldron_recept.h"

namespace model::inventoryRecipes {

Ref<view::IOfferHandle> CauldronWindow::display(const Ref<IRecipe>& recipe, bool displayDrop) {
    const auto window = make<view::inventoryRecipes::RecipesWindowView>(
        ui::window_cauldron_recept::create(injector_),
        injector_.get<displayAnimation::IDisplayAnimationsFactory>()->getCharacter(
            "character_ui_cauldron"),
        recipe, displayDrop);
    return view::offer(injector_.get<view::IApplicationView>()->windowsQueue(), window);
}

}  // namespace model::inventoryRecipes
