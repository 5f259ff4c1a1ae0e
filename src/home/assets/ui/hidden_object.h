#pragma once

#include "screens/assets/ui/image_with_shape.h"
#include "screens/model/tutorial/tutorial_view.h"

namespace assets {

/// A small thing in a scene that the player can find while a quest asks for it. Steps of the
/// tutorial point at it, but never take it away.
class HiddenObject final : public ImageWithShape, public model::tutorial::ITutorialView {
public:
    using ImageWithShape::ImageWithShape;

    const std::string& name() const override { return ImageWithShape::name(); }
    Ref<ISuspended> lockByTutorial() override { return NoSuspended::INSTANCE; }
    Ref<ITrigger> isLockedByTutorial() const override { return StaticTrigger::FALSE; }
    DisplayObject* tutorialDisplayObject() override { return this; }
};

}  // namespace assets
