#pragma once

#include "datafiles/model/text/text_storage.h"
#include "player/model/inventoryRecipes/cauldron_window.h"
#include "player/model/inventoryRecipes/recipe.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"

namespace model::questTasksHelper {

/// Tells where things turn up that can drop anywhere.
class AnyDropHelper final : public IQuestTaskHelper {
public:
    explicit AnyDropHelper(Inject in) : texts_(in), tips_(in) {}

    bool available() const override { return true; }
    void execute() override;

private:
    Ref<text::ITextStorage> texts_;
    Ref<tutorialTip::ITutorialTip> tips_;
};

}  // namespace model::questTasksHelper
