#pragma once

#include <string>

#include "platform/core/context.h"
#include "screens/model/displayImage/image.h"
#include "utils/package.h"

namespace model::text {
class ITextItem;
}

// The two columns of icons at the sides of the home screen: what waits for the player. A module
// binds a mediator to `IPanelNotifyView`, behind `IsLeftPanel` or `IsRightPanel`.

namespace model::panelNotifies {

/// An icon in a column. `release()` takes it away.
class IPanelNotifyHandle : public virtual ISuspended {
public:
    /// Clicks, but not while it grows or shrinks.
    virtual Signal<>& notifyClickedSignal() = 0;

    /// Whether its picture wriggles.
    virtual bool alarm() const = 0;
    virtual void setAlarm(bool alarm) = 0;
    /// Lets the picture wriggle once, from the beginning, as soon as the player sees the icon: no
    /// clouds, no window.
    virtual void alarmOnce() = 0;
    /// The same for the badge that says that something is done.
    virtual bool alarmNotifyIcon() const = 0;
    virtual void setAlarmNotifyIcon(bool alarm) = 0;
    virtual void alarmNotifyIconOnce() = 0;

    /// The badge that says that something is done.
    virtual bool notify() const = 0;
    virtual void setNotify(bool notify) = 0;
    /// The badge that says that there is something new.
    virtual bool exclamationNotify() const = 0;
    virtual void setExclamationNotify(bool notify) = 0;

    /// By this the tutorial finds it.
    virtual const std::string& name() const = 0;
    virtual void setName(const std::string& name) = 0;
    /// A hidden one takes no room.
    virtual bool visible() const = 0;
    virtual void setVisible(bool visible) = 0;

    /// What flies to that group lands here. Gives the handle itself, for further calls.
    virtual IPanelNotifyHandle& addFlyAwayTarget(const std::string& group) = 0;
};

class IPanelNotifyView : public virtual Object {
public:
    /// "left" or "right".
    virtual const std::string& name() const = 0;
    /// Adds an icon. Those of a higher priority stand higher.
    virtual Ref<IPanelNotifyHandle> display(const Ref<displayImage::IImage>& image,
                                            const Ref<text::ITextItem>& text = nullptr,
                                            int priority = 0) = 0;
};

class IsLeftPanel final : public Guard {
public:
    explicit IsLeftPanel(Inject in) : panel_(in) {}
    bool approve() override { return panel_->name() == "left"; }

private:
    Ref<IPanelNotifyView> panel_;
};

class IsRightPanel final : public Guard {
public:
    explicit IsRightPanel(Inject in) : panel_(in) {}
    bool approve() override { return panel_->name() == "right"; }

private:
    Ref<IPanelNotifyView> panel_;
};

}  // namespace model::panelNotifies
