#pragma once

#include "cauldron/model/inventoryRecipes/cauldron_window.h"
#include "cauldron/model/inventoryRecipes/recipe.h"
#include "datafiles/model/text/text_storage.h"
#include "screens/model/tutorialHand/tutorial_hand.h"
#include "screens/model/windows/window_catcher.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"

namespace view::inventoryRecipes {
class RecipesWindowView;
}

namespace model::questTasksHelper {

/// Shows how the ingredients get into the cauldron, one after another, until it brews.
class CauldronWindowTutorial final : public Command {
public:
    explicit CauldronWindowTutorial(Inject in) : step_(in), windows_(in), hands_(in) {}
    void execute() override;

private:
    void showNext(view::inventoryRecipes::RecipesWindowView& window);

    const Ref<tutorial::ITutorialHandle> step_;
    Ref<windows::IWindowCatcher> windows_;
    Ref<tutorialHand::ITutorialHand> hands_;
    Ref<ISuspended> target_;
};

/// Opens the cauldron at a recipe. There it shows how to brew, or says what is still lacking.
class CauldronHelper final : public IQuestTaskHelper {
public:
    CauldronHelper(Inject in, Ref<inventoryRecipes::IRecipe> recipe)
        : window_(in),
          items_(in),
          texts_(in),
          tips_(in),
          tutorial_(in),
          recipe_(std::move(recipe)) {}

    bool available() const override { return true; }
    void execute() override;

private:
    Ref<inventoryRecipes::ICauldronWindow> window_;
    Ref<inventory::InventoryItemAssetsList> items_;
    Ref<text::ITextStorage> texts_;
    Ref<tutorialTip::ITutorialTip> tips_;
    Ref<tutorial::ITutorial> tutorial_;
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
