#pragma once

#include "events/model/weeklyEventsSideLevels/side_levels_event.h"
#include "screens/model/displayAnimation/display_animation.h"
#include "screens/utils/screen/screen_resolution.h"
#include "screens/view/application/back_button_service.h"
#include "screens/view/application/notify.h"
#include "screens/view/panels/fullscreen_button.h"
#include "screens/view/profile/profile_progress_view.h"
#include "ui/levels_event_screen.h"

// The screen of a trip: the pet on its way, the tries, and the time that is left.

namespace view::weeklyEventsSideLevels {

using model::displayAnimation::IDisplayAnimation;
using model::gameLevels::ILevelsSequence;
using model::gameLevels::LevelsSequenceAsset;
using model::weeklyEventsSideLevels::SideLevelsEvent;

/// Lets the pet walk from where the player saw it last to the level that he is on now. It stops
/// when it ends.
class EnterAnimation final : public virtual Object {
public:
    /// `road` knows what is played for each level.
    EnterAnimation(int level, Ref<model::settings::ISettingsIO> seen,
                   Ref<IDisplayAnimation> animation, Ref<LevelsSequenceAsset> road)
        : level_(level),
          seen_(std::move(seen)),
          animation_(std::move(animation)),
          road_(std::move(road)) {}

    /// The pet waits until `clear` is true; `arrived` is called when it stands at its level.
    void play(const Ref<ITrigger>& clear, std::function<void()> arrived);

private:
    void setOff();
    void walk();
    void arrive();
    /// Plays an animation once, and then goes on with `next`.
    void playOnce(const std::string& name, void (EnterAnimation::*next)(), const std::string& key,
                  const Value& value);

    const int level_;
    const Ref<model::settings::ISettingsIO> seen_;
    const Ref<IDisplayAnimation> animation_;
    const Ref<LevelsSequenceAsset> road_;
    std::function<void()> arrived_;
};

/// Who comes here sees how far he is, gets what he has won, and is asked at once whether he wants
/// to play on. Who has won all levels is brought home with his present.
class GameLevelsScreenView final : public IScreenView,
                                   public IResolutionReciever,
                                   public IBackButtonReciever,
                                   public IFullscreenButton,
                                   public IProfileProgressView {
public:
    GameLevelsScreenView(Inject in, Ref<ILevelsSequence> sequence, Ref<LevelsSequenceAsset> road,
                         const Ref<SideLevelsEvent>& event, Ref<IDisplayAnimation> animation,
                         Ref<model::settings::ISettingsIO> settings);
    void init() override;

    std::string screenName() const override { return "levelsSequence"; }
    DisplayObject* screenRoot() override { return gui_->clip(); }
    Container* windowsContainer() override { return gui_->windows_container(); }
    void destroyScreen() override { destroy(); }
    ClipBinding* clipBinding() override { return gui_.get(); }
    Button* backButton() override { return gui_->back_button(); }
    Button* fullscreenButton() override { return gui_->fullscreen_button(); }

    void updateResolution(const Resolution& resolution) override;

    Ref<ITrigger> backButtonEnabled() const override { return StaticTrigger::TRUE; }
    Ref<ITrigger> backButtonVisible() const override { return ready_; }
    void backButtonClicked() override { leave(); }

    TopPanels topPanels() const override { return TopPanels::of(*gui_); }
    bool defaultProfileProgressVisible() const override { return true; }

protected:
    void onDestroy() override;

private:
    void enter();
    void becomeReady();
    /// The next level, or the end of the trip.
    void start();
    void offerLevel();
    void leave();

    Injector& injector_;
    const Ref<ui::levels_event_screen> gui_;
    const Ref<ILevelsSequence> sequence_;
    const Ref<LevelsSequenceAsset> road_;
    const Weak<SideLevelsEvent> event_;
    const Ref<IDisplayAnimation> animation_;
    const Ref<model::settings::ISettingsIO> settings_;
    Ref<IBackButtonService> backButton_;
    Ref<NtfRequestHomeScreen> home_;

    Ref<EnterAnimation> entry_;
    /// The next level is offered as soon as he has an eye for it.
    Ref<ISuspended> offer_ = NoSuspended::INSTANCE;
    const Ref<Trigger> ready_ = make<Trigger>();
    bool leaving_ = false;
};

/// The way to the screen of one trip. When the trip is over, it leads home.
class GameLevelsScreen final : public model::gameLevels::IGameLevelsScreen {
public:
    GameLevelsScreen(Inject in, SideLevelsEvent* event)
        : injector_(in.injector()), event_(event), over_(event->over()) {}

    Ref<ITrigger> over() const override { return over_; }
    void display(const Ref<ILevelsSequence>& sequence, const Ref<LevelsSequenceAsset>& road,
                 const Ref<model::settings::ISettingsIO>& settings) override;

private:
    Injector& injector_;
    const Weak<SideLevelsEvent> event_;
    const Ref<ITrigger> over_;
};

}  // namespace view::weeklyEventsSideLevels
