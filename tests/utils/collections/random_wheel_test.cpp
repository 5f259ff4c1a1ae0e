/*
 * Checks a weighted draw under a fixed seed, and two small number functions at zero, negative
 * input and NaN.
 */
#include "utils/collections/random_wheel.h"

#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "utils/numbers.h"

namespace utils {
namespace {

TEST(RandomWheel, DrawsByWeight) {
    const std::vector<std::string> items{"one", "none", "three", "less", "broken"};
    // Only positive weights count, here 1 + 3 = 4. Of 4000 draws "one" thus gets about 1000 and
    // "three" about 3000, while zero, negative and NaN are never drawn.
    const double weights[] = {1, 0, 3, -1, std::nan("")};
    const RandomWheel wheel(items,
                            [&](const std::string&, size_t index) { return weights[index]; });
    Random::shared().setSeed(1);
    std::map<std::string, int> drawn;
    for (int i = 0; i < 4000; ++i) ++drawn[wheel.takeObject()];
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_NEAR(drawn["one"], 1000, 120);
    EXPECT_NEAR(drawn["three"], 3000, 120);

    EXPECT_EQ(RandomWheel(items, [](const auto&, size_t) { return 0; }).takeObject(), "");
}

TEST(Numbers, HashAndSign) {
    EXPECT_EQ(xorShiftHashCode(0), 675122);
    std::vector<int> low;
    // Neighbouring inputs must differ even in their lowest byte.
    for (int i = 0; i < 8; ++i) low.push_back(xorShiftHashCode(i) & 255);
    EXPECT_EQ(low, (std::vector<int>{50, 59, 32, 41, 22, 31, 4, 13}));
    EXPECT_EQ(sign(-0.25), -1);
    EXPECT_EQ(sign(7), 1);
    EXPECT_EQ(sign(0), 0);
    // NaN is neither above nor below zero, so it ends up as 0.
    EXPECT_EQ(sign(std::nan("")), 0);
}

}  // namespace
}  // namespace utils
