/*
 * Declares the handle by which the model controls one icon in a side column. Much of its state
 * lives in the clip or the animations and is read back from there, such as the badges and alarms;
 * only visibility, the badge's wait and the fly-away groups are kept here. init() has to run
 * before the alarm and zoom methods are used, because it creates the animations behind them.
 */
#pragma once

#include <vector>

#include "home/model/panelNotifies/panel_notifies.h"
#include "home/view/panelNotifies/scale_zoom.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "ui/panel_notify_item.h"

namespace view::panelNotifies {

/// An icon of a column, made of its layout.
class PanelNotifyHandle final : public model::panelNotifies::IPanelNotifyHandle,
                                public module::display::flyaway::IFlyAwayTarget,
                                public IAnimatable {
public:
    PanelNotifyHandle(Inject in, Ref<ui::panel_notify_item> clip,
                      Ref<model::displayImage::IImage> image,
                      const Ref<model::text::ITextItem>& text);
    void init() override;

    Signal<>& notifyClickedSignal() override { return clicked_; }

    // True while the alarm runs. setAlarm() switches it on or off directly, whereas alarmOnce()
    // waits until the icon can be seen.
    bool alarm() const override { return alarm_->enabled(); }
    void setAlarm(bool alarm) override { alarm_->setEnabled(alarm); }
    void alarmOnce() override { ringOnceSeen(alarm_); }
    // The same three controls for the alarm of the badge, which runs apart from that of the
    // picture.
    bool alarmNotifyIcon() const override { return badgeAlarm_->enabled(); }
    void setAlarmNotifyIcon(bool alarm) override { badgeAlarm_->setEnabled(alarm); }
    void alarmNotifyIconOnce() override { ringOnceSeen(badgeAlarm_); }

    bool notify() const override { return clip_->notify()->visible(); }
    void setNotify(bool notify) override;
    bool exclamationNotify() const override { return clip_->excl_notify()->visible(); }
    // Unlike setNotify(), this has no replay to restart: advanceTime() looks only at the other
    // badge.
    void setExclamationNotify(bool notify) override { clip_->excl_notify()->setVisible(notify); }

    const std::string& name() const override { return clip_->buttonContainer()->name(); }
    // The name goes to the button inside the clip, not to the clip itself.
    void setName(const std::string& name) override { clip_->buttonContainer()->setName(name); }
    bool visible() const override { return visible_; }
    void setVisible(bool visible) override;

    IPanelNotifyHandle& addFlyAwayTarget(const std::string& group) override;

    /// For the queue of the screen's tasks.
    Ref<IAsyncQueueTask> scaleOn() const { return zoomOn_; }
    // Const, yet not without effect: it stops a running zoom on.
    Ref<IAsyncQueueTask> scaleOff() const;

    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string& group) override;
    void flyAwayItemReceived(const std::string& group) override;

    /// Plays the badge again every few seconds.
    void advanceTime(double seconds) override;

    // Releasing the handle destroys it, and onDestroy() then removes the icon from the screen.
    void release() override { destroy(); }

protected:
    void onDestroy() override;

private:
    // Whether the group was added by addFlyAwayTarget(); with none added it is false for each
    // group.
    bool takes(const std::string& group) const;
    void ringOnceSeen(const Ref<AlarmAnimation>& alarm);

    Injector& injector_;
    const Ref<ui::panel_notify_item> clip_;
    const Ref<model::displayImage::IImage> image_;
    // Dispatched by the button, except while a zoom is running.
    Signal<> clicked_;
    bool visible_ = true;
    // Seconds until the badge may play again; at or below 0 it plays on the next tick if it is
    // visible.
    double untilBadgePlays_ = 0;
    std::vector<std::string> flyAwayGroups_;

    // Null until init(). They act on different parts: the picture, the badge, the inner container
    // and, for both zooms, the whole clip.
    Ref<AlarmAnimation> alarm_;
    Ref<AlarmAnimation> badgeAlarm_;
    Ref<FlyAwayTargetDropAnimation> bump_;
    Ref<ScaleZoomOnAnimation> zoomOn_;
    Ref<ScaleZoomOffAnimation> zoomOff_;
};

}  // namespace view::panelNotifies
