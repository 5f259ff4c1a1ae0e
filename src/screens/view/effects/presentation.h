#pragma once

#include <functional>

#include "platform/display/effects.h"
#include "screens/view/application/clocks.h"

namespace view {

/// Lets something come and go in an animation of its kind. Turned on its way, it goes back from
/// where it stands.
class IPresentation : public virtual ISuspended {
public:
    /// What it is heading for.
    virtual bool visible() const = 0;
    virtual void setVisible(bool visible) = 0;
    /// Shows or hides it; `immediately` leaves out the way.
    virtual void show(bool immediately = false) = 0;
    virtual void hide(bool immediately = false) = 0;

    /// Ends the presentation as soon as it has hidden, and then calls `callback`. So hide it first:
    /// it can't be shown or hidden any more. `removeObject` takes away what was presented, too.
    virtual void releaseOnHide(bool removeObject = false, std::function<void()> callback = {}) = 0;
};

/// What the way in and out looks like. It moves only the shadow: the object keeps its place.
class IPresentationEffect : public virtual Object {
public:
    /// `ratio` 0 is hidden, 1 is in place; `showing` says which way it goes.
    virtual void apply(const DisplayObject& object, DisplayObjectShadow& shadow, double ratio,
                       bool showing) = 0;
};

/// Lets a display object come and go. On the way a shadow stands in for it, and the object itself
/// is invisible. A new presentation shows at once.
class Presentation final : public IPresentation, public IActiveAnimatable {
public:
    Presentation(Ref<IActiveClock> clock, Ref<DisplayObject> object,
                 Ref<IPresentationEffect> effect, double seconds = 0.35);
    void init() override;

    bool visible() const override { return visible_; }
    void setVisible(bool visible) override;
    void show(bool immediately = false) override { head(true, immediately); }
    void hide(bool immediately = false) override { head(false, immediately); }

    /// It also ends when the object leaves the stage before it has hidden.
    void releaseOnHide(bool removeObject = false, std::function<void()> callback = {}) override;
    void release() override;

    bool advanceTime(double seconds) override;

private:
    void head(bool visible, bool immediately);
    void attach();
    void keepRoom(bool keep);
    void applyEffect();
    void arrive();

    const Ref<IActiveClock> clock_;
    Ref<DisplayObject> object_;  // none once it is released
    Ref<IPresentationEffect> effect_;
    const double seconds_;
    Ref<DisplayObjectShadow> shadow_;
    double passed_ = 0;
    bool visible_ = false;
    /// The first frame of a way is long: what comes is being built in it. It doesn't count.
    bool firstFrame_ = false;
    bool releaseOnHide_ = false;
    bool removeObject_ = false;
    std::function<void()> released_;
};

}  // namespace view
