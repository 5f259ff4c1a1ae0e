/*
 * Runs a single icon at the side of the home screen: picture, text, badges, alarms, zooms and
 * clicks. The constructor fills in the text; init() creates the animations, puts them on the main
 * clock and connects the button and the fly-away requests. The clock then calls advanceTime(),
 * which replays the badge. onDestroy() takes the handle off the clock and its clip out of the
 * column.
 */
#include "home/view/panelNotifies/panel_notify_handle.h"

#include <algorithm>

#include "datafiles/model/text/live_texts.h"
#include "platform/display/frame_clip.h"
#include "screens/model/display/clounds.h"
#include "screens/utils/tween/act.h"
#include "screens/view/application/application_view.h"
#include "utils/errors.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_listener.h"

namespace view::panelNotifies {

using module::display::flyaway::IFlyAwayTargetRequest;
using module::display::flyaway::NtfRequestFlyAwayTarget;

PanelNotifyHandle::PanelNotifyHandle(Inject in, Ref<ui::panel_notify_item> clip,
                                     Ref<model::displayImage::IImage> image,
                                     const Ref<model::text::ITextItem>& text)
    : injector_(in.injector()), clip_(std::move(clip)), image_(std::move(image)) {
    clip_->infoText()->setLocalizableText(text);
    // An icon without text, given as null or as NoText, has its text area shrunk to nothing.
    if (!text || cast<model::text::NoText>(text)) clip_->textPlace()->setScale(0);
}

void PanelNotifyHandle::init() {
    // Pinned by its bottom centre, so a tall picture grows upwards from the same footing.
    hold(image_->display(clip_->imageContainer()))->pivot(PointByRatio::BOTTOM_CENTER);
    // Both badges start hidden, whatever the layout shows.
    setNotify(false);
    setExclamationNotify(false);

    const Ref<ISuspendable>& input = injector_.get<ApplicationView>()->inputSuspender();
    alarm_ = make<AlarmAnimation>(clip_->imageContainer());
    badgeAlarm_ = make<AlarmAnimation>(clip_->notify());
    bump_ = make<FlyAwayTargetDropAnimation>(clip_->innerContainer());
    zoomOn_ = make<ScaleZoomOnAnimation>(clip_->clip(), clip_->excludeGroup(), input);
    zoomOff_ = make<ScaleZoomOffAnimation>(clip_->clip(), clip_->excludeGroup(), input);
    const Ref<Clock> clock = injector_.get<Clock>(MAIN_CLOCK);
    clock->add(this);
    // The badge is itself animated and needs the clock like the animations do. The handles are
    // held, so they end together with this object.
    for (const Ref<IAnimatable>& each :
         {Ref<IAnimatable>(alarm_), Ref<IAnimatable>(badgeAlarm_), Ref<IAnimatable>(bump_),
          Ref<IAnimatable>(zoomOn_), Ref<IAnimatable>(zoomOff_),
          Ref<IAnimatable>(clip_->notify())}) {
        hold(make<SuspendedAnimatable>(clock, each));
    }

    clip_->buttonContainer()->clicked.add(this, [this] {
        // A click during either zoom is ignored, because the icon is then just appearing or going
        // away.
        if (!zoomOn_->enabled() && !zoomOff_->enabled()) clicked_.dispatch();
    });
    // Registers only for groups added by addFlyAwayTarget(). The list is read at each request, so
    // groups added after init() count too.
    injector_.get<NtfRequestFlyAwayTarget>()->add(this, [this](IFlyAwayTargetRequest& request) {
        if (takes(request.flyAwayDropTargetGroup())) request.register_(this);
    });
}

// Waits until the clouds are clear and no window is queued, as the player couldn't see the alarm
// before that.
void PanelNotifyHandle::ringOnceSeen(const Ref<AlarmAnimation>& alarm) {
    const Ref<ITrigger> windows = injector_.get<ApplicationView>()->windowsQueue().hasWindows();
    const Ref<ITrigger> sky = injector_.get<model::display::IClounds>()->clearStatus();
    onTriggered(this, allTrue(sky, notTrue(windows)), [alarm] { alarm->enableOnce(); });
}

void PanelNotifyHandle::setNotify(bool notify) {
    clip_->notify()->setVisible(notify);
    // With the wait at 0 a badge that has just been shown plays at the next tick, not after a
    // pause.
    untilBadgePlays_ = 0;
}

// After each play the wait is set to 5 and runs down by the elapsed seconds: at ticks of 0.5 the
// badge plays again on the tenth. While the badge is hidden the wait goes on falling below zero,
// which does no harm, as setNotify() resets it.
void PanelNotifyHandle::advanceTime(double seconds) {
    constexpr double pause = 5;
    untilBadgePlays_ -= seconds;
    if (untilBadgePlays_ > 0 || !notify()) return;
    clip_->notify()->stop();
    clip_->notify()->play();
    untilBadgePlays_ = pause;
}

// Hiding also sets the scale to 0. The wish is kept in visible_, so that visible() doesn't depend
// on what the zooms do to the clip.
void PanelNotifyHandle::setVisible(bool visible) {
    visible_ = visible;
    clip_->clip()->setScale(visible ? 1 : 0);
    clip_->clip()->setVisible(visible);
}

// Returns the handle itself, so that calls can be chained.
model::panelNotifies::IPanelNotifyHandle& PanelNotifyHandle::addFlyAwayTarget(
    const std::string& group) {
    flyAwayGroups_.push_back(group);
    return *this;
}

// Stops the zoom on at once, when the task is fetched and not when it runs, so the two don't scale
// the same clip against each other.
Ref<IAsyncQueueTask> PanelNotifyHandle::scaleOff() const {
    zoomOn_->stop();
    return zoomOff_;
}

bool PanelNotifyHandle::takes(const std::string& group) const {
    return std::ranges::find(flyAwayGroups_, group) != flyAwayGroups_.end();
}

// Throws for a group that was never added, while flyAwayItemReceived() silently ignores one.
DisplayObject* PanelNotifyHandle::getFlyAwayDisplayObjectTarget(const std::string& group) {
    if (!takes(group)) throw NoMatchError(group);
    return clip_->clip();
}

void PanelNotifyHandle::flyAwayItemReceived(const std::string& group) {
    if (takes(group)) bump_->enableOnce();
}

void PanelNotifyHandle::onDestroy() {
    injector_.get<Clock>(MAIN_CLOCK)->remove(this);
    // The zooms are created in init(), so they are null if the handle is destroyed before that.
    if (zoomOn_) zoomOn_->release();
    if (zoomOff_) zoomOff_->release();
    clip_->clip()->removeFromParent(true);
}

}  // namespace view::panelNotifies
