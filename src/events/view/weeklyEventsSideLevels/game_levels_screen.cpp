#include "events/view/weeklyEventsSideLevels/game_levels_screen.h"

#include <algorithm>

#include "level/model/gameLevels/game_levels_rewards_task.h"
#include "level/model/gameLevels/level_enter_attempt.h"
#include "level/model/gameWindows/game_windows.h"
#include "pet/model/character/character_info.h"
#include "screens/model/display/clounds.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/view/windows/settings/settings.h"

namespace view::weeklyEventsSideLevels {
namespace {

// Players' tables have these keys.
constexpr const char* startedKey = "started";
constexpr const char* lastLevelKey = "lastLevel";

/// Loads the figure of the screen, then builds the screen.
class GameLevelsScreenViewFactory final : public IScreenViewFactory {
public:
    /// Keeps the figure as long as the screen.
    class Resources final : public ISuspended {
    public:
        explicit Resources(Ref<IDisplayAnimation> figure) : animation(std::move(figure)) {}
        void release() override { animation->release(); }

        const Ref<IDisplayAnimation> animation;
    };

    GameLevelsScreenViewFactory(Inject in, Ref<ILevelsSequence> sequence,
                                Ref<LevelsSequenceAsset> road, Ref<SideLevelsEvent> event,
                                Ref<model::settings::ISettingsIO> settings)
        : injector_(in.injector()),
          figures_(in),
          pet_(in),
          sequence_(std::move(sequence)),
          road_(std::move(road)),
          event_(std::move(event)),
          settings_(std::move(settings)) {}

    Ref<IAsyncResult> produceResources(const Ref<IActiveClock>& clock) override {
        const std::string colour = pet_->skin()->name();
        const auto animation = figures_->getCharacterWithClock(
            road_->screenResource(pet_->form()->name(), colour), clock);
        const auto loaded = make<PromiseResult>();
        onTriggered(animation.get(), animation->ready(), [animation, colour, loaded] {
            animation->setSkin(colour);
            loaded->complete(make<Resources>(animation));
        });
        return loaded;
    }
    Ref<IScreenView> produceView(const Ref<IActiveClock>&, ISuspended& resources) override {
        return injector_.create<GameLevelsScreenView>(
            sequence_, road_, event_, dynamic_cast<Resources&>(resources).animation, settings_);
    }

private:
    Injector& injector_;
    Ref<model::displayAnimation::IDisplayAnimationsFactory> figures_;
    Ref<model::character::ICharacterInfo> pet_;
    const Ref<ILevelsSequence> sequence_;
    const Ref<LevelsSequenceAsset> road_;
    const Ref<SideLevelsEvent> event_;
    const Ref<model::settings::ISettingsIO> settings_;
};

}  // namespace

void GameLevelsScreen::display(const Ref<ILevelsSequence>& sequence,
                               const Ref<LevelsSequenceAsset>& road,
                               const Ref<model::settings::ISettingsIO>& settings) {
    if (!event_) return injector_.get<NtfRequestHomeScreen>()->call();
    injector_.get<IApplicationView>()->navigateToScreen(
        injector_.create<GameLevelsScreenViewFactory>(sequence, road, Ref(event_.get()), settings));
}

// ---- The way of the pet.

void EnterAnimation::play(const Ref<ITrigger>& clear, std::function<void()> arrived) {
    arrived_ = std::move(arrived);
    if (seen_->readBoolDef(startedKey, false)) {
        const int last = std::min(seen_->readIntDef(lastLevelKey, 1), level_);
        animation_->playAnimation(road_->idleAnimationMap(last), true);
    } else {
        seen_->deleteKey(lastLevelKey);
        animation_->playAnimation("start_idle", true);
    }
    onTriggered(this, clear, [this] { setOff(); });
}

void EnterAnimation::setOff() {
    if (seen_->readBoolDef(startedKey, false)) return walk();
    playOnce("start", &EnterAnimation::walk, startedKey, true);
}

void EnterAnimation::walk() {
    const int last = seen_->readIntDef(lastLevelKey, 0);
    if (level_ > last) {
        return playOnce(road_->enterAnimationMap(level_), &EnterAnimation::arrive, lastLevelKey,
                        level_);
    }
    if (level_ < last) seen_->writeInt(lastLevelKey, level_);
    arrive();
}

void EnterAnimation::arrive() {
    animation_->playAnimation(road_->idleAnimationMap(level_), true);
    arrived_();
}

void EnterAnimation::playOnce(const std::string& name, void (EnterAnimation::*next)(),
                              const std::string& key, const Value& value) {
    animation_->playAnimation(name, false)->onComplete(this, [this, next, key, value] {
        seen_->write(key, value);
        (this->*next)();
    });
}

// ---- The screen.

GameLevelsScreenView::GameLevelsScreenView(Inject in, Ref<ILevelsSequence> sequence,
                                           Ref<LevelsSequenceAsset> road,
                                           const Ref<SideLevelsEvent>& event,
                                           Ref<IDisplayAnimation> animation,
                                           Ref<model::settings::ISettingsIO> settings)
    : injector_(in.injector()),
      gui_(ui::levels_event_screen::create(in.injector())),
      sequence_(std::move(sequence)),
      road_(std::move(road)),
      event_(event.get()),
      animation_(std::move(animation)),
      settings_(std::move(settings)),
      backButton_(in),
      home_(in) {}

void GameLevelsScreenView::init() {
    gui_->common_coins()->setVisible(false);
    gui_->common_coins_button()->setVisible(false);
    gui_->content()->addChild(animation_->displayObject());
    gui_->content()->setTouchable(false);
    gui_->start()->setScaleWhenDown(1);

    backButton_->registerReciever(this);
    hold(injector_.get<IScreenResolution>()->handle(this));
    hold(sequence_->resource()->displayToPanel(*gui_->appendResource(), *gui_->resourceImage(),
                                               *gui_->resourceText()));
    hold(event_->displayToScreen(*gui_->timer_text(), *gui_->event_details()));
    gui_->start()->clicked.add(this, [this] { start(); });
    gui_->settings_button()->clicked.add(this,
                                         [this] { injector_.get<ISettingsWindow>()->display(); });
    gui_->appendResource()->clicked.add(this, [this] { sequence_->resource()->restoreAll(false); });
    // The trip's time is up.
    onTriggered(
        this, event_->over(),
        [this] {
            if (leaving_) return;
            injector_.get<IApplicationView>()->windowsQueue().clear();
            leave();
        },
        /*deferred=*/true);
    enter();
}

void GameLevelsScreenView::onDestroy() {
    if (entry_) entry_->destroy();
    backButton_->removeReciever(this);
}

void GameLevelsScreenView::updateResolution(const Resolution& resolution) {
    DisplayObject* scene = animation_->displayObject();
    scene->setPosition({resolution.width / 2, resolution.height / 2});
    scene->setScale(resolution.width / IScreenResolution::ORIGINAL_WIDTH);
}

void GameLevelsScreenView::enter() {
    entry_ = make<EnterAnimation>(
        sequence_->currentIndex().value(),
        Ref<model::settings::ISettingsIO>(
            make<model::settings::SettingsWithPrefix>(settings_, "enterAnim.")),
        animation_, road_);
    entry_->play(injector_.get<model::display::IClounds>()->clearStatus(), [this] {
        injector_.get<model::gameLevels::IGameLevelsRewardsTaskFactory>()
            ->of(*sequence_)
            ->start(make<SuspendedWithCallback>([screen = Weak(this)] {
                if (screen) screen->becomeReady();
            }));
    });
}

void GameLevelsScreenView::becomeReady() {
    if (leaving_) return;
    ready_->setTriggerValue(true);
    gui_->content()->setTouchable(true);
    // He may be reading what the trip is about, or be in the bank.
    const auto& windows = injector_.get<IApplicationView>()->windowsQueue();
    offer_ = onTriggered(this, notTrue(windows.hasWindows()), [this] { start(); });
}

void GameLevelsScreenView::start() {
    offer_->release();
    if (leaving_) return;
    const Ref<model::gameLevels::ILevelId> level = sequence_->currentLevel();
    if (level && level->levelInfo().enabled()) {
        make<model::gameLevels::LevelEnterAttempt>(sequence_, level, false)
            ->handle(this, [this](const Value&, const Value&) { offerLevel(); });
    } else if (event_) {
        leaving_ = true;
        event_->complete()->handle(this, [this](const Value&, const Value&) { home_->call(); });
    }
}

void GameLevelsScreenView::offerLevel() {
    if (leaving_ || !sequence_->canSpendResource(*sequence_->currentLevel())) return;
    injector_.get<model::gameWindows::IGameEnterWindow>()->display(sequence_, true, false);
}

// Leads home. What hasn't begun on this screen by then never does.
void GameLevelsScreenView::leave() {
    leaving_ = true;
    entry_->destroy();
    home_->call();
}

}  // namespace view::weeklyEventsSideLevels
