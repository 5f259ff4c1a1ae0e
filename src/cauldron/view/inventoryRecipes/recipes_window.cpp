/*
 * Runs the window in which recipes are chosen and brewed. Tabs and recipes stand in the same
 * order, so a tab's index is also its recipe's index, and a change of it fills the row with new
 * ingredient cards. The mediator also offers itself as a drop target. When a dropped card
 * notifies, brewIfAllAreIn() looks whether the whole row is in; if so, the recipe produces and the
 * window closes. The index of the last tab is kept in the settings for the next opening.
 */
#include "cauldron/view/inventoryRecipes/recipes_window.h"

#include <algorithm>

#include "cauldron/view/inventoryRecipes/recipe_ingredient_view.h"
#include "rewards/model/drop/drop.h"
#include "screens/assets/ui/groups.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/model/sound/sound_system.h"
#include "ui/recipe_ingredient.h"
#include "ui/window_cauldron_recept.h"
#include "utils/binding/value_handle.h"
#include "utils/functional/next_frame.h"
#include "utils/workflow/finally.h"

namespace view::inventoryRecipes {
namespace {

const std::string CURRENT_TAB = "currentTab";

/// Two buttons at one place: one behind the window's paper, and one on it while it is chosen.
class RecipeTab final : public tabs::ITab {
public:
    /// Without a recipe it isn't seen.
    RecipeTab(DisplayObject* unselected, DisplayObject* selected, const IRecipe* recipe)
        : unselected_(dynamic_cast<Button*>(unselected)),
          selected_(dynamic_cast<Button*>(selected)),
          recipe_(recipe) {}

    void init() override {
        const bool known = recipe_ && recipe_->exists();
        for (Button* each : {unselected_.get(), selected_.get()}) {
            auto& pictures = dynamic_cast<assets::LabeledLayoutGroup&>(
                *dynamic_cast<Container&>(*each).childByName("background"));
            pictures.showChild(recipe_ ? recipe_->recipeId() : "");
            pictures.setAlpha(known ? 1 : 0.5);
        }
        // The tab of a recipe that isn't known yet is half transparent and gets no click handler,
        // so the player can't choose it.
        if (known) unselected_->clicked.add(this, [this] { clicked_.dispatch(*this); });
        setSelected(false);
    }

    Signal<ITab&>& onClicked() override { return clicked_; }
    void setSelected(bool selected) override {
        // One of the two buttons is seen at a time, and neither of them when the tab has no
        // recipe.
        selected_->setVisible(recipe_ && selected);
        unselected_->setVisible(recipe_ && !selected);
    }
    Value customData() const override { return {}; }

private:
    const Ref<Button> unselected_;
    const Ref<Button> selected_;
    const IRecipe* const recipe_;
    Signal<ITab&> clicked_;
};

}  // namespace

RecipesWindowView::RecipesWindowView(const Ref<ui::window_cauldron_recept>& layout,
                                     Ref<IDisplayAnimation> cauldron, Ref<IRecipe> recipe,
                                     bool displayDrop)
    : ConfirmWindowView(layout, {WindowResult::SUCCESS}),
      layout_(*layout),
      cauldron_(std::move(cauldron)),
      recipe_(std::move(recipe)),
      displayDrop_(displayDrop) {}

void RecipesWindowView::init() {
    ConfirmWindowView::init();
    LayoutGroup& place = *layout_.cauldronClip();
    cauldron_->displayObject()->setX(place.width() / 2);
    cauldron_->displayObject()->setY(place.height() / 2);
    cauldron_->displayObject()->setTouchable(false);
    place.addChild(cauldron_->displayObject());
    // The animation may not be ready yet, so the idle loop waits for its trigger.
    onTriggered(this, cauldron_->ready(), [this] { cauldron_->playAnimation("idle", true); });
}

std::vector<RecipeIngredientView*> RecipesWindowView::ingredientViews() const {
    std::vector<RecipeIngredientView*> views;
    const LayoutGroup& row = *layout_.ingredient_container();
    for (int i = 0; i < row.numChildren(); ++i) {
        // The row also holds the plus signs between the cards: three ingredients make five
        // children, of which three are returned.
        if (auto* view = dynamic_cast<RecipeIngredientView*>(row.childAt(i))) views.push_back(view);
    }
    return views;
}

// ---- Its mediator.

void RecipesWindowMediator::init() {
    addTabs();
    const int first = firstTab();
    // Without a known recipe init() ends here, before the tab handler is set up, because
    // showRecipe() uses the index unchecked and -1 would read outside the list.
    if (first < 0) {
        // The window is just being shown, and can close only after that.
        callInNextFrame(view_.get(), [window = view_.get()] { window->close(); });
        uncaught::report(std::make_exception_ptr(Error("All recipes are unavailable")));
        return;
    }
    tabs_->setIndex(first);
    hold(make<ValueHandle>(tabs_, "index", [this](int tab) { showRecipe(tab); }));
    injector_.get<module::display::dragndrop::NtfDropTargetRequest>()->add(
        this, [this](std::vector<Weak<IDropTarget>>& targets) { targets.emplace_back(this); });
}

void RecipesWindowMediator::addTabs() {
    const LayoutGroup& unselected = *view_->layout().tabs_unselected();
    const LayoutGroup& selected = *view_->layout().tabs_selected();
    const auto& recipes = recipes_->recipes();
    for (int i = 0; i < unselected.numChildren(); ++i) {
        // The layout decides how many tabs there are. With four places and three recipes the
        // fourth tab gets null and stays hidden; a recipe beyond the last place gets no tab.
        const IRecipe* recipe = i < std::ssize(recipes) ? recipes[size_t(i)].get() : nullptr;
        tabs_->addTab(make<RecipeTab>(unselected.childAt(i), selected.childAt(i), recipe));
    }
}

int RecipesWindowMediator::firstTab() const {
    const auto& recipes = recipes_->recipes();
    const auto known = [&](int tab) {
        return tab >= 0 && tab < tabs_->tabsCount() && tab < std::ssize(recipes) &&
               recipes[size_t(tab)]->exists();
    };
    // A recipe that isn't in the list yields the list's size, for example 3 of 3, which known()
    // rejects. Then, as with a saved index that doesn't fit or a recipe not yet learnt, the first
    // known tab is taken.
    const int wanted = view_->recipe()
                           ? int(std::ranges::find(recipes, view_->recipe()) - recipes.begin())
                           : settings_->readIntDef(CURRENT_TAB, 0);
    if (known(wanted)) return wanted;
    for (int tab = 0; tab < tabs_->tabsCount(); ++tab) {
        if (known(tab)) return tab;
    }
    return -1;
}

void RecipesWindowMediator::showRecipe(int tab) {
    settings_->writeInt(CURRENT_TAB, tab);
    IRecipe& recipe = *recipes_->recipes()[size_t(tab)];
    const ui::window_cauldron_recept& layout = view_->layout();
    layout.message()->setLocalizableText(recipe.description());
    layout.cauldronIcon()->showChild(recipe.recipeId());

    // The old cards must go before the new ones come, or brewIfAllAreIn() would wait for them as
    // well.
    LayoutGroup& row = *layout.ingredient_container();
    while (row.numChildren() > 0) row.childAt(0)->removeFromParent(true);
    const auto textures = injector_.get<model::display::IScreenAssetsGroup>();
    for (const auto& ingredient : recipe.ingredients()) {
        if (row.numChildren() > 0)
            row.addChild(make<Image>(textures->getTexture("ui_cauldron_plus")));
        const auto card = make<RecipeIngredientView>(ui::recipe_ingredient::create(injector_),
                                                     ingredient, injector_.get<Clock>());
        card->propertyChangedSignal().add(this, [this, &recipe] { brewIfAllAreIn(recipe); });
        row.addChild(card);
    }
}

void RecipesWindowMediator::brewIfAllAreIn(IRecipe& recipe) {
    if (!std::ranges::all_of(view_->ingredientViews(), &RecipeIngredientView::dropped)) return;
    // A window that has a result has brewed or been closed already. A later notice from a card
    // mustn't take the ingredients a second time.
    if (!view_->windowResult().value().isNone()) return;
    bool brewed = false;
    // Closes the window on every way out from here. The flag turns true only after produce() has
    // returned true, so a refusal or an exception ends with CLOSE.
    const Finally close(
        [&] { view_->close(brewed ? WindowResult::SUCCESS : WindowResult::CLOSE); });
    brewed = view_->displayDrop() ? recipe.produce(*injector_.get<model::drop::IDrop>())
                                  : recipe.produce(*make<model::drop::SilenceDrop>());
    if (brewed) play("recipe_produced");
}

DisplayObject* RecipesWindowMediator::dropDisplayObject() {
    return view_->layout().cauldronClip();
}

bool RecipesWindowMediator::canDrop(Object* dragged) {
    // Just the type is checked. Whether the player has enough was settled by the card's
    // canStartDrag(), and dragModel() is what arrives here.
    return dynamic_cast<model::inventoryRecipes::IRecipeIngredient*>(dragged) != nullptr;
}

// This gives just the flash and the sound; the brewing starts from the card's own notice that it
// was dropped. An animation that isn't ready skips the flash, but the sound is played all the
// same.
void RecipesWindowMediator::dragComplete(Object*) {
    IDisplayAnimation& cauldron = view_->cauldronAnimation();
    if (cauldron.ready()->triggerValue()) cauldron.pushAnimationToStack("flash");
    play("cauldron_ingredient_drop");
}

void RecipesWindowMediator::play(const char* sound) const {
    injector_.get<model::sound::ISoundSystem>()->play(sound, "cauldron");
}

}  // namespace view::inventoryRecipes
