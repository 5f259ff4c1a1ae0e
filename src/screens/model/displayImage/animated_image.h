/*
 * Lets an animated character be used through the image interface. `AnimatedImage` holds only what
 * is needed to make one: factory, clock and name. Each `display` makes a new animation and gives
 * it to a new handle, so changing the state of one handle leaves the others as they are.
 */
#pragma once

#include <string>

#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/displayImage/image_container.h"
#include "screens/model/displayImage/no_image.h"

namespace model::displayImage {

/// An animated figure where a picture is wanted. Its states are its animations.
class AnimatedImageHandle final : public ImageHandle {
public:
    /// The figure is released with the handle.
    AnimatedImageHandle(Container* place, Ref<displayAnimation::IDisplayAnimation> animation)
        : ImageHandle(place), animation_(std::move(animation)) {}
    void init() override;

    // False means that nothing was changed, because the figure has no animation of that name at
    // the moment.
    bool setState(const std::string& name) override;

private:
    const Ref<displayAnimation::IDisplayAnimation> animation_;
};

class AnimatedImage final : public TransientImage {
public:
    AnimatedImage(Ref<displayAnimation::IDisplayAnimationsFactory> factory, Ref<Clock> clock,
                  std::string characterName)
        : factory_(std::move(factory)), clock_(std::move(clock)), name_(std::move(characterName)) {}

    Ref<IImageHandle> display(Container* place) override {
        return make<AnimatedImageHandle>(place, factory_->getCharacterWithClock(name_, clock_));
    }
    // The owner isn't used: the files are kept by the returned handle, so the caller has to hold
    // it.
    Ref<ISuspended> preload(Object*) override { return factory_->preloadCharacter(name_); }

private:
    const Ref<displayAnimation::IDisplayAnimationsFactory> factory_;
    const Ref<Clock> clock_;
    const std::string name_;
};

}  // namespace model::displayImage
