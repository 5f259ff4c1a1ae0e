/*
 * Presents the controls of the home screen through many small interfaces, so that a mediator can
 * work with its own few controls without knowing the whole screen. Nearly all methods just pass on
 * an element of the main clip; the overlay with the food table and the chest is reached through
 * its own accessor. The view takes no decisions and keeps no state beyond its three references.
 * The mediators of the home screen itself use the class directly, under its second name, and read
 * both clips from it.
 */
#pragma once

#include "home/model/panelNotifies/panel_notifies_list_view.h"
#include "home/view/home/intellectual_back_button.h"
#include "home/view/home/play_button_decor_view.h"
#include "home/view/location/location_buttons.h"
#include "home/view/questsTimedChain/timed_quest_progress_place_view.h"
#include "level/view/profile/home_progress.h"
#include "screens/view/location/location_energy_view.h"
#include "screens/view/panels/fullscreen_button.h"
#include "screens/view/profile/profile_progress_view.h"
#include "screens/view/screen/screen_view.h"
#include "shop/view/store/store_button_view.h"
#include "social/view/friends/friends_button_view.h"
#include "story/view/questsEvents/events_button_view.h"
#include "ui/home_gui.h"
#include "ui/home_overlay.h"

namespace view {

/// Where the player is between levels: the scene of a place, and around it the ways to all that
/// there is to do. The view only shows where things are. Each module binds a mediator to the role
/// that it needs.
///
/// A window keeps the panels at the sides in sight by naming this class in its flags
/// (`IWindowWithFlags`); so does a step of the tutorial.
class HomeView final : public IScreenView,
                       public IProfileProgressView,
                       public ILevelView,
                       public ICoinsRewardHintView,
                       public location::ILocationEnergyView,
                       public location::ILocationsButtonView,
                       public store::IStoreButtonView,
                       public questsEvents::IEventsButtonView,
                       public questsTimedChain::ITimedQuestProgressPlaceView,
                       public friends::IFriendsButtonView,
                       public friends::ISocialNetworkButtons,
                       public model::panelNotifies::IPanelNotifiesListView,
                       public IFullscreenButton,
                       public IPlayButtonDecorView,
                       public IIntellectualBackButton {
public:
    // Only stores what it is given; the two clips are still separate until init().
    HomeView(Ref<ui::home_gui> gui, Ref<ui::home_overlay> overlay,
             Ref<model::gameLevels::ILevelsSequence> levels);
    // Puts the overlay into the main clip, so before this call nothing of the overlay is under
    // screenRoot().
    void init() override;

    /// All controls of the screen.
    const ui::home_gui& gui() const { return *gui_; }
    /// What comes in from the lower edge: the table with food, the basket, the chest.
    const ui::home_overlay& overlayClip() const { return *overlay_; }

    // ---- The screen.

    std::string screenName() const override { return "home"; }
    // The root of the overlay too, once init() has run.
    DisplayObject* screenRoot() override { return gui_->clip(); }
    Container* windowsContainer() override { return gui_->windows_container(); }
    // The binding is the main clip's own object, still owned by the view; elements of the overlay
    // aren't looked up through it.
    ClipBinding* clipBinding() override { return gui_.get(); }
    Button* backButton() override { return gui_->back_button(); }
    Container* backButtonIcon() const override { return gui_->back_button_icon(); }
    Button* fullscreenButton() override { return gui_->fullscreen_button(); }

    // ---- What the player has.

    TopPanels topPanels() const override { return TopPanels::of(*gui_); }
    // Also decides about the panels at the sides: HomeBaseMediator asks for it when no window is
    // open, so false would keep them away until a window or the tutorial calls for them.
    bool defaultProfileProgressVisible() const override { return true; }
    location::LocationEnergyPanel locationEnergy() const override {
        // Put together from the main clip at each call, and not kept.
        return location::LocationEnergyPanel::of(*gui_);
    }
    bool energyTouchable() const override { return true; }
    DisplayObject* coinsRewardHint() const override { return gui_->coinsRewardHint(); }
    DisplayObject* coinsRewardTextContainer() const override {
        return gui_->coinsRewardTextContainer();
    }
    assets::ITextField* coinsRewardText() const override { return gui_->coinsRewardText(); }

    // ---- The play button.

    assets::ITextField* level() const override { return gui_->level(); }
    assets::LabeledLayoutGroup* levelFace() const override { return gui_->game_button_face(); }
    // A reference to the view's own member, so it is valid only as long as the view; copy the Ref
    // to keep the sequence longer.
    const Ref<model::gameLevels::ILevelsSequence>& levelsSequence() const override {
        return levels_;
    }
    Container* decorPlace() const override { return gui_->crownsPlace(); }

    // ---- The other ways.

    Button* storeButton() const override { return gui_->store_button(); }
    DisplayObject* storeNotifyIcon() const override { return gui_->store_notify(); }
    // The counterpart of the store button: its scale is 1 during a visit and 0 at home. The back
    // key is tied to the same button while a visit lasts.
    DisplayObject* closeFriendLocationButtonView() const override {
        return gui_->close_friend_location_button();
    }
    Button* locationsButton() const override { return gui_->travel_button(); }
    DisplayObject* locationsNotifyIcon() const override { return gui_->travel_notify(); }
    Button* friendsButton() const override { return gui_->friends_button(); }
    // Made anew from the names of the elements at each call, in the order in which the clip lists
    // them; empty when no name has the prefix.
    std::vector<std::string> socialNetworkButtonsList() const override;
    // Takes a key as given by socialNetworkButtonsList(), without the prefix.
    Button* getSocialNetworkButton(const std::string& key) const override;

    Button* diaryButton() const override { return gui_->diary_button(); }
    DisplayObject* diaryNotifyIcon() const override { return gui_->diary_notify_icon(); }
    DisplayObject* diaryButtonContainer() const override { return gui_->diary_button_container(); }
    Button* achievementsButton() const override { return gui_->achievements_button(); }
    FrameClip* achievementsNotifyIcon() const override { return gui_->achievements_notify_icon(); }
    DisplayObject* achievementsButtonContainer() const override {
        return gui_->achievements_button_container();
    }

    Button* eventButton() const override { return gui_->eventButton(); }
    Container* eventIconContainer() const override { return gui_->eventIconContainer(); }
    DisplayObject* eventNotifyIcon() const override { return gui_->eventNotifyIcon(); }
    FrameClip* eventAlarmIcon() const override { return gui_->eventAlarmIcon(); }
    LayoutGroup* timedChainContainer() const override { return gui_->timed_chain_container(); }

private:
    // Never replaced while the view lives. Mediators rely on it: their callbacks capture the clip
    // by reference, and would be left with a dangling one if it were exchanged.
    const Ref<ui::home_gui> gui_;
    const Ref<ui::home_overlay> overlay_;
    // The same sequence feeds the level resource set up in init() and whoever asks for
    // levelsSequence(), so both show the same levels.
    const Ref<model::gameLevels::ILevelsSequence> levels_;
};
using HomeBaseView = HomeView;

}  // namespace view
