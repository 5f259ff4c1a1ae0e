/*
 * Fits a screen's events button to the interfaces of the notify panel. EventsPanelNotifyView is at
 * once the column, its single entry and the target for flying items, so calls in these roles end
 * at the same button view. What a fixed button has no use for is answered with constants and empty
 * bodies. The mediator creates the view and connects it with the quests.
 */
#pragma once

#include "datafiles/model/text/text_storage.h"
#include "home/model/panelNotifies/panel_notifies.h"
#include "platform/display/frame_clip.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "screens/view/application/clocks.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsEvents/events_window.h"
#include "story/view/questsEvents/events_button_view.h"

namespace view::questsEvents {

/// The events button as a column with a single icon, which is always there. Its badge rings when
/// something is done.
class EventsPanelNotifyView final : public model::panelNotifies::IPanelNotifyView,
                                    public model::panelNotifies::IPanelNotifyHandle,
                                    public module::display::flyaway::IFlyAwayTarget {
public:
    EventsPanelNotifyView(Ref<IEventsButtonView> view,
                          Ref<module::display::flyaway::NtfRequestFlyAwayTarget> targetWanted,
                          Ref<Clock> clock);
    void init() override;

    /// The button has room for neither a text nor a second icon.
    Ref<model::panelNotifies::IPanelNotifyHandle> display(
        const Ref<model::displayImage::IImage>& image, const Ref<model::text::ITextItem>& text,
        int priority) override;
    // The name is stored in the button alone, so there is no second copy to keep in step.
    const std::string& name() const override { return view_->eventButton()->name(); }
    void setName(const std::string& name) override { view_->eventButton()->setName(name); }
    // Silent until init() has linked the button's click to it.
    Signal<>& notifyClickedSignal() override { return clicked_; }

    // The state is not stored but read back from the icon. Mind the names: notify goes with the
    // alarm icon, and exclamationNotify with the notify icon.
    bool notify() const override { return view_->eventAlarmIcon()->visible(); }
    void setNotify(bool notify) override { view_->eventAlarmIcon()->setVisible(notify); }
    bool exclamationNotify() const override { return view_->eventNotifyIcon()->visible(); }
    void setExclamationNotify(bool notify) override { view_->eventNotifyIcon()->setVisible(notify); }

    // The setters below are empty, so the answers stay fixed: after setAlarm(true), alarm() is
    // still false.
    bool alarm() const override { return false; }
    void setAlarm(bool) override {}
    void alarmOnce() override {}
    // True without a setter to change it, as init() sets the badge ringing for good.
    bool alarmNotifyIcon() const override { return true; }
    void setAlarmNotifyIcon(bool) override {}
    void alarmNotifyIconOnce() override {}
    bool visible() const override { return true; }
    void setVisible(bool) override {}

    // May be called for several groups, and returns the same handle so that calls can be chained.
    IPanelNotifyHandle& addFlyAwayTarget(const std::string& group) override;
    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override {
        return view_->eventButton();
    }
    void flyAwayItemReceived(const std::string&) override {}

    // Handle and view are the same object, so releasing the handle ends the view as well.
    void release() override { destroy(); }

private:
    const Ref<IEventsButtonView> view_;
    const Ref<module::display::flyaway::NtfRequestFlyAwayTarget> targetWanted_;
    const Ref<Clock> clock_;
    Signal<> clicked_;
};

/// Lets the events button stand for the quest of the story that runs, or else for the one to come.
class QuestsEventsNotifyMediator final : public Mediator {
public:
    explicit QuestsEventsNotifyMediator(Inject in);
    void init() override;

private:
    // Throws if the bunch has no quests.
    Ref<model::quests::IQuest> futureQuest() const;

    // Not owned: futureQuest() uses it long after init(), so it has to outlive the mediator.
    Injector& injector_;
    Ref<IEventsButtonView> view_;
    Ref<model::quests::QuestBunchAssetsList> bunches_;
    Ref<model::quests::IClosedQuestsList> closed_;
};

}  // namespace view::questsEvents
