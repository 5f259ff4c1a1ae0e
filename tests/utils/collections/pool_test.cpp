/*
 * Takes a pool of reusable objects to its limits: refused sizes, the order of return, its
 * capacity, filling in steps and use after release. Items from the pool's own factory are numbered
 * from 1 and pushed ones from 100, so an id tells where an item came from. The ids of those that
 * the pool ends are collected in order.
 */
#include "utils/collections/pool.h"

#include <gtest/gtest.h>

namespace utils {
namespace {

struct Item final : virtual Object {
    explicit Item(int number) : id(number) {}
    const int id;
};

class PoolTest : public testing::Test {
protected:
    Ref<Pool<Item>> pool(int initialSize, int maxSize) {
        // Both callbacks write into the fixture through this, so a pool must not be used once its
        // test is over.
        return make<Pool<Item>>(
            initialSize, maxSize, [this] { return make<Item>(++made_); },
            [this](const Ref<Item>& item) { ended_.push_back(item->id); });
    }
    void push(Pool<Item>& pool, int count) {
        for (int i = 0; i < count; ++i) pool.push(make<Item>(100 + i));
    }

    int made_ = 0;
    std::vector<int> ended_;
};

TEST_F(PoolTest, RefusesImpossibleSizes) {
    EXPECT_THROW(pool(-1, 5), RangeError);
    EXPECT_THROW(pool(3, 2), RangeError);
    EXPECT_THROW(pool(0, 2)->push(nullptr), Error);
}

TEST_F(PoolTest, GivesBackWhatCameLast) {
    const auto items = pool(0, 128);
    EXPECT_EQ(items->pop()->id, 1);
    push(*items, 2);
    EXPECT_EQ(items->pop()->id, 101);
    EXPECT_EQ(items->pop()->id, 100);
    // The pushed items are used up, so the factory has to make its second one.
    EXPECT_EQ(items->pop()->id, 2);
}

TEST_F(PoolTest, GrowsUpToItsLimitAndEndsTheRest) {
    const auto small = pool(3, 5);
    // Of 100 to 103 the first three find a place and 103 is ended at once. The flush then ends the
    // kept ones in the order they came.
    push(*small, 4);
    EXPECT_EQ(ended_, std::vector<int>{103}) << "six places for the three that it began with";
    small->flush();
    EXPECT_EQ(ended_, (std::vector<int>{103, 100, 101, 102}));
    ended_.clear();
    push(*small, 3);
    EXPECT_EQ(ended_, std::vector<int>{102}) << "five places after a flush";

    ended_.clear();
    // 100 to 227 fill the 128 places and 228 is ended. The pool is dropped right after the call,
    // which doesn't end the items it kept.
    push(*pool(0, 128), 129);
    EXPECT_EQ(ended_, std::vector<int>{228});
    ended_.clear();
    push(*pool(0, 0), 1);
    EXPECT_EQ(ended_, std::vector<int>{100});
}

TEST_F(PoolTest, FillsItselfStepByStep) {
    std::vector<std::function<void()>> steps;
    // Only stores the step, so the test decides when it runs.
    const auto later = [&](std::function<void()> step) { steps.push_back(step); };
    auto items = pool(0, 10);
    // These two stay outside the pool but count towards the 4, so that only 3 and 4 are still
    // made.
    items->pop(), items->pop();
    items->saturateTo(4, later);
    for (size_t i = 0; i < steps.size(); ++i) {
        EXPECT_EQ(made_, 2 + static_cast<int>(i));
        // A copy is needed because the step may add another to the vector, which can move its
        // elements while one of them is running.
        const std::function<void()> step = steps[i];
        step();
    }
    EXPECT_EQ(steps.size(), 3u);

    items->saturateTo(100, later);
    items->release();
    // The step was queued before the release and must make nothing now.
    steps.back()();
    EXPECT_EQ(made_, 4);
    EXPECT_EQ(ended_, (std::vector<int>{3, 4}));
    items->push(make<Item>(9));
    EXPECT_EQ(ended_.back(), 9) << "nothing stays in a released pool";
    items = nullptr;
    // A queued step may even outlive the pool, so it has to cope with its absence.
    steps.back()();
}

}  // namespace
}  // namespace utils
