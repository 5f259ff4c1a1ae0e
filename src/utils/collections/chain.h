#pragma once

#include "platform/core/turn.h"

namespace utils {

/// Runs the steps of a queue. Each step may run the next one before it returns, as the order of the
/// calls asks; only when so many have piled up that the stack is in danger the next one waits until
/// the last has returned.
class Chain {
public:
    template <class Step>
    void run(Step step) {
        constexpr int deepest = 200;
        if (depth_ == deepest) {
            again_ = true;
            return;
        }
        const Turn turn;  // a step may end the queue
        struct Level {
            int& depth;
            explicit Level(int& value) : depth(value) { ++depth; }
            ~Level() { --depth; }
        } level(depth_);
        do {
            again_ = false;
            step();
        } while (again_);
    }

private:
    int depth_ = 0;
    bool again_ = false;
};

}  // namespace utils
