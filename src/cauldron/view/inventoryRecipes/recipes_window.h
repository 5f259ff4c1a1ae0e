#pragma once

#include <vector>

#include "cauldron/model/inventoryRecipes/recipe.h"
#include "screens/model/displayAnimation/display_animation.h"
#include "screens/module/display/dragndrop/drag_n_drop.h"
#include "screens/view/tabs/tabs_group.h"
#include "screens/view/windows/confirm_window.h"
#include "screens/view/windows/window_roles.h"
#include "services/model/settings/local_settings.h"

namespace ui {
class window_cauldron_recept;
}

namespace view::inventoryRecipes {

using model::displayAnimation::IDisplayAnimation;
using model::inventoryRecipes::IRecipe;
class RecipeIngredientView;

/// The cauldron, a tab for each recipe, and the ingredients of the chosen one on a shelf.
class RecipesWindowView final : public ConfirmWindowView, public IWindowWithPresentationSound {
public:
    RecipesWindowView(const Ref<ui::window_cauldron_recept>& layout,
                      Ref<IDisplayAnimation> cauldron, Ref<IRecipe> recipe, bool displayDrop);
    void init() override;

    ui::window_cauldron_recept& layout() const { return layout_; }
    IDisplayAnimation& cauldronAnimation() const { return *cauldron_; }
    /// The one to begin with, or null.
    const Ref<IRecipe>& recipe() const { return recipe_; }
    bool displayDrop() const { return displayDrop_; }
    std::vector<RecipeIngredientView*> ingredientViews() const;

    std::string windowPresentationSoundName() const override { return "cauldron_window"; }
    void destroyWindow() override { cauldron_->release(); }

private:
    ui::window_cauldron_recept& layout_;
    const Ref<IDisplayAnimation> cauldron_;
    const Ref<IRecipe> recipe_;
    const bool displayDrop_;
};

/// Brews when the player has dragged every ingredient into the cauldron. Until then nothing leaves
/// his inventory.
class RecipesWindowMediator final : public Mediator,
                                    public module::display::dragndrop::IDropTarget {
public:
    explicit RecipesWindowMediator(Inject in)
        : injector_(in.injector()), view_(in), recipes_(in), settings_(in) {}
    void init() override;

    DisplayObject* dropDisplayObject() override;
    bool canDrop(Object* dragged) override;
    void dropEnter(Object*) override {}
    void dropExit(Object*) override {}
    void dragComplete(Object* dragged) override;

private:
    void addTabs();
    /// -1 when the player knows no recipe.
    int firstTab() const;
    void showRecipe(int tab);
    void brewIfAllAreIn(IRecipe& recipe);
    void play(const char* sound) const;

    Injector& injector_;
    Ref<RecipesWindowView> view_;
    Ref<model::inventoryRecipes::IRecipes> recipes_;
    Ref<model::settings::ILocalSettings> settings_;
    const Ref<tabs::TabsGroup> tabs_ = make<tabs::TabsGroup>();
};

}  // namespace view::inventoryRecipes
