#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>

namespace utils {

/// Lets `work(number)` do one piece after another in a process of its own, kills that at a random
/// moment, and starts anew, a few hundred times if the machine can do it in two seconds. After each
/// kill `check(number)` sees what remains: that piece is complete, and the next one may be.
template <class Work, class Check>
void killAgainAndAgain(Work work, Check check) {
    using Clock = std::chrono::steady_clock;
    auto* done = static_cast<volatile int*>(
        mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    const auto end = Clock::now() + std::chrono::seconds(2);
    for (int round = 0; round < 300 && Clock::now() < end; ++round) {
        const int before = *done;
        const auto start = Clock::now();
        const pid_t worker = fork();
        ASSERT_GE(worker, 0);
        while (worker == 0) {
            work(*done + 1);
            *done = *done + 1;
        }
        // The first piece shows how long one takes here and now.
        int status = 0;
        while (*done == before && waitpid(worker, &status, WNOHANG) == 0) usleep(50);
        ASSERT_GT(*done, before) << "the worker ended by itself";
        const auto duration = (Clock::now() - start) / std::chrono::microseconds(1);
        usleep(static_cast<useconds_t>(random() % (duration + 1)));
        kill(worker, SIGKILL);
        waitpid(worker, &status, 0);

        check(*done);
        if (testing::Test::HasFailure()) break;
        *done = *done + 1;
    }
    munmap(const_cast<int*>(done), sizeof(int));
}

}  // namespace utils
