/*
 * Adds commands for the windows that come up over a level: some wait for such a window, others
 * bring about what leads to one. They reach the game through the LevelPlayer, which must outlive
 * the scenario's play because the closures hold a reference to it.
 */
#include "level_windows.h"

#include "level/model/gameWindows/game_windows.h"
#include "level/view/gameWindows/reward_window_view.h"
#include "match3/notify/match3_signals.h"
#include "match3/steps/game_steps_counter.h"
#include "screens/view/application/application_view.h"

namespace {

// Builds a command that waits until the window on top is of the given type. With no window the
// cast gives null and the wait goes on; after it the scenario runs 0.9 seconds more before the
// next command. `what` is kept as a bare pointer, so it has to be a string literal or live as
// long.
template <class Window>
Scenario::Command waitForWindow(LevelPlayer& player, const char* what) {
    return [&player, what](Scenario& scenario, std::istream&) {
        player.waitUntil(what, [&] {
            auto& queue = player.injector().get<view::IApplicationView>()->windowsQueue();
            return dynamic_cast<Window*>(queue.topWindow()) != nullptr;
        });
        scenario.wait(0.9);
    };
}

}  // namespace

void addLevelWindowCommands(Scenario& scenario, LevelPlayer& player) {
    scenario.add("wait line", waitForWindow<view::IWindowClosedOnTouch>(player, "a line"));
    scenario.add("wait reward",
                 waitForWindow<view::gameWindows::RewardWindowView>(player, "the reward"));
    // Only sends the signal; nothing here moves the items on the field.
    scenario.add("announce shuffle", [&player](Scenario&, std::istream&) {
        player.level().signal<match3::NtfGameFieldShuffled>().call();
    });
    scenario.add("spend moves", [&player](Scenario&, std::istream&) {
        match3::GameStepsCounter& steps = player.level().stepsCounter();
        // Spends exactly what is left: with 12 steps to go, 12.
        steps.spendSteps(steps.stepsLeft());
    });
    scenario.add("open reward", [&player](Scenario&, std::istream& in) {
        int figures[3];
        // Read one by one in a loop, so the order of the words in the scenario is the order of the
        // arguments.
        for (int& each : figures) each = int(Scenario::readNumber(in));
        player.injector().get<model::gameWindows::IRewardWindow>()->display(figures[0], figures[1],
                                                                            figures[2]);
    });
}
