/*
 * Holds the table of booster looks, the tab itself and the mediator that draws its state. A tap
 * toggles the button, and onButtonChanged() accepts the change or turns it back. Only an accepted
 * one is stored and told as "selected", which the mediator and the booster's animation manager
 * listen for.
 */
#include "board/powerups/powerup_view.h"

#include "board/field/game_gui_resource_manager.h"
#include "board/powerups/hammer_views.h"
#include "data/dialogs.h"
#include "match3/notify/match3_signals.h"
#include "screens/model/tutorial/custom_tutorial.h"
#include "screens/model/tutorialTip/advice.h"
#include "ui/game_powerup_item.h"
#include "utils/binding/value_handle.h"

namespace view::games {
namespace {

// Gives the constructors of the different managers one function signature, so that the table can
// hold them as plain pointers.
template <class Booster>
Ref<PowerupViewAnimationManager> booster(PowerupView& tab, IAnimationFactory& factory) {
    return make<Booster>(tab, factory);
}

const PowerupViewType viewTypes[] = {
    {PowerupType::HAMMER, "ui_game_pu_hammer", booster<HammerViewAnimationManager>},
    {PowerupType::SUPER_HAMMER, "ui_game_pu_super_hammer",
     booster<SuperHammerViewAnimationManager>},
    {PowerupType::TORNADO, "ui_game_pu_shuffle", nullptr},
};

}  // namespace

// The reference points into the static table, so a tab may keep it for as long as it lives.
const PowerupViewType& PowerupViewType::parse(std::string_view name) {
    for (const PowerupViewType& each : viewTypes) {
        if (nameOf(each.type) == name) return each;
    }
    throw Error(format("Value '%s' not exists in %s", name, "PowerupViewType"));
}

// ---- The tab.

PowerupView::PowerupView(Ref<ui::game_powerup_item> clip, Ref<IBoosterItem> powerup,
                         const PowerupViewType& viewType)
    : clip_(std::move(clip)), powerup_(std::move(powerup)), viewType_(viewType) {}

void PowerupView::init() {
    setName(std::string(nameOf(viewType_.type)));
    addChild(clip_->clip());
    clip_->info_layer()->setTouchable(false);
    clip_->movie_clip_container()->setTouchable(false);
    assets::TabButton& button = *clip_->use_button();
    button.setAutoToggle(true);
    // The tutorial locks the whole tab, and so this button with it.
    button.setCustomTutorial(model::tutorial::CustomTutorial::NO_TUTORIAL);
    button.propertyChangedSignal().add(this, [this] { onButtonChanged(); });
}

// Only moves the button. selected_ follows in onButtonChanged(), so a choice made by code passes
// the same checks as a tap.
void PowerupView::setSelected(bool selected) {
    clip_->use_button()->setSelected(selected);
}

/// Nobody hears of a choice that is refused.
void PowerupView::onButtonChanged() {
    const bool selected = clip_->use_button()->selected();
    // Also ends the round that a refusal starts: setSelected(false) changes the button again,
    // which then agrees with selected_, and nothing is told.
    if (selected == selected_) return;
    // Only selecting can be refused. Deselecting must work on a closed bar too, since the bar
    // stops taking touches first and resets its index after that.
    if (selected && (powerup_->locked() || !parent() || !parent()->touchable())) {
        return setSelected(false);
    }
    selected_ = selected;
    notify("selected", selected);
}

// While the tutorial locks the tab, it reports no hit for itself or its children, so touches miss
// it altogether.
DisplayObject* PowerupView::hitTest(const Point& point) {
    return isLockedByTutorial()->triggerValue() ? nullptr : LayoutGroup::hitTest(point);
}

const PropertyTable* PowerupView::properties() const {
    static const PropertyTable table =
        PropertyTable(LayoutGroup::properties())
            .add<&PowerupView::selected, &PowerupView::setSelected>("selected");
    return &table;
}

// ---- Its mediator.

PowerupMediator::PowerupMediator(Inject in) : injector_(in.injector()), view_(in), factory_(in) {}

void PowerupMediator::init() {
    ui::game_powerup_item& clip = view_->clip();
    const PowerupViewType& type = view_->viewType();
    icon_ = factory_->resourceManager().getImage(type.powerupIconKey, false);
    clip.powerup_icon_container()->addChild(icon_);
    // A type without a manager, such as the tornado, leaves booster_ null and has no film in its
    // tab.
    if (type.powerupAnimationManagerClass) {
        booster_ = type.powerupAnimationManagerClass(*view_, *factory_);
    }

    IBoosterItem* item = &view_->powerup();
    // showLock() uses icon_, so the icon has to be made before this handle.
    hold(make<ValueHandle>(item, "locked", [this](bool locked) { showLock(locked); }));
    hold(make<ValueHandle>(item, "amount", [this](int) { showAmount(); }));
    view_->propertyChangedSignal().add(this, [this] {
        showAmount();
        if (!view_->selected()) return;
        factory_->signals().get<NtfPowerupSelected>().call(view_->viewType().type);
    });

    clip.use_button()->clicked.add(this, [this, item] {
        if (!item->locked()) return;
        injector_.get<model::tutorialTip::IAdvice>()->advise(data::Dialogs::ItemLevelLockedFault);
    });
    // After a purchase the tab is selected through the button, so the booster is armed at once
    // unless onButtonChanged() refuses it.
    clip.button_add()->clicked.add(
        this, [this] { view_->powerup().offer(this, [this] { view_->setSelected(true); }); });
}

void PowerupMediator::onDestroy() {
    if (booster_) booster_->destroy();
    if (icon_) icon_->release();
}

void PowerupMediator::showLock(bool locked) {
    const ui::game_powerup_item& clip = view_->clip();
    clip.lockIcon()->setVisible(locked);
    clip.movie_clip_container()->setVisible(!locked);
    // Hides the icon, not its container: the booster's animation hides and shows that.
    icon_->setVisible(!locked);
    showAmount();
}

// A locked booster shows neither count nor plus. An open one with 0 left shows the plus, and one
// with 3 left shows the count until it is selected, when the using icon takes its place.
void PowerupMediator::showAmount() {
    const ui::game_powerup_item& clip = view_->clip();
    const int amount = view_->powerup().amount();
    const bool open = !view_->powerup().locked();
    clip.amount()->setText(std::to_string(amount));
    clip.button_add()->setVisible(open && amount == 0);
    clip.amount_group()->setVisible(open && amount > 0 && !view_->selected());
    clip.using_icon()->setVisible(view_->selected());
}

}  // namespace view::games
