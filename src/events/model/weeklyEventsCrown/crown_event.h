#pragma once

#include <string>

#include "board/model/gameStatus/game_status.h"
#include "events/model/weeklyEvents/weekly_events.h"
#include "events/model/weeklyEventsCrown/crown_bonuses.h"
#include "level/model/gameLevels/game_levels.h"
#include "match3/notify/match3_signals.h"
#include "pet/model/character/animation_player.h"
#include "screens/view/windows/offer_handle.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/variables/variables.h"

namespace model::weeklyEventsCrown {

/// How many main levels the player has won in a row during an event. A level outlives the event
/// when the time runs out in the middle of it, and then still counts here.
class CrownStreak final : public virtual Object {
public:
    static constexpr int MOST = 3;

    explicit CrownStreak(Ref<settings::ISettingsIO> storage);

    /// A new event begins without crowns. In one that goes on, a level in which the game was closed
    /// is lost.
    void resume(int eventIndex);

    const Ref<ObservableValue<int>>& crowns() const { return crowns_->toView(); }
    /// Whether giving up the present level costs the crowns.
    bool atStake() const { return crowns_->get() > 0 && moved_->value(); }

    /// The player begins a main level.
    void follow(gameStatus::IGame& game, match3::NtfGameStepCompeted& moved);

private:
    void levelOver(bool won);

    const Ref<settings::ISettingsIO> storage_;
    const Ref<settings::IntValueFromIO> crowns_;
    const Ref<settings::BooleanIO> moved_;
};

/// Each main level that is won in a row earns a crown, up to three, and a lost one costs them all.
/// They bring bonuses to the start of each level. While the event runs the container gives it, and
/// the play buttons and the pet wear what the player has.
class CrownEvent final : public weeklyEvents::IWeeklyEventHandle,
                         public character::IAnimationPlayerProvider,
                         public gameLevels::IAlertImageProducer {
public:
    /// `timeLeft` says how long it still lasts.
    CrownEvent(Inject in, int eventIndex, Ref<weeklyEvents::WeeklyEventAsset> asset,
               Ref<text::ITextItem> timeLeft);
    void init() override;

    // ---- On the home screen.

    Ref<ITrigger> active() const override { return StaticTrigger::TRUE; }
    Ref<ISuspended> displayNotify(panelNotifies::IPanelNotifyView& panel) override;
    /// Its button leads to the next level.
    Ref<view::IOfferHandle> displayBanner();
    /// The same, but only when the count has changed since the last time.
    void displayCrownChangedBanner(const Ref<ISuspended>& done);
    Ref<displayImage::IImage> bannerImage();
    Ref<displayImage::IImage> getPlayButtonDecor(const gameLevels::ILevelsSequence& sequence);

    // ---- In a level. Only the main ones have to do with crowns.

    Ref<IAsyncResult> applyBonuses(const gameLevels::ILevelsSequence& sequence,
                                   IGameStepsCounter& gameSteps,
                                   IGamePowerupsManager& gamePowerupsManager,
                                   GameStepsMediator& gameStepsView);
    Ref<displayAnimation::IDisplayAnimation> getAnimationPlayer(
        gameLevels::ILevelsSequence& sequence, displayAnimation::IDisplayAnimationsFactory& figures,
        const std::string& name) override;
    /// Warns of what is lost with the level, if anything is.
    Ref<displayImage::IImage> produce(gameLevels::ILevelsSequence& sequence) override;

    void release() override { destroy(); }

protected:
    void onDestroy() override { running_->setTriggerValue(false); }

private:
    bool isMain(const std::string& sequence) const;
    int crowns() const { return streak_->crowns()->value(); }

    Injector& injector_;
    Ref<variables::IVariables> storage_;
    Ref<gameLevels::IGameLevels> levels_;
    Ref<gameStatus::IGameStatus> game_;
    const int index_;
    const Ref<weeklyEvents::WeeklyEventAsset> asset_;
    const Ref<text::ITextItem> timeLeft_;
    const Ref<CrownStreak> streak_;
    const Ref<ObservableValue<std::string>> playButtonPicture_ =
        make<ObservableValue<std::string>>();
    const Ref<Trigger> running_ = make<Trigger>(true);
};
using ICrownEvent = CrownEvent;

/// "crowns"
class CrownWeeklyEventProvider final : public weeklyEvents::IWeeklyEventsProvider {
public:
    explicit CrownWeeklyEventProvider(Inject in)
        : injector_(in.injector()), storage_(in.named("crown_event")) {}

    Ref<settings::ISettingsIO> getStorage() override { return storage_; }
    /// Whoever has won all levels has nothing to win crowns in.
    bool canStart() override {
        return injector_.get<gameLevels::IGameLevels>()->mainGoesOn()->triggerValue();
    }
    Ref<weeklyEvents::IWeeklyEventHandle> startEvent(
        int eventIndex, const Ref<weeklyEvents::WeeklyEventAsset>& asset,
        const Ref<time::ITime>& clock, const Ref<timers::ITimerView>& timer) override;
    void displayTimeoutDialog(int, const Ref<weeklyEvents::WeeklyEventAsset>&) override {}

private:
    Injector& injector_;
    Ref<variables::IVariables> storage_;
};

}  // namespace model::weeklyEventsCrown
