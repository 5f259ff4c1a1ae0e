/*
 * Binds the coin counters at the top of a screen to the profile and decides when their panels are
 * visible. Each counter is stored under its currency's fly-away group, and that key later finds
 * the icon to fly to and the bounce to play. Windows, the working status and tutorial flags all
 * lead to update(), which works out visibility afresh and keeps no state of its own.
 */
#include "player/view/profile/profile_progress_mediator.h"

#include "player/model/profile/coins_are_short.h"
#include "screens/assets/ui/binding_buttons.h"
#include "screens/assets/ui/groups.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/utils/tween/act.h"
#include "screens/view/application/application_view.h"
#include "screens/view/screen/screen_working_status.h"
#include "screens/view/windows/window_roles.h"
#include "utils/errors.h"
#include "utils/trigger/trigger_handler.h"

namespace view {

using model::profile::Currency;
using module::display::flyaway::IFlyAwayTargetRequest;
using module::display::flyaway::NtfRequestFlyAwayTarget;

ProfileProgressMediator::ProfileProgressMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      application_(in),
      profile_(in),
      foodBoardActive_(in.named("food_board_active")),
      working_(in),
      tutorial_(in),
      clock_(in) {}

void ProfileProgressMediator::init() {
    const TopPanels panels = view_->topPanels();
    showCoins(Currency::COMMON, *panels.commonCoins, *panels.commonCoinsButton);
    showCoins(Currency::SPECIAL, *panels.specialCoins, *panels.appendSpecialButton);
    // The request goes out to whoever listens, so groups without a counter here are left for
    // others to answer.
    injector_.get<NtfRequestFlyAwayTarget>()->add(this, [this](IFlyAwayTargetRequest& request) {
        if (counters_.contains(request.flyAwayDropTargetGroup())) request.register_(this);
    });
    panels.commonCoinsButton->clicked.add(
        this, [this] { injector_.get<model::inventoryExchange::NtfRequestNutsWindow>()->call(); });
    panels.appendSpecialButton->clicked.add(
        this, [this] { injector_.get<model::bank::NtfRequestBankWindow>()->call(); });

    present(*panels.topLeftPanelPresentation, {-1, -1}, {0, 0});
    present(*panels.topRightPanelPresentation, {0, -1}, {-1, 0});
    application_->windowsQueue().propertyChangedSignal().add(this, [this] { update(); });
    working_->status()->triggerSignal().add(this, [this] { update(); });
    const Ref<ISet> flags = tutorial_->tutorialFlags();
    flags->onFlagAdded().add(this, [this] { update(); });
    flags->onFlagRemoved().add(this, [this] { update(); });
    // The signals above tell only of changes, so the state at the start has to be applied once by
    // hand.
    update();

    // The panels stay visible while the food board is active, but don't take touches.
    hold(make<TriggerHandler>(foodBoardActive_, [panels](bool active) {
             panels.topLeftPanel->setTouchable(!active);
             panels.topRightPanel->setTouchable(!active);
         })->keepValueOnRelease());
}

void ProfileProgressMediator::showCoins(Currency* currency, assets::ITextField& text,
                                        Button& icon) {
    text.setTextEnv(profile_->coins(currency));
    const auto bounce = make<FlyAwayTargetDropAnimation>(&icon);
    hold(make<SuspendedAnimatable>(clock_, bounce));
    // The group is the key, so a second currency with the same group would replace the first.
    counters_[currency->flyAwayTarget()] = {&icon, bounce};
}

void ProfileProgressMediator::present(assets::PresentationGroup& panel, const Point& hidden,
                                      const Point& shown) {
    constexpr double seconds = 0.35;
    // The presentation is kept in the list because update() shows and hides all of them together.
    presentations_.push_back(hold(panel.initPresentation(
        clock_, make<PointInRectByRatioXY>(hidden, shown, easing::easeOutBack), seconds)));
}

// The first rule that applies decides. A working screen hides the panels even when a lesson asks
// for them, and a lesson outranks the top window.
bool ProfileProgressMediator::wanted() const {
    if (working_->status()->triggerValue()) return false;
    if (tutorial_->tutorialFlags()->has(classOf<IProfileProgressView>())) return true;
    IWindow* top = application_->windowsQueue().topWindow();
    // With no window open, the screen's own default counts.
    if (!top) return view_->defaultProfileProgressVisible();
    // A window that carries no flags, or returns null for them, hides the panels.
    auto* flagged = dynamic_cast<IWindowWithFlags*>(top);
    const Ref<ISet> flags = flagged ? flagged->windowFlags() : nullptr;
    return flags && flags->has(classOf<IProfileProgressView>());
}

void ProfileProgressMediator::update() {
    for (const Ref<IPresentation>& each : presentations_) each->setVisible(wanted());
}

const ProfileProgressMediator::Counter& ProfileProgressMediator::counterOf(
    const std::string& group) const {
    // An unknown group is an error of the caller: only groups that passed the check in init() are
    // registered.
    if (!counters_.contains(group)) NoMatchError::throwError();
    return counters_.at(group);
}

DisplayObject* ProfileProgressMediator::getFlyAwayDisplayObjectTarget(const std::string& group) {
    return counterOf(group).icon.get();
}

void ProfileProgressMediator::flyAwayItemReceived(const std::string& group) {
    // One bounce for each item that arrives, on the same icon it flew to.
    counterOf(group).bounce->enableOnce();
}

}  // namespace view
