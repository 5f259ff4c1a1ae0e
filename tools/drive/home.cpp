#include "home.h"

#include "game.h"
#include "home/assets/ui/hidden_object.h"
#include "home/model/location/current_location.h"
#include "home/view/decor/decor_view.h"
#include "platform/controls/scroller.h"
#include "sight.h"
#include "utils/text/format.h"

namespace {

/// Opens a place, with what its price and its waiting time would have opened, and goes there.
void openPlace(Scenario& scenario, std::istream& name) {
    Injector& game = injectorOf(scenario);
    const auto world = game.get<model::location::ICurrentLocation>();
    const auto place = game.get<model::location::LocationAssetsList>()->getAsset(
        "world_1_location_" + Scenario::readWord(name));
    const auto status = world->getStatus(place);
    status->unlock();
    status->open();
    world->setLocation(place);
}

/// New decor stands anywhere; here the scenario knows where.
void putDecor(Scenario& scenario, std::istream& arguments) {
    DisplayObject* found = &scenario.find(Scenario::readWord(arguments));
    auto* view = dynamic_cast<view::decor::DecorView*>(found);
    while (!view && found->parent()) {
        found = found->parent();
        view = dynamic_cast<view::decor::DecorView*>(found);
    }
    if (!view) throw utils::NoMatchError("decor");
    view->decor().setX(Scenario::readNumber(arguments));
    view->decor().setY(Scenario::readNumber(arguments));
    view->setPosition(view->decor().x(), view->decor().y());
}

/// Something in the meadow that has so much of it.
class Power final : public model::location::ILocationPowerSource {
public:
    Power(Ref<model::location::LocationAsset> location, double power)
        : location_(std::move(location)), power_(power) {}
    const Ref<model::location::LocationAsset>& powerSourceLocation() const override {
        return location_;
    }
    double power() const override { return power_; }

private:
    const Ref<model::location::LocationAsset> location_;
    const double power_;
};

void givePower(Scenario& scenario, std::istream& amount) {
    Injector& game = injectorOf(scenario);
    const auto meadow = game.get<model::location::LocationAssetsList>()->list().front();
    game.get<model::location::ITotalLocationsPower>();  // there to count it
    game.get<model::location::NtfLocationPowerSourceAdded>()->call(
        *make<Power>(meadow, std::stod(Scenario::readWord(amount))));
}

/// Each thing that a quest may ask for must be seen and in reach somewhere on the way through the
/// scene. At other places something may cover it.
void expectFinds(Scenario& scenario, std::istream&) {
    Stage& stage = scenario.display().stage();
    const auto scene = lookFor<Scroller>(stage).front();
    constexpr int stops = 10;
    std::string lost;
    std::function<void(DisplayObject&)> look = [&](DisplayObject& in) {
        if (auto* find = dynamic_cast<assets::HiddenObject*>(&in)) {
            const bool shown = find->visible();
            find->setVisible(true);
            int pixels = 0;
            for (int i = 0; i <= stops; ++i) {
                for (const double down : {0.0, 1.0}) {
                    scene->scrollTo(scene->maxScrollX() * i / stops, scene->maxScrollY() * down);
                    if (pixels >= FEWEST_PIXELS || !reachFind(*find, *scene)) continue;
                    pixels = std::max(pixels, pixelsOf(scenario.display(), *find));
                }
            }
            find->setVisible(shown);
            if (pixels < FEWEST_PIXELS) {
                lost += utils::format(" %s (%d pixels)", find->name(), pixels);
            }
        }
        auto* container = dynamic_cast<Container*>(&in);
        if (!container) return;
        for (const auto& each : container->children()) look(*each);
    };
    look(*scene);
    if (!lost.empty()) throw Error("nobody finds" + lost);
}

}  // namespace

void addHomeCommands(Scenario& scenario) {
    scenario.add("open place", openPlace);
    scenario.add("give power", givePower);
    scenario.add("put decor", putDecor);
    scenario.add("expect finds", expectFinds);
}
