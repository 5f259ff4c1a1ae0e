#pragma once

#include "datafiles/model/text/text_storage.h"
#include "player/model/inventoryRecipes/cauldron_window.h"
#include "player/model/inventoryRecipes/recipe.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"

namespace model::questTasksHelper {

/// Opens the cauldron at a recipe, and says what is still lacking for it.
class CauldronHelper final : public IQuestTaskHelper {
public:
    CauldronHelper(Inject in, Ref<inventoryRecipes::IRecipe> recipe)
        : window_(in), items_(in), texts_(in), tips_(in), recipe_(std::move(recipe)) {}

    bool available() const override { return true; }
    void execute() override;

private:
    Ref<inventoryRecipes::ICauldronWindow> window_;
    Ref<inventory::InventoryItemAssetsList> items_;
    Ref<text::ITextStorage> texts_;
    Ref<tutorialTip::ITutorialTip> tips_;
    const Ref<inventoryRecipes::IRecipe> recipe_;
};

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
