#include "platform/system/application.h"

#include <algorithm>
#include <utility>

#include "platform/core/time.h"
#include "platform/system/http.h"
#include "platform/system/jobs.h"
#include "platform/system/quit_question.h"
#include "platform/system/settings.h"
#include "platform/system/window.h"

int Application::run(Window& window) {
    TickClock clock(TimeSource::current().uptimeMs());
    while (!ended_) {
        const double now = TimeSource::current().uptimeMs();
        if (!active_) clock.skip(now);
        runTurns(clock.ticksDue(now));
        double waitMs = 0;
        if (!draw(window)) {
            // Replies and finished jobs are looked after at least that often.
            constexpr double inactiveMs = 50;
            waitMs = std::min(active_ ? clock.msToNextTick() : inactiveMs,
                              Timers::nextDueMs() - TimeSource::current().uptimeMs());
        }
        window.handleEvents(*this, waitMs);
    }
    end();
    return exitCode_;
}

bool Application::draw(Window& window) {
    if (!active_ || !std::exchange(drawRequested_, false)) return false;
    drawing.dispatch();
    window.show();
    return true;
}

void Application::advance(double ms) {
    auto* time = dynamic_cast<VirtualTime*>(&TimeSource::current());
    if (!time) throw Error("Only virtual time can be advanced");
    if (over_) return;
    constexpr double sameMoment = 0.001;
    const double endMs = time->uptimeMs() + ms;
    do {
        const double now = time->uptimeMs();
        // Calls without delay may start each other for ever, so time passes between them.
        const double next = std::min({endMs, nextTickMs_, std::max(now + 1, Timers::nextDueMs())});
        time->advance(std::max(next - now, 0.0));
        Jobs::finish();
        Http::wait(next - now);
        const bool tickIsDue = next >= nextTickMs_ - sameMoment;
        if (tickIsDue) nextTickMs_ += TickClock::tickMs;
        runTurns(tickIsDue && active_ ? 1 : 0);
    } while (!ended_ && time->uptimeMs() < endMs - sameMoment);
    if (ended_) end();
}

void Application::runTurns(int ticks) {
    Jobs::deliver();
    Http::run();
    Timers::run();
    for (int i = 0; i < ticks; ++i) {
        ticked.dispatch(tickSeconds);
        if (i + 1 < ticks) Timers::run();
    }
}

void Application::setActive(bool active) {
    if (active_ == active) return;
    active_ = active;
    if (active) {
        requestDraw();
        activated.dispatch();
        return;
    }
    cancelTouches();
    deactivated.dispatch();
}

void Application::fail(int errorId) {
    // The system keeps the lowest byte only.
    if (exitCode_ == 0) exitCode_ = (errorId & 0xFF) != 0 ? errorId & 0xFF : 1;
    quit();
}

void Application::end() {
    if (std::exchange(over_, true)) return;
    setActive(false);
    ending.dispatch();
    try {
        Settings::saveAll();
    } catch (...) {
        fail(1);
        uncaught::report(std::current_exception());
    }
}

void Application::touch(const TouchInput& input) {
    using Phase = TouchInput::Phase;
    if (input.phase != Phase::Hover) {
        const auto found = std::ranges::find(down_, input.id, &TouchInput::id);
        const bool isDown = found != down_.end();
        // Drops what still comes from a touch that was cancelled, and a second beginning of the
        // same touch.
        if (isDown == (input.phase == Phase::Began)) return;
        if (!isDown) {
            down_.push_back(input);
        } else if (input.phase == Phase::Moved) {
            *found = input;
        } else {
            down_.erase(found);
        }
    }
    touched.dispatch(input);
}

void Application::cancelTouches() {
    for (TouchInput each : std::vector(down_)) {
        each.phase = TouchInput::Phase::Cancelled;
        touch(each);
    }
}

void Application::pressKey(KeyInput input) {
    // Holding the back key isn't pressing it twice.
    if (input.key == Key::Back && input.repeated) return;
    keyPressed.dispatch(input);
    if (input.key == Key::Back && !input.prevented) askToQuit(*this);
}
