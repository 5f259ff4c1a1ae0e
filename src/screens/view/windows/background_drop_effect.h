/*
 * Shows an animation in the middle of the screen as a window whose life is tied to the result of
 * another. It follows that master result from init on, and closes itself when the master gets a
 * value. Its own result is held back until then.
 */
#pragma once

#include "screens/model/displayAnimation/display_animation.h"
#include "screens/view/application/layer.h"
#include "screens/view/windows/window_roles.h"
#include "utils/flags/conditional_object_value.h"

namespace view {

/// The sun behind a reward. It is opened just before the reward's window, and nothing closes it but
/// the result of that.
class BackgroundDropEffect final : public virtual IWindow,
                                   public IWindowWithColoredBackground,
                                   public IWindowWithPresentationSound {
public:
    BackgroundDropEffect(Ref<model::displayAnimation::IDisplayAnimation> sun, bool showBackground,
                         ObservableValue<Value>& master)
        : sun_(std::move(sun)), showBackground_(showBackground), master_(&master) {}

    void init() override {
        // A master that is already decided would leave nothing to wait for, so the effect has to
        // be opened before that.
        if (!master_->value().isNone()) throw Error("Master already has value");
        // The hold on the result is taken here, as the handler is made, and let go just before
        // close(), which would otherwise meet a result still held.
        master_->connect(this, [this, stays = result_->suspend(this)] {
            stays->release();
            close();
        });
        const auto centre = make<LayoutGroup>();
        // A group of one by one, centred in the layer, puts the origin of the animation at the
        // centre whatever the animation's size.
        centre->setWidth(1);
        centre->setHeight(1);
        centre->setLayoutData({.centerX = 0, .centerY = 0});
        sun_->displayObject()->setScale(2);
        centre->addChild(sun_->displayObject());
        root_->addChild(centre);
    }

    DisplayObject* windowRoot() override { return root_.get(); }
    // The animation was handed over by the constructor's caller, and is released with the window.
    void destroyWindow() override { sun_->release(); }
    ObservableValue<Value>& windowResult() override { return *result_; }

    bool enabledColoredBackgroundAlpha() const override { return showBackground_; }
    double coloredBackgroundAlpha() const override { return showBackground_ ? 0.3 : 0; }
    std::string windowPresentationSoundName() const override { return "drop_effect_view"; }

private:
    const Ref<model::displayAnimation::IDisplayAnimation> sun_;
    const bool showBackground_;
    const Weak<ObservableValue<Value>> master_;
    const Ref<LayoutGroup> root_ = makeLayer();
    const Ref<SuspendedObjectValue> result_ = make<SuspendedObjectValue>(Value());
};

}  // namespace view
