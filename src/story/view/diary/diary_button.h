/*
 * Declares a mediator that is also the landing place for flying items: whatever group is asked
 * for, it answers with the diary button of the injected view, so items of different groups end at
 * one spot. Its injected partners stay fixed for its whole life, while the bump effect can be
 * replaced.
 */
#pragma once

#include "home/model/panelNotifies/panel_notifies_list_view.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "screens/view/effects/track_effects.h"
#include "story/model/diaryNotify/diary_notify.h"
#include "story/view/diary/diary_window.h"

namespace view {

/// The diary's button at home. It is there from the first page on, and new pages fly to it.
class PanelNotifyDiaryMediator final : public Mediator,
                                       public module::display::flyaway::IFlyAwayTarget {
public:
    explicit PanelNotifyDiaryMediator(Inject in)
        : view_(in), diaries_(in), unread_(in), open_(in), targets_(in), clock_(in) {}
    void init() override;

    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override {
        return view_->diaryButton();
    }
    void flyAwayItemReceived(const std::string&) override;

private:
    void showButton(bool shown);

    const Ref<model::panelNotifies::IPanelNotifiesListView> view_;
    const Ref<model::diary::IDiaryList> diaries_;
    const Ref<model::diaryNotify::IDiaryNotify> unread_;
    const Ref<NtfRequestDiaryWindow> open_;
    const Ref<module::display::flyaway::NtfRequestFlyAwayTarget> targets_;
    const Ref<Clock> clock_;
    // Null at first, so code that uses it has to allow for no effect yet.
    Ref<TrackEffect> bump_;
};

}  // namespace view
