/*
 * Commands that handle the pet in two ways. Some act as a player's finger: they look for a part of
 * the figure in the animation that plays now, and tap, drag or stroke at that place on the stage.
 * The others go past the screen and set or check needs, skins and furniture in the model, which
 * they get from the injector. What isn't found or isn't as expected is mostly thrown as an
 * `Error`, which carries what was there instead.
 */
#include "pet.h"

#include "game.h"
#include "home/model/interior/interior.h"
#include "home/view/home/food_board_item_view.h"
#include "pet/model/character/character_info.h"
#include "pet/model/character/character_present.h"
#include "pet/view/pomki/pomki_view.h"
#include "player/model/profile/property_scale.h"

namespace {

using view::pomki::PomkiView;

PomkiView& petOf(Scenario& scenario) {
    auto* pet = injectorOf(scenario).get<model::character::ICharacterPresent>()->view();
    if (!pet) throw Error("the pet isn't there");
    // A cast to a reference throws std::bad_cast when the figure is of another type, so callers
    // needn't check for null.
    return dynamic_cast<PomkiView&>(*pet->pomkiDisplayObject());
}

/// Where a part of its figure is now: the name of a slot.
Point placeOfPart(Scenario& scenario, const std::string& part) {
    const Skeleton& figure = *petOf(scenario).currentAnimation();
    const int slot = figure.data().slotNamed(part);
    if (slot < 0) throw Error("the pet has no " + part);
    const Rectangle whole = figure.ownBounds();
    Point sum;
    int hits = 0;
    // Tries points 8 units apart, in the figure's own coordinates, and takes the mean of those
    // that the slot covers. Hits at {0, 0}, {8, 0} and {16, 0} give {8, 0}, which is turned into a
    // place on the stage at the end.
    for (double x = whole.x; x < whole.right(); x += 8) {
        for (double y = whole.y; y < whole.bottom(); y += 8) {
            if (!figure.slotCovers(slot, {x, y})) continue;
            sum = sum + Point{x, y};
            ++hits;
        }
    }
    // A slot may exist and yet cover none of the points; the mean would then divide by zero.
    if (hits == 0) throw Error("the pet doesn't show its " + part);
    return figure.localToGlobal(sum * (1.0 / hits));
}

void tapPet(Scenario& scenario, std::istream& arguments) {
    scenario.tap(placeOfPart(scenario, Scenario::readWord(arguments)));
}

/// Drags the first food on the table into its mouth.
void feedPet(Scenario& scenario, std::istream&) {
    // It calls itself, which a lambda held by `auto` couldn't do by its name, hence the
    // std::function. It goes depth first, in the order of the children.
    std::function<DisplayObject*(DisplayObject&)> firstFood = [&](DisplayObject& in) {
        auto* food = dynamic_cast<view::FoodBoardItemView*>(&in);
        if (food && food->slot() && !food->slot()->isEmpty()) return &in;
        if (auto* container = dynamic_cast<Container*>(&in)) {
            for (const auto& each : container->children()) {
                if (DisplayObject* found = firstFood(*each)) return found;
            }
        }
        // The returns of a lambda must agree in type, and a bare nullptr has one of its own.
        return static_cast<DisplayObject*>(nullptr);
    };
    DisplayObject* food = firstFood(scenario.display().stage());
    if (!food) throw Error("there is no food on the table");
    scenario.drag(food->bounds(nullptr).centre(), placeOfPart(scenario, "Head_white"));
}

void setNeed(Scenario& scenario, std::istream& arguments) {
    // Read in a statement of its own, because the number comes after it in the line and arguments
    // of a call have no fixed order.
    const std::string need = Scenario::readWord(arguments);
    injectorOf(scenario).get<model::profile::IProfilePropertyScale>(need)->setValue(
        Scenario::readNumber(arguments));
}

void expectNeed(Scenario& scenario, std::istream& arguments) {
    const auto scale = injectorOf(scenario).get<model::profile::IProfilePropertyScale>(
        Scenario::readWord(arguments));
    // Compared exactly, without any tolerance.
    if (scale->value() != Scenario::readNumber(arguments)) {
        throw Error(scale->name() + " is " + std::to_string(scale->value()));
    }
}

/// Waits half a minute at most until it does one of these.
void waitForPet(Scenario& scenario, std::istream& arguments) {
    // Spaces on both sides make whole names match: "sit" is not found in " sitting ".
    const std::string wanted = ' ' + Scenario::readRest(arguments) + ' ';
    std::string seen;
    for (int i = 0; i < 300; ++i) {
        // Asked for on each turn, as another animation may have taken over during the wait.
        const Skeleton* figure = petOf(scenario).currentAnimation();
        if (wanted.find(' ' + figure->animation() + ' ') != std::string::npos) return;
        // An animation that goes on over many turns is listed once, so the error shows the order
        // in which they came.
        if (!seen.ends_with(figure->animation())) seen += ' ' + figure->animation();
        scenario.wait(0.1);
    }
    throw Error("the pet did" + seen);
}

void giveColour(Scenario& scenario, std::istream& arguments) {
    const std::string colour = Scenario::readWord(arguments);
    // A name that no skin bears unlocks nothing and raises no error.
    for (const auto& each : injectorOf(scenario).get<model::character::ICharacterSkins>()->list()) {
        if (each->name() == colour) each->unlock();
    }
}

void expectColour(Scenario& scenario, std::istream& arguments) {
    const auto skin = injectorOf(scenario).get<model::character::ICharacterInfo>()->skin();
    if (skin->name() != Scenario::readWord(arguments)) throw Error("it is " + skin->name());
}

/// Puts something up in its place, as if the player had chosen it.
void furnish(Scenario& scenario, std::istream& arguments) {
    using namespace model::interior;
    const std::string wanted = Scenario::readWord(arguments);
    const auto asset = injectorOf(scenario).get<InteriorAssetsList>()->getAsset(wanted);
    const auto place =
        injectorOf(scenario).get<ILocationInterior>()->interiorList(asset->location, asset->place);
    for (const auto& each : place->interiorList()) {
        // Finding the name isn't enough: when the place refuses the choice, the search goes on and
        // ends in the error below.
        if (each->name() == wanted && place->selectInterior(each)) return;
    }
    throw Error("the player can't have " + wanted);
}

}  // namespace

void addPetCommands(Scenario& scenario) {
    scenario.add("tap pet", tapPet);
    scenario.add("stroke pet", [](Scenario& played, std::istream& arguments) {
        strokePet(played, Scenario::readNumber(arguments));
    });
    scenario.add("feed pet", feedPet);
    scenario.add("wait pet", waitForPet);
    scenario.add("need", setNeed);
    scenario.add("expect need", expectNeed);
    scenario.add("give colour", giveColour);
    scenario.add("expect colour", expectColour);
    scenario.add("furnish", furnish);
}

void strokePet(Scenario& scenario, double seconds) {
    const Point head = placeOfPart(scenario, "Head_white");
    // A round is eight steps of 0.025 seconds, so 0.2 in all. The rest is cut off: 0.5 seconds
    // make 2 rounds, and less than 0.2 only touches and lets go.
    const int times = int(seconds / 0.2);
    scenario.touch(TouchInput::Phase::Began, head);
    for (int i = 0; i < times; ++i) {
        // Goes 45 and 90 units to one side, back, and the same to the other. Each round ends at
        // the middle, so the next one joins without a jump.
        for (const double way : {-0.5, -1.0, -0.5, 0.0, 0.5, 1.0, 0.5, 0.0}) {
            scenario.touch(TouchInput::Phase::Moved, head + Point{way * 90, 0});
            scenario.wait(0.025);
        }
    }
    scenario.touch(TouchInput::Phase::Ended, head);
}
