/*
 * Wires up the home screen's own buttons and slides the four panels at its edges in and out.
 * Whatever may change the answer of wantsPanels() calls updatePanels(), which applies that one
 * answer to all panels. It also offers the play button as a target for flying items, and keeps a
 * gloss running over it.
 */
#include "home/view/home/home_base_mediator.h"

#include "platform/display/frame_clip.h"
#include "platform/display/texture.h"
#include "screens/assets/ui/groups.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/utils/tween/act.h"
#include "screens/view/application/application_view.h"
#include "screens/view/screen/screen_working_status.h"
#include "screens/view/windows/window_roles.h"
#include "social/model/gifts/gifts.h"
#include "utils/binding/value_handle.h"
#include "utils/errors.h"

namespace view {
namespace {

/// The name under which the layer above the scene can be injected.
const std::string HOME_EFFECTS = "homeEffects";

}  // namespace

HomeBaseMediator::HomeBaseMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      application_(in),
      working_(in),
      foodBoardActive_(in.named("food_board_active")),
      friends_(in),
      tutorial_(in),
      clock_(in),
      play_(in),
      settings_(in),
      targets_(in) {}

void HomeBaseMediator::init() {
    const ui::home_gui& gui = view_->gui();
    // Whoever asks for the layer by this name needs the mapping first; it lasts until onDestroy()
    // removes it.
    injector_.map<LayoutGroup>(HOME_EFFECTS).toValue(Ref(gui.overWorldEffectsContainer()));

    // The points are ratios and not pixels: the left panel goes from -1 to 0 across, the right one
    // from 0 to -1, and the bottom ones move along both axes.
    present(*gui.leftPanelPresentation(), {-1, 0}, {0, 0});
    present(*gui.rightPanelPresentation(), {0, 0}, {-1, 0});
    present(*gui.bottomLeftPanelPresentation(), {-1, 0}, {0, -1});
    present(*gui.bottomRightPanelPresentation(), {0, 0}, {-1, -1});
    // wantsPanels() reads the windows, the working status, the food table and the tutorial's
    // flags, and each of them is listened to here. A new condition there needs a listener too, or
    // the panels keep their old state until something else changes.
    application_->windowsQueue().propertyChangedSignal().add(this, [this] { updatePanels(); });
    working_->status()->triggerSignal().add(this, [this] { updatePanels(); });
    foodBoardActive_->triggerSignal().add(this, [this] { updatePanels(); });
    const Ref<ISet> wanted = tutorial_->tutorialFlags();
    wanted->onFlagAdded().add(this, [this] { updatePanels(); });
    wanted->onFlagRemoved().add(this, [this] { updatePanels(); });
    updatePanels();

    gui.game_button()->clicked.add(this, [this] { play_->call(nullptr, nullptr); });
    gui.settings_button()->clicked.add(this, [this] { settings_->display(); });
    hold(make<ValueHandle>(friends_, "currentFriend", [&gui](const Value& visited) {
        gui.game_button()->setVisible(!visited.toBool());
    }));
    targets_->add(this, [this](module::display::flyaway::IFlyAwayTargetRequest& request) {
        // Other groups are left for other listeners; the name has to match the one that
        // getFlyAwayDisplayObjectTarget() accepts.
        if (request.flyAwayDropTargetGroup() == "play") request.register_(this);
    });
    // Friends may have sent something meanwhile.
    injector_.get<model::gifts::IGifts>()->update();
    letPlayButtonShine();
}

void HomeBaseMediator::present(assets::PresentationGroup& panel, const Point& hidden,
                               const Point& shown) {
    constexpr double seconds = 0.35;
    panels_.push_back(panel.initPresentation(
        clock_, make<PointInRectByRatioXY>(hidden, shown, easing::easeOutBack), seconds));
}

// The order of the tests is the order of precedence. Laid food or a working screen hides the
// panels even when the tutorial asks for them; the tutorial in turn wins over a window without
// flags. With no window open the view's default decides, and an open window has to name the view
// in its flags.
bool HomeBaseMediator::wantsPanels() const {
    if (foodBoardActive_->triggerValue() || working_->status()->triggerValue()) return false;
    if (tutorial_->tutorialFlags()->has(classOf<HomeBaseView>())) return true;
    IWindow* top = application_->windowsQueue().topWindow();
    if (!top) return view_->defaultProfileProgressVisible();
    auto* flagged = dynamic_cast<IWindowWithFlags*>(top);
    const Ref<ISet> flags = flagged ? flagged->windowFlags() : nullptr;
    return flags && flags->has(classOf<HomeBaseView>());
}

void HomeBaseMediator::updatePanels() {
    for (const Ref<IPresentation>& each : panels_) each->setVisible(wantsPanels());
}

void HomeBaseMediator::letPlayButtonShine() {
    // The gloss has left the button by then, and comes back after a while.
    constexpr int afterwards = 8;
    constexpr double pause = 5;
    FrameClip* gloss = view_->gui().playGloss();
    // An empty picture held as a frame makes the pause part of the clip itself, so no timer is
    // needed between two runs of the gloss.
    gloss->insertFrame(afterwards, Texture::empty(1, 1), pause);
    gloss->play();
    hold(make<SuspendedAnimatable>(clock_, Ref(gloss)));
}

DisplayObject* HomeBaseMediator::getFlyAwayDisplayObjectTarget(const std::string& group) {
    if (group != "play") throw NoMatchError(group);
    return view_->gui().game_button();
}

void HomeBaseMediator::onDestroy() {
    for (auto each = panels_.rbegin(); each != panels_.rend(); ++each) {
        (*each)->hide();
        (*each)->releaseOnHide();
    }
    injector_.unmap<LayoutGroup>(HOME_EFFECTS);
}

}  // namespace view
