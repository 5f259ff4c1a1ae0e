#include "platform/controls/progress_view.h"

#include <gtest/gtest.h>

namespace {

struct ProgressViewTest : testing::Test {
    ProgressViewTest() {
        view->setWidth(826);
        view->setHeight(100);
    }
    Quad* add(const std::string& name) {
        const auto quad = make<Quad>(100, 100, 0x123456);
        quad->setName(name);
        view->addChild(quad);
        return quad.get();
    }
    void show(double progress) {
        view->setProgress(progress);
        view->validate();
    }
    const Ref<ProgressView> view = make<ProgressView>();
};

TEST_F(ProgressViewTest, BarsMeetWhereTheProgressIs) {
    const Quad* full = add("@left;right:6");
    const Quad* empty = add("@right;left:6;top:3;bottom:4");
    const Quad* icon = add("icon");
    const std::tuple<double, double, double, double> cases[] = {
        {0, 6, -6, 832}, {0.5, 419, 407, 419}, {1, 832, 820, 6}};
    for (const auto& [progress, filled, from, left] : cases) {
        show(progress);
        EXPECT_EQ(full->x(), 0) << progress;
        EXPECT_DOUBLE_EQ(full->width(), filled) << progress;
        EXPECT_DOUBLE_EQ(empty->x(), from) << progress;
        EXPECT_DOUBLE_EQ(empty->width(), left) << progress;
    }
    EXPECT_EQ(empty->parentBounds().y, -3);
    EXPECT_DOUBLE_EQ(empty->height(), 107);
    EXPECT_EQ(icon->width(), 100);
}

TEST_F(ProgressViewTest, PiesOpenAndMarkersGoRound) {
    Quad* pie = add("@pie;r:50");
    const Quad* marker = add("@pieMarker;cx:100;cy:100;r:50:60");
    show(0.5);
    EXPECT_TRUE(pie->hitTest({75, 50}));
    EXPECT_FALSE(pie->hitTest({25, 50}));
    EXPECT_NEAR(marker->x(), 100, 1e-9);
    EXPECT_NEAR(marker->y(), 150, 1e-9);
    show(0.25);
    EXPECT_TRUE(pie->hitTest({75, 25}));
    EXPECT_FALSE(pie->hitTest({75, 75}));
    show(0);
    EXPECT_FALSE(pie->hitTest({55, 40}));
}

TEST_F(ProgressViewTest, ColoursFollowTheirRule) {
    const std::tuple<const char*, double, uint32_t> cases[] = {
        {"@pieMarker", 0.5, 0x123456},
        {"@pieMarker;colorFrom:0xFF0000", 0.5, 0xFF0000},
        {"@pieMarker;colorFrom:0xFF0000;colorTo:0x00FF00", 0.5, 0xB4B400},
        {"@pieMarker;colorFrom:0xFF0000;colorTo:0x00FF00;colorMin:0.3", 0.3, 0xFF0000},
        {"@pieMarker;colorFrom:0xFF0000;colorTo:0x00FF00;colorMin:0.3", 0.31, 0x00FF00}};
    for (const auto& [name, progress, colour] : cases) {
        Quad* marker = add(name);
        show(progress);
        EXPECT_EQ(marker->color(), colour) << name;
        marker->removeFromParent();
    }
}

}  // namespace
