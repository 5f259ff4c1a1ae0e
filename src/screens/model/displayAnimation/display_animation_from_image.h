/*
 * Lets a still image serve wherever an `IDisplayAnimation` is expected. The image is displayed in
 * a container of its own, which is the display object, and readiness is that of the image's
 * loading. A request to play changes nothing on the screen but still returns a state, so that
 * callers can attach their handlers as they would to a moving figure.
 */
#pragma once

#include "screens/model/displayAnimation/animation_state.h"
#include "screens/model/displayImage/image.h"

namespace model::displayAnimation {

/// A still picture where an animated figure is wanted: decor that doesn't move.
class DisplayAnimationFromImage final : public IDisplayAnimation {
public:
    /// `pivot` says which point of the picture stands at the origin.
    DisplayAnimationFromImage(const Ref<displayImage::IImage>& image,
                              const Ref<IPointInRect>& pivot)
        : picture_(image->display(place_.get())->pivot(pivot)) {}

    Ref<ITrigger> ready() const override { return picture_->loaded(); }
    DisplayObject* displayObject() const override { return place_.get(); }

    // One name, so that a caller who picks from the list finds something; `playAnimation` ignores
    // which name it gets.
    std::vector<std::string> animationsList() const override { return {"idle"}; }
    Ref<IAnimationState> playAnimation(const std::string&, bool) override {
        return make<TimeoutAnimationState>();
    }
    Ref<IAnimationState> pushAnimationToStack(const std::string&) override {
        return make<TimeoutAnimationState>();
    }
    void completeCurrentState() override {}
    void play() override {}
    void pause() override {}

    std::vector<std::string> skinsList() const override { return {}; }
    void setSkin(const std::string&) override {}
    std::vector<std::string> getAnimationPoints() const override { return {}; }
    Ref<DisplayPoint> getAnimationPoint(const std::string&) const override { return nullptr; }

    void release() override {
        picture_->release();
        place_->removeFromParent(true);
    }

private:
    // Must stand before `picture_`: members are initialised in this order, and the constructor
    // hands `place_` to `display`.
    const Ref<Container> place_ = make<Container>();
    const Ref<displayImage::IImageHandle> picture_;
};

}  // namespace model::displayAnimation
