/*
 * Drives the Android sound units with a fake pool and a clock moved by hand. A unit takes three
 * steps to become ready: it is produced, its files arrive, and the pool reports each sound as
 * loaded. The tests stop between these steps to see what is played, refused or left in memory.
 */
#include "screens/model/sound/android_sound_unit.h"

#include <set>

#include "platform/core/missing.h"
#include "screens/model/sound/sound_assets.h"
#include "services/model/assets/fixture.h"

namespace model::sound {
namespace {

using Numbers = std::vector<int>;

struct HandClock final : time::ITime {
    double ms() override { return now; }
    double localMs() override { return now; }
    double now = 1e6;
};

TEST(FlowLimiter, LetsABurstPassAndThenItsAverage) {
    const auto time = make<HandClock>();
    FlowLimiter limiter(time, 500, 2, 1);
    EXPECT_FALSE(limiter());
    Numbers passed;
    // Two per 500 ms means one every 250 ms, seen here through steps of 20: 250 is noticed at 260
    // and 750 at 760. The pass at 20 is the burst.
    for (int ms = 0; ms <= 1000; ms += 20) {
        time->now = 2e6 + ms;
        if (limiter()) passed.push_back(ms);
        EXPECT_FALSE(limiter());
    }
    EXPECT_EQ(passed, (Numbers{0, 20, 260, 500, 760, 1000}));

    // An hour backwards must not silence the game until the old time comes round again.
    time->now -= 3600e3;  // the player puts the clock back
    EXPECT_TRUE(limiter());
}

// Hands out ids from 1 and announces them when report() is called, so a test chooses how long
// loading lasts. Every play returns the same stream number, which is why endless loops are counted
// instead of told apart.
struct Pool final : ISoundPool {
    void setMaxStreams(int) override {}
    int load(const std::string&) override { return *memory.insert(++last).first; }
    void unload(int sound) override { memory.erase(sound); }
    int play(int sound, int loops) override {
        played.push_back(sound);
        endless += loops == ENDLESS;
        return 100;
    }
    void stop(int) override { --endless; }
    void report() {
        while (reported < last) loaded.dispatch(++reported);
    }

    std::set<int> memory;
    Numbers played;
    int last = 0, reported = 0, endless = 0;
};

class AndroidSoundTest : public AssetsTest {
protected:
    // Both values are mapped before the factory is created, so it can be given them.
    AndroidSoundTest() {
        injector_->map<ISoundPool>().toValue(pool_);
        injector_->map<time::ITime>().toValue(clock_);
        factory_ = injector_->create<AndroidSoundUnitFactory>();
    }
    Ref<ISoundUnit> produce(const std::string& resource, const std::string& group = "fx") {
        const auto element = XmlElement::parse("<Sound group='" + group + "'><resource>" +
                                               resource + "</resource></Sound>");
        const auto sound = make<SoundAsset>(*root_, *element);
        return factory_->produce(*sound, *make<NoSoundGroup>(sound->group));
    }
    void filesArrive() {
        for (const Ref<TestTask>& task : tasks_->made) {
            if (!task->completed()) task->succeed("sound");
        }
        pass(100);
        clock_->now += 1000;
    }

    const Ref<Pool> pool_ = make<Pool>();
    const Ref<HandClock> clock_ = make<HandClock>();
    const Ref<assets::AssetEnvironmentRoot> root_ = make<assets::AssetEnvironmentRoot>(*injector_);
    Ref<ISoundUnitFactory> factory_;
};

TEST_F(AndroidSoundTest, CopiesTakeTurnsAndRest) {
    const auto click = produce("click");
    filesArrive();
    click->play();  // not loaded yet
    pool_->report();
    EXPECT_TRUE(click->loaded()->triggerValue());
    const double start = clock_->now;
    // Six calls give four plays. The ids show the three copies going round, with the first one
    // used again at the end.
    for (const int ms : {0, 0, 500, 1000, 1500, 4500}) {
        clock_->now = start + ms;
        click->play();
    }
    EXPECT_EQ(pool_->played, (Numbers{1, 2, 3, 1}));

    clock_->now += 9000;
    const auto loop = click->playDirectional(true);
    EXPECT_EQ(pool_->endless, 1);
    loop->release();
    EXPECT_EQ(pool_->endless, 0);
    click->release();
    EXPECT_TRUE(pool_->memory.empty());
}

TEST_F(AndroidSoundTest, EffectsOfOneChannelShareALimitAndMusicIsSilent) {
    const Ref<ISoundUnit> units[] = {produce("home", "music"), produce("game_bomb"),
                                     produce("click")};
    filesArrive();
    pool_->report();
    // Click takes three copies, as in the test above, which leaves 14 for the other two units.
    EXPECT_EQ(pool_->memory.size(), 14u + 3);
    // The clock stands still here, so the three units ask at the same moment and a single play
    // gets through.
    for (const auto& each : units) each->play();
    EXPECT_EQ(pool_->played, Numbers{1});
    for (const auto& each : units) each->release();
}

TEST_F(AndroidSoundTest, ReleasedOnTheWayItLeavesNothingLoaded) {
    // The strict switch is static and would reach into later tests, so it is turned off again
    // below.
    MissingContent::setStrict(true);
    EXPECT_NO_THROW(produce("early")->release());
    MissingContent::setStrict(false);
    Ref<ISoundUnit> late = produce("late");
    filesArrive();
    EXPECT_EQ(pool_->memory.size(), 3u);
    // The exchange also drops the test's own reference, so the reports that follow arrive for a
    // unit nobody here holds any more.
    std::exchange(late, nullptr)->release();
    pool_->report();
    EXPECT_TRUE(pool_->memory.empty());
}

}  // namespace
}  // namespace model::sound
