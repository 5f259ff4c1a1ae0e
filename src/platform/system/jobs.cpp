#include "platform/system/jobs.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/core/error.h"

namespace {

/// The part of a job that stays on the loop's thread.
class Waiter final : private Tie {
public:
    Waiter(Object* owner, std::function<void()> done) : done_(std::move(done)) { tieTo(owner); }

    void finish() {
        untie();
        if (done_) uncaught::guard(done_);
    }

private:
    void ownerEnded() override { done_ = nullptr; }

    std::function<void()> done_;
};

/// The threads, and what they still have to do.
class Workers {
public:
    Workers() {
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
        for (unsigned i = 0; i < count; ++i) {
            threads_.emplace_back([this](const std::stop_token& stop) { run(stop); });
        }
    }

    void add(int id, std::function<void()> work) {
        const std::lock_guard lock(mutex_);
        waiting_.emplace_back(id, std::move(work));
        changed_.notify_all();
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
            if (stop.stop_requested()) return;
            auto [id, work] = std::move(waiting_.front());
            waiting_.pop_front();
            ++working_;
            lock.unlock();
            work();
            work = nullptr;
            lock.lock();
            --working_;
            finished_.push_back(id);
            changed_.notify_all();
        }
    }

    std::mutex mutex_;
    std::condition_variable_any changed_;
    std::deque<std::pair<int, std::function<void()>>> waiting_;
    std::vector<int> finished_;
    int working_ = 0;
    std::vector<std::jthread> threads_;  // last, so that they end first
};

Workers& workers() {
    static Workers workers;
    return workers;
}

std::map<int, std::unique_ptr<Waiter>>& waiters() {
    static auto* waiters = new std::map<int, std::unique_ptr<Waiter>>;
    return *waiters;
}

}  // namespace

void Jobs::add(Object* owner, std::function<void()> work, std::function<void()> done) {
    static int started = 0;
    const int id = ++started;
    waiters().emplace(id, std::make_unique<Waiter>(owner, std::move(done)));
    workers().add(id, std::move(work));
}

void Jobs::deliver() {
    if (waiters().empty()) return;
    std::vector<int> finished = workers().takeFinished();
    std::ranges::sort(finished);
    for (const int id : finished) {
        const Turn turn;
        waiters().extract(id).mapped()->finish();
    }
}

void Jobs::finish() {
    if (!waiters().empty()) workers().waitForAll();
}
