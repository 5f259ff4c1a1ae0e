/*
 * Runs the bushes of a scene from tap to drop. BushContainerMediator wraps the scene's buttons in
 * BushViews and mediates them; BushMediator turns the bush's state into one number from 0 to 1,
 * which the view shows as berries or a rest picture. A tap on a ready bush sets shaking_ and
 * pushes the branches; the clock then moves them, and when the first is still, cameToRest leads to
 * takeDrop(). shaking_ is what lets one shake give one drop.
 */
#include "rewards/view/drop/bushDrop/bush_view.h"

#include <algorithm>
#include <cmath>

#include "platform/core/random.h"
#include "utils/errors.h"

namespace view::drop {
namespace {

constexpr double SWING_RADIANS = 0.2;
constexpr double STATUS_INTERVAL_MS = 10'000;

/// Goes towards 1 or 0, all the way in a second.
double faded(double alpha, bool shown, double seconds) {
    // The clamp makes the value land on exactly 0 or 1, so callers can compare for equality and
    // skip finished fades.
    return std::clamp(alpha + (shown ? seconds : -seconds), 0.0, 1.0);
}

}  // namespace

// ---- Branches.

void BranchView::showBerries(bool shown) {
    berriesShown_ = shown;
    fadeBerries();
}

// Starts a new swing at full range, with its own direction, speed and decay, so the branches fall
// out of step. With a decay of 0.5 the range is used up after two seconds.
void BranchView::push() {
    Random& random = Random::shared();
    direction_ = random.next() > 0.5 ? 1 : -1;
    decay_ = 0.4 + random.next() * 0.3;
    speed_ = 3 + random.next() * 2;
    phase_ = 0;
    range_ = 1;
}

void BranchView::advanceTime(double seconds) {
    const double alpha = faded(berriesAlpha_, berriesShown_, seconds);
    if (alpha != berriesAlpha_) {
        berriesAlpha_ = alpha;
        fadeBerries();
    }
    if (!swings()) return;
    range_ = std::max(0.0, range_ - seconds * decay_);
    phase_ += seconds * speed_;
    // The last step has range 0, so the branch ends upright whatever its phase.
    branch_.setRotation(std::sin(phase_ * direction_) * range_ * SWING_RADIANS);
}

void BranchView::fadeBerries() {
    for (const Ref<DisplayObject>& each : branch_.children()) {
        if (each->name() != "berry") continue;
        each->setAlpha(berriesAlpha_);
        each->setVisible(berriesAlpha_ > 0);
    }
}

// ---- The whole bush.

BushView::BushView(Ref<IBush> bush, ContainerButton* container)
    : bush_(std::move(bush)), container_(container) {
    for (const Ref<DisplayObject>& each : container->children()) {
        if (each->name() == "branch") {
            branches_.emplace_back(dynamic_cast<Container&>(*each));
            // The berries' alpha starts at 0, so those of a ready bush fade in.
            branches_.back().showBerries(true);
        } else if (each->name().find("ready_status_") != std::string::npos) {
            each->setAlpha(0);
            each->setVisible(false);
            restPictures_.push_back(each);
        }
    }
    container->setScaleWhenDown(1);
    setLock(false);
}

void BushView::setStatus(double status) {
    status_ = std::clamp(status, 0.0, 1.0);
    // Berries need exactly 1; a bush at 0.99 still shows its last rest picture.
    for (BranchView& each : branches_) each.showBerries(status_ == 1);
}

void BushView::setLock(bool locked) {
    if (DisplayObject* lock = container_->childByName("lock")) lock->setVisible(locked);
}

void BushView::pushBranches() {
    for (BranchView& each : branches_) each.push();
}

bool BushView::animated() const {
    // all_of is true for an empty list, so without the first check a bush with no branches would
    // seem to swing forever and its drop would never come.
    return !branches_.empty() && std::ranges::all_of(branches_, &BranchView::swings);
}

int BushView::pictureOf(double status) const {
    if (status == 1) return -1;
    // With three pictures the rest has four parts: 0.2 gives floor(0.8) - 1 = -1, no picture, and
    // 0.5 gives floor(2) - 1 = 1, the second one.
    return static_cast<int>(std::floor(static_cast<double>(restPictures_.size() + 1) * status)) - 1;
}

void BushView::advanceTime(double seconds) {
    // Compared with the state after the step, this makes cameToRest fire in one frame per push,
    // though slower branches swing on.
    const bool wasAnimated = animated();
    for (BranchView& each : branches_) each.advanceTime(seconds);

    const int current = pictureOf(status_);
    for (int i = 0; i < static_cast<int>(restPictures_.size()); ++i) {
        DisplayObject& picture = *restPictures_[static_cast<size_t>(i)];
        const double alpha = faded(picture.alpha(), i == current, seconds);
        if (alpha == picture.alpha()) continue;
        picture.setAlpha(alpha);
        picture.setVisible(alpha > 0);
    }
    if (wasAnimated && !animated()) cameToRest.dispatch();
}

// ---- What the player does with it.

BushMediator::BushMediator(Inject in)
    : injector_(in.injector()), view_(in), clock_(in), time_(in), working_(in), offerReady_(in) {}

void BushMediator::init() {
    clock_->add(view_);
    view_->container().clicked.add(this, [this] { tapped(); });
    view_->cameToRest.add(this, [this] { takeDrop(); });

    const Ref<IBush>& bush = view_->bush();
    const auto show = [this] {
        view_->setLock(!view_->bush()->unlocked());
        showStatus();
    };
    bush->propertyChangedSignal().add(this, show);
    // The share of the rest moves on with time alone, so it is read again at intervals as well as
    // on property changes.
    Timers::every(this, STATUS_INTERVAL_MS, [this] { showStatus(); });
    show();
}

double BushMediator::status() const {
    const IBush& bush = *view_->bush();
    // Comes before ready(), because a shaken bush stays ready until its drop is taken, and its
    // berries should already be fading.
    if (shaking_) return 0;
    if (bush.ready()) return 1;
    const Ref<model::timers::ITimerView> rest = bush.readyTimer();
    if (!rest->isRunning()) return 0;
    // With 15 of 60 minutes left this gives 0.75.
    return 1 - rest->timeLeft(time_->ms()) / bush.asset()->restInterval->ms();
}

void BushMediator::tapped() {
    const Ref<IBush>& bush = view_->bush();
    if (bush->readyTimer()->isRunning()) tellThatItRests();
    if (!bush->ready() || shaking_) return;
    // Set before showStatus(), which reads it through status(). The handle also keeps the screen
    // marked as working until takeDrop() releases it.
    shaking_ = working_->suspend(this);
    showStatus();
    view_->pushBranches();
    // Right after a push this is false only for a bush without branches; cameToRest would not fire
    // for it.
    if (!view_->animated()) takeDrop();
}

void BushMediator::tellThatItRests() {
    const Ref<IBush>& bush = view_->bush();
    if (bush->owner() == model::social::Owner::MY) return offerReady_->call(*bush);
    if (!countdown_) countdown_ = make<BushNotificationView>(injector_, bush);
    if (!countdown_->parent()) view_->container().addChild(countdown_);
}

// Reached from cameToRest, from a tap on a bush without branches and from onDestroy(); without a
// running shake it does nothing.
void BushMediator::takeDrop() {
    if (!shaking_) return;
    // The member is emptied before the release, so a call that comes back in here finds no shake
    // and can't take the drop twice.
    std::exchange(shaking_, nullptr)->release();
    // Asked again, since the bush may have changed while it swung.
    if (view_->bush()->ready()) view_->bush()->getDrop();
    showStatus();
}

void BushMediator::onDestroy() {
    // When the whole game ends, all is saved already, and the bush still has it at the next start.
    if (!injector_.get<Context>()->destroyed()) uncaught::guard([&] { takeDrop(); });
    clock_->remove(view_.get());
    if (countdown_) countdown_->removeFromParent(true);
}

void BushContainerMediator::init() {
    const bool visiting = friends_->currentFriend() != nullptr;
    for (ContainerButton* each : scene_->bushes()) {
        // Cuts off the "#": "#bush_oak" asks the injector for "bush_oak".
        const std::string name = each->name().substr(1);
        const Ref<IBush> bush = visiting ? injector_.get<model::dropBush::IFriendBush>(name)
                                         : injector_.get<IBush>(name);
        bushes_.push_back(make<BushView>(bush, each));
        mediators_.mediate(*bushes_.back());
    }
}

void BushContainerMediator::onDestroy() {
    while (!bushes_.empty()) {
        // Unmediated while bushes_ still holds its reference, and only then let go.
        mediators_.unmediate(*bushes_.back());
        bushes_.pop_back();
    }
}

}  // namespace view::drop
