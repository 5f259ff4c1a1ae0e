/*
 * Runs postponed calls one per timer tick from a single shared queue. Adding to an idle queue
 * starts the timer; after each call the next tick is set while others wait.
 */
#include "utils/functional/next_frame.h"

#include <vector>

namespace utils {
namespace {

class CallQueue {
public:
    void add(Object* owner, std::function<void()> call) {
        Call added{owner, std::move(call)};
        if (running_) {
            // Counting up keeps the order: X and Y added by a running call go before a waiting Z
            // as X, Y, Z.
            calls_.insert(calls_.begin() + addedByRunning_++, std::move(added));
            return;
        }
        if (!timer_ || !timer_->running()) {
            calls_.clear();  // left from before `Timers::clear`
            waitFor(0);
        }
        calls_.push_back(std::move(added));
    }

private:
    struct Call {
        Owner owner;
        std::function<void()> function;
    };

    void waitFor(double ms) {
        timer_ = Timers::once(nullptr, ms, [this] { runNext(); });
    }

    void runNext() {
        // Moved out first, as the call may itself insert at the front.
        const Call next = std::move(calls_.front());
        calls_.erase(calls_.begin());
        // A call that throws must not hold up those behind it.
        struct Finish {
            CallQueue& queue;
            ~Finish() {
                queue.running_ = false;
                if (!queue.calls_.empty()) queue.waitFor(1);
            }
        } finish{*this};
        running_ = true;
        addedByRunning_ = 0;
        if (next.owner.isThere()) next.function();
    }

    std::vector<Call> calls_;
    Ref<Timer> timer_;
    bool running_ = false;
    int addedByRunning_ = 0;
};

}  // namespace

void callInNextFrame(Object* owner, std::function<void()> call) {
    // Never deleted, because timer callbacks hold a bare pointer to it.
    static auto* queue = new CallQueue;
    queue->add(owner, std::move(call));
}

}  // namespace utils
