/*
 * Shows one ingredient as a card whose picture can be dragged into the cauldron. The picture is
 * hidden when a drag starts, and dragComplete() either restores it or marks the card as dropped
 * and notifies. The mediator redraws the card after that notice and after changes in the player's
 * stock.
 */
#include "cauldron/view/inventoryRecipes/recipe_ingredient_view.h"

#include "data/dialogs.h"
#include "platform/display/tween.h"
#include "screens/model/displayImage/image.h"
#include "screens/model/tutorialTip/advice.h"
#include "ui/recipe_ingredient.h"
#include "utils/text/format.h"

namespace view::inventoryRecipes {

RecipeIngredientView::RecipeIngredientView(Ref<ui::recipe_ingredient> layout,
                                           Ref<IRecipeIngredient> ingredient, Ref<Clock> clock)
    : card_(std::move(layout)), ingredient_(std::move(ingredient)), clock_(std::move(clock)) {}

void RecipeIngredientView::init() {
    BindingContainerButton::init();
    setName("#" + ingredient_->item()->asset()->name());
    setScaleWhenDown(1);
    addChild(card_->clip());
    ingredient_->image()
        ->display(card_->icon_container())
        ->withBounds(RectangleFitStragegy::FIT, RectangleAlignStrategy::BOTTOM);
}

DisplayObject* RecipeIngredientView::dragDisplayObject() {
    return card_->icon_container();
}

void RecipeIngredientView::dragComplete(module::display::dragndrop::IDragNDropResult& result) {
    DisplayObject* picture = dragDisplayObject();
    // dragStart() has shrunk the picture to nothing, so a failed drag must bring it back to full
    // size.
    if (!result.succes()) return picture->setScale(1);

    // The picture still has scale 0 here. Starting in the middle of its wrapper and moving to 0, 0
    // while it grows makes it swell from the centre.
    picture->setX(card_->iconWrapper()->width() / 2);
    picture->setY(card_->iconWrapper()->height() / 2);
    const auto growBack = make<Tween>(picture, 0.5, easing::easeInOutBack);
    growBack->moveTo(0, 0).scaleTo(1);
    clock_->add(growBack);
    // Set before the notice goes out, as the mediator reads dropped() when it hears it.
    dropped_ = true;
    notify("dropped", true);
}

const PropertyTable* RecipeIngredientView::properties() const {
    static const PropertyTable table = PropertyTable(BindingContainerButton::properties())
                                           .add<&RecipeIngredientView::dropped>("dropped");
    return &table;
}

void RecipeIngredientMediator::init() {
    show();
    view_->propertyChangedSignal().add(this, [this] { show(); });
    view_->ingredient().propertyChangedSignal().add(this, [this] { show(); });
    view_->clicked.add(this, [this] {
        if (view_->ingredient().enough()) return;
        injector_.get<model::tutorialTip::IAdvice>()->advise(
            data::Dialogs::Not_enough_recipe_ingredient);
    });
}

void RecipeIngredientMediator::show() {
    const ui::recipe_ingredient& card = view_->card();
    const IRecipeIngredient& ingredient = view_->ingredient();
    card.completeGroup()->setVisible(view_->dropped());
    card.amountGroup()->setVisible(!view_->dropped());
    card.needed_amount_tf()->setText(
        format("%s/%s", ingredient.amount(), ingredient.requiredAmount()));
    // With 3 of 5 the card is half transparent. A dropped card stays opaque even after the brew
    // has used up the stock.
    view_->setAlpha(view_->dropped() || ingredient.enough() ? 1 : 0.5);
}

}  // namespace view::inventoryRecipes
