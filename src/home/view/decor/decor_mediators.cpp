#include "home/view/decor/decor_mediators.h"

#include "home/model/decor/decor_places.h"
#include "rewards/view/drop/simple_fly_away_item.h"
#include "screens/module/display/flyaway/fly_away_path.h"
#include "story/model/questsDecor/quests_decor.h"
#include "utils/async/async_results.h"

namespace view::decor {

using module::display::flyaway::FlyAwayPathProc;
using module::display::movable::IMovableHandle;

// ---- The scene.

UserDecorMediator::UserDecorMediator(Inject in)
    : scene_(in),
      decor_(in),
      added_(in),
      tasks_(in),
      placing_(in.injector().create<PlaceDecorImmediately>()) {}

void UserDecorMediator::init() {
    added_->add(this, [this](IDecor& decor) { add(decor); });
    for (const Ref<IDecor>& each : decor_->decorList()) {
        // One that can't be shown doesn't hide the others.
        uncaught::guard([&] { placing_->place(*scene_, make<DecorView>(each, false)); });
    }
}

void UserDecorMediator::add(IDecor& decor) {
    choosePlace(decor);
    const auto view = make<DecorView>(Ref(&decor), true);
    if (dynamic_cast<model::questsDecor::QuestsDecor*>(&decor)) {
        tasks_->register_(
            make<PlaceDecor>(placing_, Ref<home::ILocationView>(scene_), decor_, view));
    } else {
        placing_->place(*scene_, view);
    }
}

void UserDecorMediator::choosePlace(IDecor& decor) const {
    using namespace model::decor;
    const Point place{decor.x(), decor.y()};
    const bool chosen = place.x != 0 && place.y != 0;
    if (chosen || !decor.movable() || isGoodFirstPlace(place)) return;
    std::vector<Point> taken;
    for (const Ref<IDecor>& each : decor_->decorList()) taken.push_back({each->x(), each->y()});
    const Point found = findFirstPlace(taken, Random::shared());
    decor.setX(found.x);
    decor.setY(found.y);
}

// ---- Touches and moves.

void DecorMediator::init() {
    IDecor& decor = view_->decor();
    tap_ = hold(make<TouchHandle>(view_.get(), [&decor] { decor.execute(); }));
    moved_->add(this, [this](IMovableHandle& move) { follow(move); });

    if (decor.movable() && !model::decor::isWithinBorder({view_->x(), view_->y()})) {
        view_->setPosition(
            model::decor::placeWithin(model::decor::movableBorder(), Random::shared()));
    }
    if (view_->isNew()) {
        onTriggered(this, view_->loaded(), [this] { sounds_->play("decor_placed"); });
    }
}

void DecorMediator::follow(IMovableHandle& move) {
    if (&move.movableView() == view_.get()) {
        onTriggered(this, move.active(), [this] { tap_->cancelClick(); });
    }
    suspendWhileTriggered(move.avaliable(), view_->movedSuspender().suspend(this));
}

// ---- Power.

void NewDecorEffectMediator::init() {
    if (!view_->isNew() || view_->decor().power() == 0) return;
    heldPower_ = hold(power_->suspendValue(view_->decor().power()));
    onTriggered(this, view_->viewPlaced(), [this] { fly(); });
}

void NewDecorEffectMediator::fly() {
    const auto drop = make<Image>(textures_->getTexture("ui_energy_fly"));
    drop->alignPivot();
    drop->setY(-view_->rise() / 2);
    drop->setVisible(false);
    view_->addChild(drop);
    const auto item = make<drop::SimpleFlyAwayItem>("location_power", drop.get(), nullptr,
                                                    FlyAwayPathProc::COMMON_FROM_TRASH);
    flyAway_->register_(item.get());
    flyAway_->apply()->addCompleteHandler(this, [this, drop, item] {
        heldPower_->release();
        drop->removeFromParent(true);
    });
}

// ---- The figure.

namespace {

/// A spot of a figure on which a butterfly may sit.
class BonePoint final : public IGliderTarget {
public:
    BonePoint(DecorView& view, Ref<DisplayPoint> point) : view_(&view), point_(std::move(point)) {}

    double gliderTargetX() const override { return view_ ? view_->x() + point_->x() : 0; }
    double gliderTargetY() const override { return view_ ? view_->y() : 0; }
    double gliderTargetH() const override { return -point_->y(); }
    bool isGliderTargetPlaceble() const override { return true; }
    bool isGliderTargetAvaliable() const override {
        return view_ && view_->isAvaliableToInteract();
    }

private:
    const Weak<DecorView> view_;
    const Ref<DisplayPoint> point_;
};

}  // namespace

AnimatableDecorMediator::AnimatableDecorMediator(Inject in)
    : view_(in),
      scene_(in),
      clouds_(in),
      tasks_(in),
      working_(in),
      removed_(in),
      sounds_(in),
      clock_(in),
      lastingClock_(in.named(APPLICATION_CLOCK)),
      removal_(in.injector().create<RemoveDecor>()) {}

void AnimatableDecorMediator::init() {
    view_->setScale(0);
    const Ref<ISuspended> covered = view_->isNew() ? NoSuspended::INSTANCE : clouds_->request(this);
    hold(covered);
    figure_ = hold(view_->decor().produceAnimation(clock_));
    hold(make<TouchHandle>(view_.get(), [this] {
        if (playing_) playing_->touch();
    }));
    onTriggered(this, figure_->ready(), [this, covered] {
        covered->release();
        show();
    });
    removed_->add(this, [this](IDecor& decor) {
        if (&decor == &view_->decor()) removal_->remove(view_, *this);
    });
}

void AnimatableDecorMediator::show() {
    for (const std::string& each : figure_->animationsList()) states_.insert(each);
    view_->addChild(figure_->displayObject());
    playing_ = hold(view_->decor().displayState(
        *this, {tasks_, lastingClock_, scene_->worldScroll(), working_}));
    view_->loaded()->setTriggerValue(true);
    for (const std::string& each : figure_->getAnimationPoints()) {
        if (!each.starts_with("gliderPlace_")) continue;
        view_->registerGliderPoint(make<BonePoint>(*view_, figure_->getAnimationPoint(each)));
    }
}

void AnimatableDecorMediator::playState(const std::string& name) {
    if (states_.contains(name)) figure_->playAnimation(name, true);
}

Ref<IAsyncResult> AnimatableDecorMediator::playStateOnce(const std::string& name) {
    if (!states_.contains(name)) return make<FaultedAsyncResult>("state not found");
    sounds_->play("decor_animation", view_->decor().name() + "/" + name);
    const auto result = make<PromiseResult>();
    figure_->playAnimation(name, false)->onComplete(nullptr, [result] { result->complete(true); });
    return result;
}

// ---- What belongs together.

void DecorViewConfig::configure() {
    mediator<home::UserLocationView, UserDecorMediator>();
    mediator<DecorView, DecorMediator>();
    mediator<DecorView, NewDecorEffectMediator>();
    mediator<DecorView, AnimatableDecorMediator>();
}

}  // namespace view::decor
