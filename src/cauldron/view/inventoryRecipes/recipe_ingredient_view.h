#pragma once

#include "cauldron/model/inventoryRecipes/recipe.h"
#include "platform/display/clock.h"
#include "screens/assets/ui/binding_buttons.h"
#include "screens/module/display/dragndrop/drag_n_drop.h"

namespace ui {
class recipe_ingredient;
}

namespace view::inventoryRecipes {

using model::inventoryRecipes::IRecipeIngredient;

/// One ingredient on the shelf. A player who has enough of it can drag it into the cauldron, once.
/// Tells of "dropped".
class RecipeIngredientView final : public assets::BindingContainerButton,
                                   public module::display::dragndrop::IDragItem,
                                   public ObservableObject {
public:
    RecipeIngredientView(Ref<ui::recipe_ingredient> layout, Ref<IRecipeIngredient> ingredient,
                         Ref<Clock> clock);
    void init() override;

    ui::recipe_ingredient& card() const { return *card_; }
    IRecipeIngredient& ingredient() const { return *ingredient_; }
    bool dropped() const { return dropped_; }
    const PropertyTable* properties() const override;

    DisplayObject* dragDisplayObject() override;
    Object* dragModel() override { return ingredient_.get(); }
    bool canStartDrag() override { return !locked() && !dropped_ && ingredient_->enough(); }
    void dragStart() override { dragDisplayObject()->setScale(0); }
    void dragComplete(module::display::dragndrop::IDragNDropResult& result) override;

private:
    const Ref<ui::recipe_ingredient> card_;
    const Ref<IRecipeIngredient> ingredient_;
    const Ref<Clock> clock_;
    bool dropped_ = false;
};

/// Lets it show how many the player has and needs, or that it is in.
class RecipeIngredientMediator final : public Mediator {
public:
    explicit RecipeIngredientMediator(Inject in) : injector_(in.injector()), view_(in) {}
    void init() override;

private:
    void show();

    Injector& injector_;
    Ref<RecipeIngredientView> view_;
};

}  // namespace view::inventoryRecipes
