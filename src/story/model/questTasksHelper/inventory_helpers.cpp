#include "story/model/questTasksHelper/inventory_helpers.h"

#include <algorithm>

#include "cauldron/view/inventoryRecipes/recipe_ingredient_view.h"
#include "cauldron/view/inventoryRecipes/recipes_window.h"
#include "data/ui.h"
#include "story/model/questTasksHelper/carrying_hand.h"
#include "tutorial/model/tutorial/tutorial_locks.h"
#include "ui/window_cauldron_recept.h"

namespace model::questTasksHelper {

using view::inventoryRecipes::RecipeIngredientView;
using view::inventoryRecipes::RecipesWindowView;

void CauldronWindowTutorial::execute() {
    windows_->onCatch<RecipesWindowView>(this, [this](RecipesWindowView& window) {
        window.windowResult().connect(this, [this] { step_->complete(); });
        showNext(window);
    });
}

void CauldronWindowTutorial::showNext(RecipesWindowView& window) {
    if (target_) std::exchange(target_, nullptr)->release();
    const auto views = window.ingredientViews();
    const auto next = std::ranges::find_if_not(views, &RecipeIngredientView::dropped);
    if (next == views.end()) return step_->complete();

    (*next)->propertyChangedSignal().addOnce(this, [this, &window] { showNext(window); });
    const auto isIt = [card = *next](const Object& view) {
        return dynamic_cast<const RecipeIngredientView*>(&view) == card;
    };
    target_ = step_->setTarget(
        make<tutorial::TypeLock>(classOf<RecipeIngredientView>(), isIt)
            ->withDisplayLock(make<CarryingHand>(
                hands_, [cauldron = Weak<DisplayObject>(window.layout().cauldronClip())] {
                    return cauldron.get();
                })));
}

void CauldronHelper::execute() {
    if (items_->getInventoryAsset("item_cauldron")->itemInstance()->amount() == 0) {
        return tips_->tell(data::Ui::quest_task_helper_no_cauldron_title_text(*texts_));
    }
    if (!recipe_->exists())
        return tips_->tell(data::Ui::quest_task_helper_no_recipe_title_text(*texts_));

    window_->display(recipe_);
    if (std::ranges::all_of(recipe_->ingredients(),
                            [](const auto& each) { return each->enough(); })) {
        tutorial_->run<CauldronWindowTutorial>();
    } else {
        tips_->tell(data::Ui::quest_task_helper_no_ingredients_title_text(*texts_));
    }
}

void AnyDropHelper::execute() {
    tips_->tell(data::Ui::quest_task_helper_any_drop_title_text(*texts_));
}

}  // namespace model::questTasksHelper
