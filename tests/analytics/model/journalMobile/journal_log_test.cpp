#include "analytics/journal_test.h"

namespace model::journalMobile {
namespace {

using Fault = TestServer::Fault;

class JournalLogTest : public JournalTest {
protected:
    void SetUp() override { start(); }
    void start() {
        player.waitForProfile();
        wait(11);
        server_->requests.clear();
    }
    /// Things happen, each of which the journal tells.
    void happen(int first, int last) {
        for (int i = first; i <= last; ++i) giveNuts(1, std::to_string(i));
    }
    /// The numbers of those that have arrived, a list for each batch. The game itself tells how
    /// long the first session lasts.
    std::vector<std::vector<int>> arrived() const {
        std::vector<std::vector<int>> batches;
        for (const std::string& each : server_->postedTo("log")) {
            std::vector<int> batch;
            const Value body = parseJson(each);
            for (const Value& item : body.record()->get("items").list()->items) {
                if (item.record()->get("event").text() == "error") continue;
                const Value context = item.record()->get("body").record()->get("context");
                batch.push_back(context.toInt());
            }
            if (!batch.empty()) batches.push_back(batch);
        }
        return batches;
    }
    /// What happens to the next batches, one after another.
    void spoil(std::deque<Fault> faults) {
        server_->weather = [this, faults]() mutable {
            if (!server_->requests.back().url.starts_with("/log") || faults.empty()) {
                return Fault::NONE;
            }
            const Fault next = faults.front();
            faults.pop_front();
            return next;
        };
    }
    static std::vector<int> numbers(int first, int last) {
        std::vector<int> list;
        for (int i = first; i <= last; ++i) list.push_back(i);
        return list;
    }
};

TEST_F(JournalLogTest, SendsFiftyAtATimeOldestFirst) {
    happen(1, 120);
    server_->latencyMs = 300;
    while (arrived().empty()) wait(0.1);
    happen(121, 125);  // while the first batch is under way
    server_->latencyMs = 0;
    wait(20);
    EXPECT_EQ(arrived(), (std::vector{numbers(1, 50), numbers(51, 100), numbers(101, 125)}));
}

TEST_F(JournalLogTest, LosesNothingToABadServer) {
    happen(1, 60);
    spoil({Fault::UNREACHABLE, Fault::DENIED, Fault::CRASHED, Fault::NOT_JSON});
    wait(21);
    EXPECT_EQ(arrived(), std::vector(4, numbers(1, 50)));
    server_->requests.clear();
    wait(11);
    EXPECT_EQ(arrived(), (std::vector{numbers(1, 50), numbers(51, 60)}));
    server_->requests.clear();
    wait(20);
    EXPECT_EQ(arrived(), std::vector<std::vector<int>>{});
}

TEST_F(JournalLogTest, WhatTheServerRefusesThreeTimesIsLeftOut) {
    happen(1, 1);
    spoil({Fault::DENIED, Fault::DENIED, Fault::DENIED});
    wait(16);
    happen(2, 2);
    wait(6);
    EXPECT_EQ(arrived(), (std::vector<std::vector<int>>{{1}, {1}, {1}, {2}}));
}

TEST_F(JournalLogTest, OutlastsAnOutageAndACrash) {
    server_->weather = [] { return Fault::UNREACHABLE; };
    happen(1, 30);
    wait(20);
    happen(31, 32);
    wait(0.1);
    killGame(scenario);
    server_->weather = [] { return Fault::NONE; };
    server_->requests.clear();
    player.waitForProfile();
    happen(33, 33);
    wait(11);
    std::vector<int> all;
    for (const auto& each : arrived()) all.insert(all.end(), each.begin(), each.end());
    EXPECT_EQ(all, numbers(1, 33));
}

}  // namespace
}  // namespace model::journalMobile
