/*
 * Runs work on a few threads and brings the news of its end back to the loop's thread. `add()`
 * splits a job in two under one number: the work goes to the queue of `Workers`, the callback
 * stays in a `Waiter`. A thread runs the work and notes its number; `deliver()` collects the
 * numbers and calls the callbacks. A mutex guards the queue, while the map of waiters has no lock
 * and belongs to the loop's thread alone.
 */
#include "platform/system/jobs.h"

#include <algorithm>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/core/error.h"

namespace {

/// The order in which work begins: by its urgency, then first come, first served.
using Place = std::pair<Jobs::Urgency, int>;

/// The threads, and what they still have to do.
class Workers {
public:
    Workers() {
        // 8 cores give 4 threads, 2 give 1, and an unknown count, told as 0, also gives 1.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
        for (unsigned i = 0; i < count; ++i) {
            threads_.emplace_back([this](const std::stop_token& stop) { run(stop); });
        }
    }

    void add(const Place& place, std::function<void()> work) {
        const std::lock_guard lock(mutex_);
        waiting_.emplace(place, std::move(work));
        changed_.notify_all();
    }

    /// False if the work has begun.
    bool leaveOut(const Place& place) {
        const std::lock_guard lock(mutex_);
        return waiting_.erase(place) > 0;
    }

    std::vector<int> takeFinished() {
        const std::lock_guard lock(mutex_);
        return std::exchange(finished_, {});
    }

    void waitForAll() {
        std::unique_lock lock(mutex_);
        changed_.wait(lock, [this] { return waiting_.empty() && working_ == 0; });
    }

private:
    void run(const std::stop_token& stop) {
        std::unique_lock lock(mutex_);
        while (changed_.wait(lock, stop, [this] { return !waiting_.empty(); })) {
            // The wait also ends with true when a stop is asked for while work is queued; that
            // work is then dropped.
            if (stop.stop_requested()) return;
            auto next = waiting_.extract(waiting_.begin());
            std::function<void()> work = std::move(next.mapped());
            ++working_;
            lock.unlock();
            work();
            // What the work has captured is destroyed here, without the lock and before the job
            // counts as finished.
            work = nullptr;
            lock.lock();
            --working_;
            finished_.push_back(next.key().second);
            changed_.notify_all();
        }
    }

    std::mutex mutex_;
    std::condition_variable_any changed_;
    std::map<Place, std::function<void()>> waiting_;
    std::vector<int> finished_;
    int working_ = 0;
    std::vector<std::jthread> threads_;  // last, so that they end first
};

Workers& workers() {
    static Workers workers;
    return workers;
}

/// The part of a job that stays on the loop's thread.
class Waiter final : public ISuspended, private Tie {
public:
    Waiter(const Place& place, std::function<void()> done)
        : place_(place), done_(std::move(done)) {}

    /// By the numbers of their jobs.
    static std::map<int, Ref<Waiter>>& all() {
        static auto* waiters = new std::map<int, Ref<Waiter>>;
        return *waiters;
    }

    void start(Object* owner) {
        all().emplace(place_.second, this);
        tieTo(owner);
    }
    void finish() {
        untie();
        if (const auto done = std::exchange(done_, nullptr)) uncaught::guard(done);
    }
    void release() override {
        // Erasing the map's entry below could otherwise destroy this object in the middle of its
        // own method.
        const Ref<Waiter> self(this);
        untie();
        done_ = nullptr;
        // Work that has begun keeps its entry, since its number will still turn up in `deliver()`.
        if (workers().leaveOut(place_)) all().erase(place_.second);
    }

private:
    void ownerEnded() override { done_ = nullptr; }

    const Place place_;
    std::function<void()> done_;
};

}  // namespace

Ref<ISuspended> Jobs::add(Object* owner, Urgency urgency, std::function<void()> work,
                          std::function<void()> done) {
    static int started = 0;
    const Place place(urgency, ++started);
    const auto waiter = make<Waiter>(place, std::move(done));
    waiter->start(owner);
    workers().add(place, std::move(work));
    return waiter;
}

void Jobs::deliver() {
    // Without a waiter nothing can be finished, and the threads aren't created just to ask.
    if (Waiter::all().empty()) return;
    std::vector<int> finished = workers().takeFinished();
    // Threads finish in any order; jobs that are ready together are delivered in the order of
    // their start.
    std::ranges::sort(finished);
    for (const int id : finished) {
        const Turn turn;
        Waiter::all().extract(id).mapped()->finish();
    }
}

void Jobs::finish() {
    if (!Waiter::all().empty()) workers().waitForAll();
}
