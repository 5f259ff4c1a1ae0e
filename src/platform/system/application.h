#pragma once

#include <vector>

#include "platform/core/time.h"
#include "platform/system/input.h"
#include "platform/system/loop_signal.h"
#include "platform/system/tick_clock.h"

class Window;

/// The running program: its steady ticks, its drawing, whether anybody can see it, what the player
/// does, and its end.
///
/// Everything happens on one thread. Events, timers, replies, finished jobs and ticks take turns;
/// what one of them throws is reported, and the program goes on.
class Application final : public virtual Object {
public:
    static constexpr double tickSeconds = TickClock::tickMs / 1000;

    /// Runs until the program ends and returns its exit code.
    int run(Window& window);

    /// The same loop without a clock of its own: `VirtualTime` passes as fast as the work allows.
    /// Jobs end in the moment in which they were started, so every run is the same.
    void advance(double ms);

    /// Comes 60 times a second, whatever the screen's rate, with the seconds that passed: always
    /// `tickSeconds`. It rests while the program is inactive.
    LoopSignal<double> ticked;

    /// Asks for one drawing with the next picture of the screen.
    void requestDraw() { drawRequested_ = true; }
    LoopSignal<> drawing;
    /// Draws now if anything asked for it, for whoever doesn't `run`.
    bool draw(Window& window);

    /// A minimised program is inactive; one that merely lost the keyboard isn't.
    bool active() const { return active_; }
    void setActive(bool active);
    LoopSignal<> activated;
    LoopSignal<> deactivated;

    /// Ends the program after this turn: it becomes inactive, then `ending` is the last chance to
    /// save.
    void quit() { ended_ = true; }
    /// Ends the program because of an error. The exit code tells it, and is never 0.
    void fail(int errorId);
    bool ended() const { return ended_; }
    int exitCode() const { return exitCode_; }
    LoopSignal<> ending;

    /// What the player does. Whoever plays a scenario calls these just as the window does.
    void touch(const TouchInput& input);
    /// Ends all touches, for nobody will tell when the player lets go.
    void cancelTouches();
    void turnWheel(const WheelInput& input) { wheelTurned.dispatch(input); }
    void pressKey(KeyInput input);
    void enterText(const TextInput& input) { textEntered.dispatch(input); }
    LoopSignal<const TouchInput&> touched;
    LoopSignal<const WheelInput&> wheelTurned;
    LoopSignal<KeyInput&> keyPressed;
    LoopSignal<const TextInput&> textEntered;

private:
    void runTurns(int ticks);
    void end();

    bool active_ = true;
    bool drawRequested_ = true;
    bool ended_ = false;
    bool over_ = false;
    int exitCode_ = 0;
    double nextTickMs_ = TimeSource::current().uptimeMs() + TickClock::tickMs;
    /// The touches that are down, each at its last place.
    std::vector<TouchInput> down_;
};
