#pragma once

#include "platform/display/clock.h"
#include "screens/model/displayImage/no_image.h"

namespace model::displayImage {

/// A picture that shows while a trigger is true: the badge of an event. Once the trigger has turned
/// false, or when it was false at the start, the picture stays away.
class ImageWhileTriggered final : public NoImage {
public:
    ImageWhileTriggered(Ref<ITrigger> trigger, Ref<IImage> image)
        : trigger_(std::move(trigger)), image_(std::move(image)) {}

    Ref<IImageHandle> display(Container* place) override;

private:
    const Ref<ITrigger> trigger_;
    const Ref<IImage> image_;
};

/// A picture that pops up out of the origin of its place as soon as it has loaded. It can't be
/// sized or placed.
class ImageWithPresentation final : public NoImage {
public:
    ImageWithPresentation(Ref<IImage> image, Ref<Clock> clock)
        : image_(std::move(image)), clock_(std::move(clock)) {}

    Ref<IImageHandle> display(Container* place) override;
    Ref<ISuspended> preload(Object* owner) override { return image_->preload(owner); }

private:
    const Ref<IImage> image_;
    const Ref<Clock> clock_;
};

}  // namespace model::displayImage
