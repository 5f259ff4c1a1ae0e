/*
 * Tests sound in a running game from two sides. One set of tests opens the real mixer, lets it
 * write into a pipe and measures whether the samples are loud enough to be heard. The other swaps
 * the unit factory for one that notes what is loaded and played, then changes screens and
 * switches. Both move the game forward by hand, so a sound belongs to the step just taken.
 */
#include "screens/model/sound/sound_system.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <set>
#include <span>
#include <thread>

#include "app/config/mvc/running_game.h"
#include "platform/display/images.h"
#include "screens/assets/ui/binding_buttons.h"
#include "screens/model/sound/sound_assets.h"
#include "screens/model/sound/sound_unit.h"
#include "screens/view/application/application_view.h"

namespace model::sound {
namespace {

// Serves as its own root and window container. The name is what matters, since the tests choose a
// screen's sounds by it.
struct PlainScreen final : Container, view::IScreenView {
    explicit PlainScreen(const std::string& name) { setName(name); }
    std::string screenName() const override { return name(); }
    DisplayObject* screenRoot() override { return this; }
    Container* windowsContainer() override { return this; }
};

struct PlainWindow final : Container, view::IWindow {
    DisplayObject* windowRoot() override { return this; }
    void destroyWindow() override {}
    ObservableValue<Value>& windowResult() override { return *result; }
    const Ref<ObservableValue<Value>> result = make<ObservableValue<Value>>();
};

class SoundTest : public RunningGameTest {
protected:
    /// Until home is shown, and the effects have had their first rest.
    void goHome() { application_->advance(4000); }
    void show(const std::string& screen) {
        injector().get<view::IApplicationView>()->setScreen(make<PlainScreen>(screen));
        application_->advance(500);
    }
    ISoundSystem& sounds() const { return *injector().get<ISoundSystem>(); }
};

// ---- What is heard. The mixer plays into a pipe, just as fast as the test listens.

class HeardTest : public SoundTest {
protected:
    void SetUp() override {
        SoundTest::SetUp();
        // SDL reads the driver variables when audio is opened, so a mixer that is already open
        // would never write to the pipe.
        ASSERT_FALSE(SDL_WasInit(SDL_INIT_AUDIO)) << "an earlier test has left the mixer open";
        const std::string path = folder_.path() + "/speaker";
        ASSERT_EQ(mkfifo(path.c_str(), 0600), 0);
        // Opened for both directions, the pipe doesn't wait for the mixer to open its end, and a
        // read never meets an end of file.
        pipe_ = open(path.c_str(), O_RDWR);
        setenv("SDL_AUDIODRIVER", "disk", 1);
        // Without a delay the driver is held back by the full pipe alone, so the mixer moves on as
        // the test reads.
        setenv("SDL_DISKAUDIODELAY", "0", 1);
        setenv("SDL_DISKAUDIOFILE", path.c_str(), 1);
    }
    void TearDown() override {
        // The mixer can't end while it waits for a listener.
        std::jthread listener([this](const std::stop_token& stop) {
            // From here an empty pipe ends a read at once. A blocked read would never look at the
            // stop token, and the join below would hang.
            fcntl(pipe_, F_SETFL, O_NONBLOCK);
            while (!stop.stop_requested()) listen(0.1);
        });
        SoundTest::TearDown();
        // Assigning an empty thread asks the old one to stop and joins it. This has to come before
        // the pipe is closed under its reads.
        listener = {};
        ::close(pipe_);
        // Later tests in this process must not look for a pipe that has gone.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }

    /// To a home without its pet, which would be heard at any time.
    void goHome() {
        SoundTest::goHome();
        show("home");
    }

    /// Whether anything sounds soon after `act`. What sounded once before is over by then.
    bool heard(const std::function<void()>& act = [] {}) {
        // The pipe still holds samples from before the act, so two seconds are read and thrown
        // away first. With the default act, which does nothing, the answer tells whether something
        // sounds continuously.
        application_->advance(500);
        listen(2);
        act();
        return listen(1.5);
    }

    void clickAButton() {
        const auto button = make<assets::BindingContainerButton>();
        button->addChild(make<Quad>(100, 100));
        display_->stage().addChild(button);
        // The finger goes down and up at 50, 50, inside the 100 unit quad, which makes a complete
        // click.
        display_->stage().touchBegan(1, {50, 50});
        display_->stage().touchEnded(1, {50, 50});
        button->removeFromParent(true);
    }

private:
    // Reads stereo pairs of 16-bit samples at 44100 a second, so 2 seconds are 176400 samples or
    // 352800 bytes. Whatever could not be read stays zero and counts as silence.
    bool listen(double seconds) const {
        std::vector<int16_t> samples(static_cast<size_t>(seconds * 44100) * 2);
        // One read may bring less than was asked for, so it goes on until the buffer is full. That
        // also means a silent mixer must keep writing zeros, or the test would wait here.
        for (std::span rest = std::as_writable_bytes(std::span(samples)); !rest.empty();) {
            const ssize_t count = read(pipe_, rest.data(), rest.size());
            if (count <= 0) break;
            rest = rest.subspan(static_cast<size_t>(count));
        }
        // Samples run to about 32767 either way; up to 100 is taken for silence.
        return std::ranges::any_of(samples, [](int sample) { return std::abs(sample) > 100; });
    }

    int pipe_ = -1;
};

TEST_F(HeardTest, MusicAmbienceButtonsAndWindowsEachWithTheirSwitch) {
    start();
    goHome();
    // Ambience is silenced first, so that what is heard can be put down to the music.
    sounds().ambient()->enabled()->setTriggerValue(false);
    EXPECT_TRUE(heard()) << "music";
    application_->setActive(false);
    EXPECT_FALSE(heard()) << "minimised";
    application_->setActive(true);
    EXPECT_TRUE(heard()) << "back again";
    // Music and ambience are now both off. This silence is the ground on which the next sounds are
    // tested one by one.
    sounds().music()->enabled()->setTriggerValue(false);
    EXPECT_FALSE(heard());

    sounds().ambient()->enabled()->setTriggerValue(true);
    EXPECT_TRUE(heard()) << "ambience";
    sounds().ambient()->enabled()->setTriggerValue(false);

    // With both continuous groups off, a sound after the click or the new window must be an
    // effect.
    EXPECT_TRUE(heard([this] { clickAButton(); }));
    EXPECT_TRUE(heard([this] {
        injector().get<view::IApplicationView>()->windowsQueue().appendWindow(make<PlainWindow>());
    }));
    sounds().fx()->enabled()->setTriggerValue(false);
    EXPECT_FALSE(heard([this] { clickAButton(); }));
    EXPECT_EQ(uncaught_, Lines{});
}

TEST_F(HeardTest, TwoOfOneEffectInAFrameSoundOnce) {
    start();
    goHome();
    for (const auto& group : {sounds().music(), sounds().ambient()}) {
        group->enabled()->setTriggerValue(false);
    }
    // A second one would purr on when the first is stopped.
    Ref<ISuspended> first;
    EXPECT_TRUE(heard([&] {
        // Just the first handle is kept. Releasing it must be enough to end the purring, though
        // two were asked for.
        first = sounds().playDirection("purr", "purr");
        sounds().playDirection("purr", "purr");
    }));
    // Nothing new is played here, so hearing something shows that the purr goes on by itself.
    EXPECT_TRUE(heard());
    first->release();
    EXPECT_FALSE(heard());
}

// ---- What is loaded and played when.

struct Speaker final : ISoundUnitFactory {
    // Being made counts as loading and release() as unloading. The memory is a set of names, so
    // two units of one resource would show as one, and the first release would remove it.
    struct Unit final : ISoundUnit {
        Unit(Speaker& owner, std::string resource) : speaker(owner), name(std::move(resource)) {
            speaker.memory.insert(name);
        }
        Ref<ITrigger> loaded() const override { return speaker.loaded; }
        void play() override { speaker.played.push_back(name); }
        Ref<ISuspended> playDirectional(bool) override {
            play();
            // Nothing needs stopping, as a unit here is no more than a note in a list.
            return NoSuspended::INSTANCE;
        }
        void release() override { speaker.memory.erase(name); }

        Speaker& speaker;
        const std::string name;
    };
    Ref<ISoundUnit> produce(const SoundAsset& sound, ISoundGroup&) override {
        return make<Unit>(*this, sound.resource);
    }

    // Shared by all units and true from the start, so they are ready at once unless a test turns
    // it off.
    const Ref<Trigger> loaded = make<Trigger>(true);
    std::set<std::string> memory;
    std::vector<std::string> played;
};

struct SpeakerConfig final : Config {
    using Config::Config;
    void configure() override {
        // The earlier mapping goes first. As a singleton, the Speaker that the game loads through
        // is the same one that speaker() looks into.
        injector().unmap<ISoundUnitFactory>();
        map<ISoundUnitFactory>().toSingleton<Speaker>();
    }
};

class SoundGroupsTest : public SoundTest {
protected:
    void start() {
        RunningGameTest::start(config::desktopEnvironment(config::ApplicationMode::NORMAL),
                               config::desktopConfigurations().add<SpeakerConfig>());
    }
    Speaker& speaker() const { return *cast<Speaker>(injector().get<ISoundUnitFactory>()); }
    /// Without the sounds of the pet, which lives at home as it likes.
    Lines played() const {
        // Takes the list and leaves an empty one, so each call tells what was played since the
        // last. The pet's sounds are taken out too and then dropped.
        Lines resources = std::exchange(speaker().played, {});
        std::erase_if(resources, [](const auto& each) { return each.starts_with("character/"); });
        return resources;
    }
    Lines playedAt(const std::string& trigger, const std::string& path = {}) const {
        // Empties the list, so that the answer holds nothing from before this trigger.
        played();
        sounds().play(trigger, path);
        return played();
    }
};

TEST_F(SoundGroupsTest, EffectsComeWithTheirScreenAndStayUntilTheyAreSwitchedOff) {
    start();
    // The effects are not there yet before home is shown, and asking for one is no error.
    EXPECT_EQ(playedAt("button_clicked"), Lines{});
    goHome();
    EXPECT_EQ(playedAt("button_clicked"), Lines{"button"});
    EXPECT_EQ(playedAt("destroy", "item1"), Lines{});
    // A visit to the game brings its effects, and they are still there after the return to home.
    show("game");
    show("home");
    EXPECT_EQ(playedAt("destroy", "item1"), Lines{"game_item1"});
    // The resource needn't be named after the path: bomb2 plays the bomb sound. Unknown paths and
    // triggers below play nothing.
    EXPECT_EQ(playedAt("select", "bomb2"), Lines{"game_select_bomb"});
    EXPECT_EQ(playedAt("destroy", "nothing"), Lines{});
    EXPECT_EQ(playedAt("nothing"), Lines{});

    sounds().fx()->enabled()->setTriggerValue(false);
    // What is left are the home music and the meadow ambience; effects of both screens have been
    // released.
    EXPECT_EQ(speaker().memory, (std::set<std::string>{"home", "meadow"}));
    sounds().fx()->enabled()->setTriggerValue(true);
    EXPECT_EQ(playedAt("button_clicked"), Lines{"button"});
    // Switching on again loads for the present screen. Home has no item1, and the earlier visit to
    // the game no longer counts.
    EXPECT_EQ(playedAt("destroy", "item1"), Lines{});
}

TEST_F(SoundGroupsTest, EachScreenHasItsMusicAndWhatComesTooLateIsNotPlayed) {
    start();
    goHome();
    EXPECT_EQ(played(), (Lines{"home", "meadow"}));
    show("game");
    EXPECT_EQ(played(), Lines{"board"});
    EXPECT_FALSE(speaker().memory.contains("home"));

    // From here new units wait. Home is left before its music is ready, so when the trigger turns
    // true the board alone may start.
    speaker().loaded->setTriggerValue(false);
    show("home");
    show("game");
    speaker().loaded->setTriggerValue(true);
    EXPECT_EQ(played(), Lines{"board"});
}

TEST_F(SoundGroupsTest, TheDeviceRemembersEachSwitchAndLevel) {
    start();
    EXPECT_EQ(sounds().music()->soundTransform(), 0.45);
    sounds().music()->enabled()->setTriggerValue(false);
    // The level is not the volume itself: 0.5 comes back below as a transform of 0.3.
    sounds().ambient()->level()->setValue(0.5);
    close();
    start();
    EXPECT_EQ(sounds().music()->soundTransform(), 0);
    EXPECT_EQ(sounds().ambient()->soundTransform(), 0.3);
    EXPECT_EQ(sounds().fx()->soundTransform(), 1);
    goHome();
    // The music is still off from before the restart, so the home track is missing and the meadow
    // plays alone.
    EXPECT_EQ(played(), Lines{"meadow"});
}

TEST_F(SoundTest, AGameWithoutSoundLoadsNoneAndHasNoSwitches) {
    const auto env = config::desktopEnvironment(config::ApplicationMode::NORMAL);
    // Has to be set before the start, while the configurations can still take it into account.
    env->setNoSound();
    start(env, config::desktopConfigurations());
    goHome();
    // The sound system can still be asked for and simply has no groups to offer.
    EXPECT_TRUE(sounds().toggledGroups().empty());
    EXPECT_FALSE(injector().has<SoundAssetsList>());
    EXPECT_EQ(uncaught_, Lines{});
}

}  // namespace
}  // namespace model::sound
