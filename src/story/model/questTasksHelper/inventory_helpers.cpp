#include "story/model/questTasksHelper/inventory_helpers.h"

#include <algorithm>

#include "data/ui.h"

namespace model::questTasksHelper {

void AnyDropHelper::execute() {
    tips_->tell(data::Ui::quest_task_helper_any_drop_title_text(*texts_));
}

}  // namespace model::questTasksHelper
