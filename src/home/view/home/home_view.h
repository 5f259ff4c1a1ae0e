#pragma once

#include "board/notify/game/game_signals.h"
#include "events/view/questsEvents/events_button_view.h"
#include "home/model/panelNotifies/panel_notifies_list_view.h"
#include "level/model/gameLevels/game_levels.h"
#include "platform/core/context.h"
#include "player/view/profile/home_progress.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "screens/utils/screen/screen_resolution.h"
#include "screens/view/profile/profile_progress_view.h"
#include "screens/view/screen/screen_view.h"
#include "screens/view/windows/settings/settings.h"
#include "ui/home_screen.h"

namespace view {

/// Where the player is between levels: a meadow, a way into the game and one to its settings.
class HomeView final : public IScreenView,
                       public IProfileProgressView,
                       public ILevelView,
                       public ICoinsRewardHintView,
                       public model::panelNotifies::IPanelNotifiesListView,
                       public questsEvents::IEventsButtonView {
public:
    explicit HomeView(Ref<ui::home_screen> clip) : clip_(std::move(clip)) {}

    ui::home_screen& clip() const { return *clip_; }

    std::string screenName() const override { return "home"; }
    DisplayObject* screenRoot() override { return clip_->clip(); }
    Container* windowsContainer() override { return clip_->windows(); }
    ClipBinding* clipBinding() override { return clip_.get(); }

    TopPanels topPanels() const override { return TopPanels::of(*clip_); }
    bool defaultProfileProgressVisible() const override { return true; }

    assets::ITextField* level() const override { return clip_->level(); }
    assets::LabeledLayoutGroup* levelFace() const override { return clip_->levelFace(); }

    DisplayObject* coinsRewardHint() const override { return clip_->coinsRewardHint(); }
    DisplayObject* coinsRewardTextContainer() const override {
        return clip_->coinsRewardTextContainer();
    }
    assets::ITextField* coinsRewardText() const override { return clip_->coinsRewardText(); }

    Button* diaryButton() const override { return clip_->diary_button(); }
    DisplayObject* diaryNotifyIcon() const override { return clip_->diary_notify_icon(); }
    DisplayObject* diaryButtonContainer() const override { return clip_->diary_button_container(); }
    Button* achievementsButton() const override { return clip_->achievementsButton(); }
    FrameClip* achievementsNotifyIcon() const override { return clip_->achievementsNotifyIcon(); }
    DisplayObject* achievementsButtonContainer() const override {
        return clip_->achievementsButtonContainer();
    }

    Button* eventButton() const override { return clip_->eventButton(); }
    Container* eventIconContainer() const override { return clip_->eventIconContainer(); }
    DisplayObject* eventNotifyIcon() const override { return clip_->eventNotifyIcon(); }
    FrameClip* eventAlarmIcon() const override { return clip_->eventAlarmIcon(); }

private:
    const Ref<ui::home_screen> clip_;
};

/// Answers its buttons, lets the pet live, and keeps the meadow as large as the screen.
class HomeMediator final : public Mediator,
                           public IResolutionReciever,
                           public module::display::flyaway::IFlyAwayTarget {
public:
    explicit HomeMediator(Inject in)
        : view_(in),
          play_(in),
          resolution_(in),
          animations_(in),
          clock_(in),
          settings_(in),
          levels_(in),
          targets_(in) {}
    void init() override;

    void updateResolution(const Resolution& resolution) override;

    /// What goes into the inventory flies to the play button.
    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override {
        return view_->clip().play();
    }
    void flyAwayItemReceived(const std::string&) override {}

private:
    Ref<HomeView> view_;
    Ref<notify::NtfGameButtonClicked> play_;
    Ref<IScreenResolution> resolution_;
    Ref<model::displayAnimation::IDisplayAnimationsFactory> animations_;
    Ref<Clock> clock_;
    Ref<ISettingsWindow> settings_;
    Ref<model::gameLevels::IGameLevels> levels_;
    Ref<module::display::flyaway::NtfRequestFlyAwayTarget> targets_;
};

}  // namespace view
