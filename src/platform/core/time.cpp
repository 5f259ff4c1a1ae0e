#include "platform/core/time.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <limits>
#include <map>
#include <vector>

#include "platform/core/error.h"

namespace {

class SystemTime final : public TimeSource {
public:
    double utcMs() const override {
        using namespace std::chrono;
        return static_cast<double>(
            duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count());
    }
    int zoneOffsetMinutes(double utcMs) const override {
        const auto seconds = static_cast<time_t>(utcMs / 1000);
        tm local{};
        if (!localtime_r(&seconds, &local)) return 0;
        return static_cast<int>(local.tm_gmtoff / 60);
    }
    double uptimeMs() const override { return runningMs() - startMs_; }

private:
    /// Goes on while a laptop sleeps, as the steady clock of the standard library doesn't.
    static double runningMs() {
        timespec now{};
        clock_gettime(CLOCK_BOOTTIME, &now);
        return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
    }

    const double startMs_ = runningMs();
};

Ref<TimeSource>& replacement() {
    static auto* source = new Ref<TimeSource>;
    return *source;
}

// In the order in which they are due.
std::map<std::pair<double, uint64_t>, Ref<Timer>>& waiting() {
    static auto* timers = new std::map<std::pair<double, uint64_t>, Ref<Timer>>;
    return *timers;
}

}  // namespace

TimeSource& TimeSource::current() {
    static const Ref<SystemTime>* system = new Ref<SystemTime>(make<SystemTime>());
    return replacement() ? *replacement() : **system;
}

void TimeSource::setCurrent(Ref<TimeSource> source) {
    replacement() = std::move(source);
}

void Timer::release() {
    if (!running_) return;
    running_ = false;
    untie();
    const Ref<Timer> self(this);
    waiting().erase(due_);
    call_ = nullptr;
}

Ref<Timer> Timers::once(Object* owner, double delayMs, std::function<void()> call) {
    return start(owner, delayMs, false, std::move(call));
}

Ref<Timer> Timers::every(Object* owner, double periodMs, std::function<void()> call) {
    return start(owner, periodMs, true, std::move(call));
}

Ref<Timer> Timers::start(Object* owner, double delayMs, bool repeats, std::function<void()> call) {
    auto timer = make<Timer>();
    timer->call_ = std::move(call);
    timer->repeats_ = repeats;
    timer->periodMs_ = delayMs;
    wait(timer, TimeSource::current().uptimeMs() + std::max(delayMs, 0.0));
    timer->tieTo(owner);
    return timer;
}

void Timers::wait(const Ref<Timer>& timer, double dueMs) {
    static uint64_t started = 0;
    timer->due_ = {dueMs, ++started};
    waiting().emplace(timer->due_, timer);
}

void Timers::run() {
    const double now = TimeSource::current().uptimeMs();
    // Only what waits already: a call that starts another one with no delay must not hold the loop.
    std::vector<Ref<Timer>> due;
    for (const auto& [key, timer] : waiting()) {
        if (key.first > now) break;
        due.push_back(timer);
    }
    for (const Ref<Timer>& timer : due) {
        if (!timer->running_) continue;
        const Turn turn;
        waiting().erase(timer->due_);
        // The call may release its own timer, so it is kept here while it runs.
        std::function<void()> call = std::move(timer->call_);
        if (timer->repeats_) {
            // A loop that fell behind catches up with one call, not with all that it missed.
            wait(timer, std::max(timer->due_.first + timer->periodMs_, now));
        } else {
            timer->running_ = false;
            timer->untie();
        }
        uncaught::guard(call);
        if (timer->running_) timer->call_ = std::move(call);
    }
}

double Timers::nextDueMs() {
    return waiting().empty() ? std::numeric_limits<double>::infinity()
                             : waiting().begin()->first.first;
}

void Timers::clear() {
    while (!waiting().empty()) Ref<Timer>(waiting().begin()->second)->release();
}
