/*
 * Drives three parts of a location's screen: the power gauge, the button to the map and the
 * drifting particles. The gauge recomputes its goal in update() when the location or the bar's
 * progress changes, then passes the share to showBar() and swaps the goal's icon if the goal is
 * another. The map button follows a feature trigger and a notify count. The particles are built
 * only after their emitter file has been loaded, so init() starts the load and show() does the
 * rest. What is added to a clock here is removed again in onDestroy().
 */
#include "home/view/location/location_mediators.h"

#include <algorithm>
#include <utility>

#include "screens/model/text/smooth_number_text.h"
#include "story/view/questsEvents/quest_reward_effects.h"
#include "utils/binding/value_handle.h"
#include "utils/errors.h"
#include "utils/text/format.h"
#include "utils/trigger/trigger_handler.h"

namespace view::location {
namespace {

// The fly-away group this gauge answers to. It is compared both when a request comes in and when
// the target is looked up, so the two must agree.
const std::string POWER = "location_power";

}  // namespace

// ---- The gauge.

LocationEnergyProgressMediator::LocationEnergyProgressMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      panel_(view_->locationEnergy()),
      world_(in),
      locations_(in),
      power_(in),
      tutorialWindow_(in),
      clock_(in),
      bump_(make<FlyAwayTargetDropAnimation>(panel_.energyIcon)),
      share_(panel_.locationProgress->progress()) {}

// Sets up the listeners that keep the label, bar and icon in step with the model. The label has
// two sources: the smoothed power on the left of the slash and target_, which update() sets, on
// the right.
void LocationEnergyProgressMediator::init() {
    using namespace model;
    using module::display::flyaway::IFlyAwayTargetRequest;
    hold(make<tutorialArrow::TutorialArrowHandler>(this, Ref(panel_.energyContainer),
                                                   injector_.get<tutorial::ITutorial>(),
                                                   injector_.get<tutorialArrow::ITutorialArrow>()));

    const auto number = hold(make<text::SmoothNumberText>(clock_, Ref(&power_->power())));
    // The rendered text is turned back into a number and cut to a whole one, so the label shows
    // the power as it runs up and not its final value. With 120 rendered and a target of 300 it
    // reads "120/300".
    const auto write = [this, number] {
        const int shown = static_cast<int>(textToNumber(number->render()));
        panel_.energy->setText(format("%d/%d", shown, target_));
    };
    // update() must run before write(), because write() prints the target_ that update() has just
    // set for the new location.
    hold(make<ValueHandle>(world_, "location", [this, write] {
        update();
        write();
    }));
    number->propertyChangedSignal().add(this, write);
    power_->barProgress().connect(this, [this] { update(); });

    clock_->add(bump_);
    panel_.nextLocationButton->clicked.add(this, [this] { goToNextLocation(); });
    panel_.locationPowerButton->clicked.add(this, [this] { tutorialWindow_->display(); });
    // Requests for other groups are left for other targets. Once registered, this object is asked
    // for its display object and told when an item lands.
    injector_.get<module::display::flyaway::NtfRequestFlyAwayTarget>()->add(
        this, [this](IFlyAwayTargetRequest& request) {
            if (request.flyAwayDropTargetGroup() == POWER) request.register_(this);
        });
}

// The bump was added to the clock in init() and has to leave it with the mediator. The icon may be
// null, when no goal was ever found.
void LocationEnergyProgressMediator::onDestroy() {
    clock_->remove(bump_.get());
    if (icon_) icon_->release();
}

// Usually the direct neighbour, even if it is open already. Only when that one needs no power does
// the search walk on, past places that are open, to the first that is not; it gives null at the
// end of the list.
Ref<model::location::LocationAsset> LocationEnergyProgressMediator::wanted() const {
    Ref<LocationAsset> found = next();
    if (!found || found->unlockPower > 0) return found;
    // A place that needs no power is no aim.
    while (found && world_->getStatus(found)->opened()) {
        found = locations_->getNextLocation(found.get());
    }
    return found;
}

void LocationEnergyProgressMediator::update() {
    const Ref<LocationAsset> aim = wanted();
    // With no place left to aim for, the label counts towards the maximum power instead.
    target_ = aim ? aim->unlockPower : static_cast<int>(power_->powerMax().value());
    const double begun = world_->location()->unlockPower;
    const double total = power_->totalPower();
    double share = 0;
    // This case also guards the division below: past it total is less than target_, and the next
    // case needs total above begun, so the divisor is positive. With begun 100, target 300 and
    // total 150 the share is 50 / 200 = 0.25. A total at or below begun leaves 0.
    if (total >= target_) {
        share = 0.99;  // never quite full: there is always more to do
    } else if (total > begun) {
        share = (total - begun) / (target_ - begun);
    }
    showBar(share);
    // The new goal is stored and compared in one step. An unchanged goal keeps its icon, so the
    // picture isn't built anew at every change of power.
    if (std::exchange(aim_, aim) == aim) return;
    // The old icon goes before the null check, so that none is left standing when there is no
    // further goal.
    if (icon_) icon_->release();
    icon_ = nullptr;
    if (!aim) return;
    const auto icon = aim->smallIcon()->display(panel_.energyIcon);
    icon->pivot(PointByRatio::CENTER);
    icon_ = icon;
}

// Compares with the last share asked for, not with the bar's present progress, which lags behind
// while the animation runs. Otherwise repeated updates with the same share would start the
// animation again.
void LocationEnergyProgressMediator::showBar(double share) {
    // The bar may still be on its way to this share.
    if (std::exchange(share_, share) == share) return;
    ProgressView* const bar = panel_.locationProgress;
    make<questsEvents::ShowProgressChange>(clock_, Ref(bar), bar->progress(), share,
                                           injector_.get<model::sound::ISoundSystem>())
        ->start(NoSuspended::INSTANCE);
}

// Moves on only if there is a neighbour, the gauge accepts touches and the place is open. In each
// other case the click explains power instead. It uses next(), not wanted(), so the player goes
// one place at a time.
void LocationEnergyProgressMediator::goToNextLocation() {
    const Ref<LocationAsset> location = next();
    if (location && view_->energyTouchable() && world_->getStatus(location)->opened()) {
        world_->setLocation(location);
    } else {
        tutorialWindow_->display();
    }
}

// Only the group registered in init() is accepted; any other is an error of the caller.
DisplayObject* LocationEnergyProgressMediator::getFlyAwayDisplayObjectTarget(
    const std::string& group) {
    if (group != POWER) NoMatchError::throwError();
    return panel_.energyBar;
}

// ---- The way to the map.

void LocationsButtonMediator::init() {
    view_->locationsButton()->clicked.add(this, [this] { travel_->call(); });
    // The badge shows from a count of 1 and disappears at 0.
    hold(make<ValueHandle>(news_, "notifyCount", [this](int count) {
        view_->locationsNotifyIcon()->setVisible(count > 0);
    }));
    hold(make<TriggerHandler>(feature_->active(), [this](bool active) {
             view_->locationsButton()->setVisible(active);
         })->setTrueOnRelease());
}

// ---- The air.

LocationParticlesMediator::LocationParticlesMediator(Inject in)
    : view_(in),
      world_(in),
      textures_(in),
      clock_(in),
      assets_(in),
      emitter_(make<model::AssetsGroup>(in.get<model::IGameAssets>())) {}

// A location needs both an emitter and a texture to have particles. If either is unset nothing is
// loaded, and particles_ stays null.
void LocationParticlesMediator::init() {
    const auto& location = *world_->location();
    if (!location.particleEmitter || !location.particleTexture) return;
    // The file is optional and loads in the background, so show() has to check what came of it.
    // The alias is the key under which show() finds it.
    emitter_->addResource(assets_->xmlDataFile("fx/" + *location.particleEmitter)
                              .type(model::ResourceType::XML_STORAGE)
                              .withAlias("emitter")
                              .asBackground()
                              .asOptional());
    emitter_->addCompleteHandler(this, [this] { show(); });
    emitter_->start();
}

void LocationParticlesMediator::show() {
    const auto& location = *world_->location();
    const auto file = emitter_->getResource<model::IXMLStorageResource>("emitter");
    // Without a loaded emitter file or the texture the place simply has no particles.
    if (!file || !file->isLoaded() || !textures_->textureExists(*location.particleTexture)) return;
    particles_ =
        make<ParticleSystem>(ParticleSystem::Emitter::read(*file->xml(), *location.particleEmitter),
                             textures_->getTexture(*location.particleTexture));
    particles_->start();
    view_->particlesContainer()->addChild(particles_);
    clock_->add(particles_);
}

// The emitter group is released in each case, even if loading never began. The particle system
// exists only if show() got to its end, and must leave the clock as well as the display list.
void LocationParticlesMediator::onDestroy() {
    emitter_->release();
    if (!particles_) return;
    clock_->remove(particles_.get());
    particles_->removeFromParent(true);
}

}  // namespace view::location
