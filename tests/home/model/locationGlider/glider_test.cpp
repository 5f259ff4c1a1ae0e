/*
 * Flies three butterflies about one flower and checks that they take turns on it, stay within
 * bounds and leave it when it goes. The fixture is itself the world that the gliders ask for a
 * target, and it passes each landing on to all of them. They share one clock, which the tests
 * advance by a sixtieth of a second at a time.
 */
#include "home/model/locationGlider/glider.h"

#include <cmath>

#include "player/model/profile/profile_test.h"
#include "screens/model/displayAnimation/display_animations_factory.h"

namespace model::locationGlider {
namespace {

class Flower final : public IGliderTarget {
public:
    double gliderTargetX() const override { return 300; }
    double gliderTargetY() const override { return 400; }
    double gliderTargetH() const override { return 120; }
    bool isGliderTargetPlaceble() const override { return true; }
    bool isGliderTargetAvaliable() const override { return there; }

    bool there = true;
};

/// A scene with one flower, on which butterflies meet.
class GliderTest : public profile::ProfileTest, public IGliderWorld {
protected:
    Ref<IGliderTarget> findTarget(const GliderPlacesCollection::Filter& filter) override {
        // A glider gets the flower only while it is there and the glider's own filter accepts it,
        // otherwise null.
        return flower_->there && filter(*flower_) ? flower_ : nullptr;
    }
    void landedToTarget(const IGliderTarget& target) override {
        // The glider that has landed is told as well, not just the others.
        for (const auto& each : gliders_) each->landedToTarget(target);
    }

    void SetUp() override {
        ProfileTest::SetUp();
        // The figures may still be loading, so none is produced before the ready status turns
        // true.
        const auto butterflies =
            injector().get<displayAnimation::IDisplayAnimationsFactory>()->getCharacterFactory(
                "character_butterfly");
        while (!butterflies->readyStatus()->triggerValue()) wait(0.02);
        for (int i = 0; i < 3; ++i) {
            gliders_.push_back(make<Glider>(this, butterflies->produceWithClock(clock_), clock_));
        }
    }
    void TearDown() override {
        // The gliders hold this fixture as their world, so they are disposed before the base class
        // takes its part down.
        for (const auto& each : gliders_) each->dispose();
        gliders_.clear();
        ProfileTest::TearDown();
    }
    int sitting() const {
        return static_cast<int>(std::ranges::count_if(
            gliders_, [](const auto& each) { return each->isGliderPlacedOnTarget(); }));
    }

    const Ref<Clock> clock_ = make<Clock>();
    const Ref<Flower> flower_ = make<Flower>();
    std::vector<Ref<Glider>> gliders_;
};

TEST_F(GliderTest, ButterfliesRestOneAtATimeAndGetOutOfTheWay) {
    int rests = 0;
    for (int tick = 0; tick < 60 * 120; ++tick) {
        clock_->advanceTime(1.0 / 60);
        // A finger right on the butterfly, too.
        if (tick % 600 == 0) gliders_[0]->screenTouch({gliders_[0]->place().x, 400 - 120});
        ASSERT_LE(sitting(), 1);
        // Ticks are counted here, not visits, so the 60 expected below is one second of sitting in
        // two minutes.
        rests += sitting();
        for (const auto& each : gliders_) {
            ASSERT_TRUE(std::isfinite(each->place().length()));
            ASSERT_GE(each->place().h, 0);
            ASSERT_LT(std::abs(each->place().x), 7000);
            const AirVector& at = each->place();
            // What is seen on the screen is y less the height h, so the pet is looked for there,
            // while the limit below is on y itself.
            if (!each->isGliderPlacedOnTarget() && isOnPet({at.x, at.y - at.h})) {
                ASSERT_LE(each->y(), 368) << "before the face of the smallest pet";
            }
        }
    }
    EXPECT_GT(rests, 60) << "they never came";

    while (!sitting()) clock_->advanceTime(1.0 / 60);
    // A butterfly sits at this moment, so the zero below means that it left within a single tick.
    flower_->there = false;
    clock_->advanceTime(1.0 / 60);
    EXPECT_EQ(sitting(), 0) << "the flower is being moved";
}

}  // namespace
}  // namespace model::locationGlider
