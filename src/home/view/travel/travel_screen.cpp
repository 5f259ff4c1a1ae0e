/*
 * Shows the planet map and turns a tap on a place into a journey, an unlock request or a window
 * about the lock. The screen's mediator loads the planet's atlas first, and only then builds the
 * layout, puts the planet on the clock and binds its buttons. Sectors and lock buttons both act
 * through TravelGuide, which reads the state of a place anew at each tap. What build sets up is
 * taken down in onDestroy, which may also come before build has run.
 */
#include "home/view/travel/travel_screen.h"

#include <cmath>
#include <numbers>

#include "home/view/location/location_mediators.h"
#include "platform/controls/layout_builder.h"
#include "platform/core/random.h"
#include "platform/display/effects.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/view/application/leave_key.h"
#include "services/model/timers/timer_views.h"
#include "utils/binding/value_handle.h"
#include "utils/numbers.h"

namespace view {
namespace {

constexpr double PLANET_SIZE = 1428;

class ShowTravelScreen final : public controller::ShowScreenBase {
public:
    explicit ShowTravelScreen(Inject in) : ShowScreenBase(in), levels_(in) {}

protected:
    Ref<IScreenView> createScreen(ScreenResources&) override {
        return make<TravelScreenView>(ui::travel_gui::create(injector()),
                                      levels_->mainSequence()->resource());
    }

private:
    Ref<model::gameLevels::IGameLevels> levels_;
};

}  // namespace

TravelScreenView::TravelScreenView(Ref<ui::travel_gui> gui,
                                   Ref<model::gameLevels::ILevelEnterResource> lives)
    : gui_(std::move(gui)), lives_(std::move(lives)) {}

void TravelScreenView::init() {
    hold(lives_->displayToPanel(*gui_->levelResourceButton(), *gui_->levelResourceContainer(),
                                *gui_->levelResourceText()));
}

// ---- The planet.

SelectedPlanetView::SelectedPlanetView(Ref<ClipBinding> clip)
    : clip_(std::move(clip)),
      planet_(clip_->getElement<DepthContainer>("#root_container")),
      leaves_(clip_->getElement<DepthContainer>("#leafs")),
      clouds_(clip_->getElement<Container>("#clounds")),
      light_(clip_->getElement("#tree_light")),
      phase_(Random::shared().next() * 1000) {}

// Each cloud gets a random angle once; advanceTime only adds to it.
void SelectedPlanetView::init() {
    for (const Ref<DisplayObject>& cloud : clouds_->children()) {
        cloud->setRotation(Random::shared().next() * 2 * std::numbers::pi);
    }
}

// The phase grows by 0.35 a second and drives the sway, the leaves and the light, while the clouds
// turn by the elapsed time itself. The cosines of the sway run at different rates, so its parts
// don't move in step.
void SelectedPlanetView::advanceTime(double seconds) {
    phase_ += 0.35 * seconds;
    planet_->setRotation(0.05 * std::cos(1.031 * phase_));
    planet_->setTurn(0.04 * std::cos(1.27 * phase_), 0.04 * std::cos(1.051 * phase_));
    int index = 0;
    // The hash depends only on the index, so a leaf keeps its pace from frame to frame and moves
    // without jumps. The mask leaves 0 to 255, which gives paces from 0.5 to 0.5255.
    for (const Ref<DisplayObject>& leaf : leaves_->children()) {
        // Each has a pace of its own.
        const double pace = 0.5 + 0.0001 * (xorShiftHashCode(index++) & 255);
        // The depth swings between -80 and -240, so it stays negative.
        leaves_->setChildDepth(leaf.get(), -(160 + 80 * std::sin(phase_ * pace)));
    }
    index = 0;
    for (const Ref<DisplayObject>& cloud : clouds_->children()) {
        // Later clouds turn faster: the first needs 2 / 0.005 = 400 seconds for a full turn, the
        // fourth 2 / 0.0089, about 225.
        const double turn = (0.005 + 0.0013 * index++) * std::numbers::pi;
        cloud->setRotation(cloud->rotation() + turn * seconds);
    }
    // The alpha stays between 0.6 and 1, so the light never goes out.
    light_->setAlpha(0.8 + 0.2 * std::cos(4 * phase_));
}

// ---- Going somewhere.

Ref<ITrigger> TravelGuide::comesNext(const std::string& name) const {
    const int index = locations_->getAssetIndex(location(name).get());
    const auto closed = notTrue(status(name)->openedStatus());
    // The first place has none before it, so being closed is enough. Going on would look up index
    // -1.
    if (index == 0) return closed;
    const Ref<LocationAsset>& before = locations_->list()[static_cast<size_t>(index - 1)];
    // With places 0 and 1 open and the rest closed, this holds for 2 but not for 3, because 2 is
    // closed too. It's a live trigger, so the answer moves along the road as places open.
    return allTrue(closed, world_->getStatus(before)->openedStatus());
}

void TravelGuide::travelTo(const std::string& name) {
    if (!status(name)->opened()) return askFor(name);
    // The location is set before the home screen is asked for, so the request already finds the
    // new place current.
    world_->setLocation(location(name));
    home_->call();
}

void TravelGuide::askFor(const std::string& name) {
    // While the opening timeout runs, the place can be asked to unlock; otherwise the window for
    // locked places is shown.
    if (status(name)->openTimeout()->isRunning()) {
        unlock_->call(location(name));
    } else {
        locked_->display(location(name));
    }
}

SectorMediator::SectorMediator(Inject in)
    : sector_(in), shapes_(in), world_(in), guide_(in.injector().create<TravelGuide>()) {}

void SectorMediator::init() {
    const std::string& name = sector_->name();
    sector_->setScaleWhenDown(1);
    sector_->setHitTestShape(shapes_->getHitAreaStatic(name, PLANET_SIZE, PLANET_SIZE));
    // Read once: the marker doesn't follow a later change of location.
    sector_->childByName("current_marker")->setVisible(world_->location()->name() == name);
    sector_->clicked.add(this, [this] { guide_->travelTo(sector_->name()); });
    // A sector without thorns needs no binding to its status. One that has them must also have the
    // child "next", which is used below without a check.
    if (DisplayObject* thorns = sector_->childByName("thorns")) {
        hold(make<ValueHandle>(guide_->status(name), "opened",
                               [thorns](bool opened) { thorns->setVisible(!opened); }));
        // Daylight has reached the next place, and its colours can be seen through the thorns.
        DisplayObject* light = sector_->childByName("next");
        // On release the last look stays, so the thorns don't change while the screen is going
        // away.
        hold(make<TriggerHandler>(guide_->comesNext(name), [thorns, light](bool next) {
                 thorns->setAlpha(next ? 0.45 : 1);
                 light->setVisible(next);
             })->keepValueOnRelease());
    }
}

// ---- The screen.

TravelScreenMediator::TravelScreenMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      settings_(in),
      home_(in),
      locations_(in),
      news_(in),
      assets_(in),
      clock_(in),
      guide_(in.injector().create<TravelGuide>()),
      resources_(in.injector().create<model::display::ScreenResources>()) {}

void TravelScreenMediator::init() {
    view_->gui().back_home_button()->clicked.add(this, [this] { home_->call(); });
    hold(make<LeaveKey>(injector_.get<IBackButtonService>(), view_->gui().back_home_button()));
    view_->gui().settings_button()->clicked.add(this, [this] { settings_->display(); });
    // Opening the map reports each place in the list as viewed, whether or not the player taps it.
    for (const auto& each : locations_->list()) news_->locationViewed(*each);

    assets_->addGroup(resources_);
    resources_->addAtlasGroup(model::location::PlanetsAssetsList::HOME);
    // The handler is added before the start, so that a group that completes at once still leads to
    // build.
    resources_->addCompleteHandler(this, [this] { build(); });
    resources_->start();
}

void TravelScreenMediator::build() {
    resources_->check();
    const auto builder = injector_.get<LayoutBuilder>();
    const std::string planet = model::location::PlanetsAssetsList::HOME;
    const auto layout = builder->description("layout_planet/" + planet);
    planet_ = make<SelectedPlanetView>(make<ClipBinding>(builder->build(*layout, planet)));
    view_->gui().planets_container()->addChild(Ref(planet_->clip().clip()));
    clock_->add(planet_);

    const auto& locks = *planet_->clip().getElement<Container>("#lockButtonsContainer");
    const auto& timers = *planet_->clip().getElement<Container>("#timerButtonsContainer");
    // Locks and timers are paired by position: the lock at index i belongs to the timer at index
    // i, and only the timer's name says which place they stand for. There must be at least as many
    // locks as timers, and a child that isn't a Button makes the cast throw.
    for (int i = 0; i < timers.numChildren(); ++i) {
        bindButtons(dynamic_cast<Button&>(*locks.childAt(i)),
                    dynamic_cast<Button&>(*timers.childAt(i)));
    }
}

void TravelScreenMediator::bindButtons(Button& lock, Button& timer) {
    const std::string& name = timer.name();
    const auto status = guide_->status(name);
    // The lock goes as soon as the place is unlocked or open, while the timer below depends only
    // on the running timeout.
    bindings_->connect([&lock](bool unlocked) { lock.setVisible(!unlocked); })
        .toTrigger(anyTrue(status->unlockedStatus(), status->openedStatus()));
    bindings_->connect([&timer](bool running) { timer.setVisible(running); })
        .to(status->openTimeout(), "isRunning");
    dynamic_cast<::assets::LocalizableTextField&>(*timer.findByName("timerText"))
        .setLocalizableText(make<model::timers::TimerText>(injector_.get<model::time::ITime>(),
                                                           status->openTimeout(), toHHMMorMMSS));
    for (Button* each : {&lock, &timer}) {
        // The name is a reference to the button's own, but the capture copies the string, so the
        // handler has one of its own.
        each->clicked.add(this, [this, name] { guide_->askFor(name); });
    }
}

void TravelScreenMediator::onDestroy() {
    // The bindings hold plain references to the buttons, so they end before the planet is taken
    // down.
    bindings_->release();
    // There is no planet yet if the screen closes before its atlas has loaded.
    if (planet_) {
        clock_->remove(planet_.get());
        planet_->clip().clip()->removeFromParent(true);
    }
    assets_->removeGroup(resources_);
    resources_->destroy();
}

void TravelConfig::configure() {
    injector().ensure<NtfRequestTravelWindow>();
    // Calling the notice runs the command, so other code can open the map knowing only the notice.
    command<NtfRequestTravelWindow, ShowTravelScreen>();
    map<location::ILocationFeature>().toSingleton();
    mediator<TravelScreenView, TravelScreenMediator>();
    mediator<::assets::SectorView, SectorMediator>();
    mediator<location::ILocationEnergyView, location::LocationEnergyProgressMediator>();
    mediator<location::ILocationsButtonView, location::LocationsButtonMediator>();
    mediator<home::ILocationParticlesView, location::LocationParticlesMediator>();
}

}  // namespace view
