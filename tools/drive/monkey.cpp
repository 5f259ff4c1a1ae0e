#include "monkey.h"

#include <filesystem>
#include <iostream>
#include <set>

#include "game.h"
#include "journey.h"
#include "level_player.h"
#include "platform/core/encoding/json.h"
#include "platform/core/time.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "player/model/profile/profile.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "sight.h"

namespace {

constexpr double STUCK_AFTER_SECONDS = 60;

constexpr std::pair<int, int> SIZES[] = {{1280, 960}, {1280, 720}, {1680, 720}, {1024, 768}};

class MonkeyHands {
public:
    MonkeyHands(Scenario& scenario, LevelPlayer& player, uint64_t seed)
        : scenario_(scenario), player_(player), random_(make<Random>(seed)) {}

    /// Tells what it did.
    std::string act() {
        const int dice = random_->below(1000);
        if (dice < 450) return tapButton();
        if (dice < 600) return tapAnywhere();
        if (dice < 780) return swapPieces();
        if (dice < 880) return drag();
        if (dice < 960) return pressBack();
        if (dice < 970) return resize();
        if (dice < 980) return minimise();
        if (dice < 990) return moveClock();
        if (dice < 995) return killGame(scenario_), "killed the game";
        return restartGame(scenario_), "restarted";
    }

private:
    Stage& stage() { return scenario_.display().stage(); }
    Point anyPlace() {
        return {random_->next() * stage().stageWidth(), random_->next() * stage().stageHeight()};
    }

    std::string tapButton() {
        const std::vector<Button*> buttons = lookFor<Button>(stage());
        if (buttons.empty()) return tapAnywhere();
        const Button& any = *buttons[size_t(random_->below(int(buttons.size())))];
        const std::string name = any.name();
        const auto place = reach(any);
        if (!place) return tapAnywhere();
        scenario_.tap(*place);
        return "tapped " + name;
    }
    std::string tapAnywhere() {
        const Point place = anyPlace();
        scenario_.tap(place);
        return utils::format("tapped %d %d", int(place.x), int(place.y));
    }
    std::string swapPieces() {
        Injector& game = player_.injector();
        if (!game.has<view::games::IGameFieldView>() || !player_.free()) return tapButton();
        player_.playAnyMove(*random_);
        return "moved pieces";
    }
    std::string drag() {
        const Point from = anyPlace();
        scenario_.drag(from, anyPlace());
        return "dragged";
    }
    std::string pressBack() {
        scenario_.display().application().pressKey({Key::Back});
        return "pressed back";
    }
    std::string resize() {
        const auto& [width, height] = SIZES[random_->below(int(std::size(SIZES)))];
        scenario_.setSize(width, height);
        return utils::format("resized to %d %d", width, height);
    }
    std::string minimise() {
        scenario_.display().application().setActive(false);
        scenario_.wait(random_->next() * 100);
        scenario_.display().application().setActive(true);
        return "minimised";
    }
    /// Mostly on, and sometimes back.
    std::string moveClock() {
        const double hours = std::pow(10, 3 * random_->next()) / 10 * (random_->below(10) ? 1 : -1);
        auto& time = dynamic_cast<VirtualTime&>(TimeSource::current());
        time.setUtcMs(time.utcMs() + hours * 3'600'000);
        return utils::format("moved the clock by %d minutes", int(hours * 60));
    }

    Scenario& scenario_;
    LevelPlayer& player_;
    const Ref<Random> random_;
};

}  // namespace

bool Monkey::play() const {
    const File copy = File::makeTemporary();
    if (!files.empty()) {
        std::filesystem::copy(files, copy.path(), std::filesystem::copy_options::recursive);
    }
    Scenario scenario(playGame("normal", {}, true, {}, copy.path()));
    Random::shared().setSeed(seed);
    scenario.setSize(SIZES[0].first, SIZES[0].second);
    LevelPlayer player(scenario);
    MonkeyHands hands(scenario, player, seed);

    std::set<std::string> windows;
    int errors = 0, stuck = 0;
    double blocked = 0;
    for (int done = 1; done <= acts; ++done) {
        std::string what;
        const auto complain = [&](const std::string& problem) {
            std::cerr << done << ": " << problem << "; it " << what << "\n";
        };
        try {
            what = hands.act();
            constexpr double pause = 0.5;
            scenario.wait(pause);
            scenario.rethrowUncaught();

            // The back key ends the game, too.
            if (scenario.display().application().ended()) {
                scenario.endProgram();
                continue;
            }
            Injector& game = player.injector();
            const auto view = game.get<view::IApplicationView>();
            if (const view::IWindow* top = view->windowsQueue().topWindow()) {
                windows.insert(kindOf(*top));
            }
            const bool takes = view->takesTouches() &&
                               game.get<model::display::IClounds>()->clearStatus()->triggerValue();
            blocked = takes ? 0 : blocked + pause;
            if (blocked > STUCK_AFTER_SECONDS) {
                ++stuck;
                blocked = 0;
                complain("nothing takes touches any more");
            }
        } catch (...) {
            ++errors;
            complain(messageOf(std::current_exception()));
        }
    }
    scenario.endProgram();
    copy.remove();
    for (const std::string& each : windows) std::cerr << each << "\n";
    std::cout << toJson(Value::makeRecord({{"acts", acts},
                                           {"windows_seen", int(windows.size())},
                                           {"errors", errors},
                                           {"stuck", stuck}}))
              << std::endl;
    return errors == 0 && stuck == 0;
}
