/*
 * Picks one random act for each call of act(), does it through the scenario and gives back a line
 * that says what it was. The chances come from one generator, started with the seed, so a draw
 * added or left out changes all acts after it. An act that can't be done just now hands over to a
 * simpler one, in the end to a tap at any place. The free functions below stand apart: one lets a
 * traveller act and reports his errors, the other looks for negative amounts in the storage.
 */
#include "monkey_hands.h"

#include "game.h"
#include "platform/system/application.h"
#include "services/model/dataStorage/data_storage.h"
#include "sight.h"
#include "utils/text/format.h"

namespace {

constexpr std::pair<int, int> SIZES[] = {{1280, 960}, {1280, 720}, {1680, 720}, {1024, 768}};

}  // namespace

std::string MonkeyHands::act() {
    // The limits are running sums out of 1000: a draw from 450 to 599 taps anywhere, which is 15
    // in 100.
    const int dice = random_->below(1000);
    if (dice < 450) return tapButton();
    if (dice < 600) return tapAnywhere();
    if (dice < 790) return swapPieces();
    if (dice < 890) return drag();
    if (dice < 970) return pressBack();
    if (dice < 980) return resize();
    if (dice < 990) return minimise();
    return moveClock();
}

Point MonkeyHands::anyPlace() {
    // Braces are evaluated from left to right, so x takes the first draw and y the second, and a
    // seed gives the same place again.
    return {random_->next() * stage().stageWidth(), random_->next() * stage().stageHeight()};
}

std::string MonkeyHands::tapButton() {
    const std::vector<Button*> buttons = lookFor<Button>(stage());
    if (buttons.empty()) return tapAnywhere();
    const Button& any = *buttons[size_t(random_->below(int(buttons.size())))];
    // Copied before the tap, which may remove the button.
    const std::string name = any.name();
    const auto place = reach(any);
    if (!place) return tapAnywhere();
    scenario_.tap(*place);
    return "tapped " + name;
}

std::string MonkeyHands::tapAnywhere() {
    const Point place = anyPlace();
    scenario_.tap(place);
    return utils::format("tapped %d %d", int(place.x), int(place.y));
}

std::string MonkeyHands::swapPieces() {
    // Without a game field, or while no move is possible, the turn goes to a button.
    if (!player_.injector().has<view::games::GameFieldMediator>() || !player_.free()) {
        return tapButton();
    }
    player_.playAnyMove(*random_);
    return "moved pieces";
}

std::string MonkeyHands::drag() {
    const Point from = anyPlace(), to = anyPlace();
    scenario_.drag(from, to);
    return utils::format("dragged from %d %d to %d %d", int(from.x), int(from.y), int(to.x),
                         int(to.y));
}

std::string MonkeyHands::pressBack() {
    scenario_.display().application().pressKey({Key::Back});
    return "pressed back";
}

std::string MonkeyHands::resize() {
    const auto& [width, height] = SIZES[random_->below(int(std::size(SIZES)))];
    scenario_.setSize(width, height);
    return utils::format("resized to %d %d", width, height);
}

std::string MonkeyHands::minimise() {
    scenario_.display().application().setActive(false);
    scenario_.wait(random_->next() * 100);
    scenario_.display().application().setActive(true);
    return "minimised";
}

/// Mostly on, and sometimes back.
std::string MonkeyHands::moveClock() {
    // A draw of 0 gives 0.1 hours, 0.5 about 3.2 and one near 1 almost 100, so short jumps are as
    // likely as long ones. One in ten goes back.
    const double hours = std::pow(10, 3 * random_->next()) / 10 * (random_->below(10) ? 1 : -1);
    passHours(hours);
    return utils::format("moved the clock by %d minutes", int(hours * 60));
}

void letPlay(Traveller& traveller) {
    try {
        traveller.act();
    } catch (const Error& error) {
        // Only an `Error` ends here; other exceptions go on to the caller.
        traveller.tell("failed: " + error.message());
    }
}

void expectNoDebts(Injector& game) {
    using namespace model::dataStorage;
    const auto storage = game.get<IDataStorage>();
    for (const Ref<UserCoinsRecord>& each : storage->proxy().list<UserCoinsRecord>().items()) {
        if (each->amount < 0) throw Error("less than none: " + each->toString());
    }
    for (const auto& each : storage->proxy().list<UserInventoryRecord>().items()) {
        if (each->amount < 0) throw Error("less than none: " + each->toString());
    }
}
