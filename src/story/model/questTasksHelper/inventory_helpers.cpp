#include "story/model/questTasksHelper/inventory_helpers.h"

#include <algorithm>

#include "data/ui.h"

namespace model::questTasksHelper {

void CauldronHelper::execute() {
    if (items_->getInventoryAsset("item_cauldron")->itemInstance()->amount() == 0) {
        return tips_->tell(data::Ui::quest_task_helper_no_cauldron_title_text(*texts_));
    }
    if (!recipe_->exists())
        return tips_->tell(data::Ui::quest_task_helper_no_recipe_title_text(*texts_));

    window_->display(recipe_);
    if (!std::ranges::all_of(recipe_->ingredients(),
                             [](const auto& each) { return each->enough(); })) {
        tips_->tell(data::Ui::quest_task_helper_no_ingredients_title_text(*texts_));
    }
}

void AnyDropHelper::execute() {
    tips_->tell(data::Ui::quest_task_helper_any_drop_title_text(*texts_));
}

}  // namespace model::questTasksHelper
