#pragma once

#include "home/model/interior/interior_assets.h"
#include "screens/model/displayAnimation/display_animations_factory.h"

namespace model::interior {

/// The thing pops up, and shrinks away.
class ScaleEffect final : public Effect {
public:
    Ref<IAsyncResult> show(DisplayObject& object, const EffectScene& scene) override;
    Ref<IAsyncResult> hide(DisplayObject& object, const EffectScene& scene) override;
};

/// The thing fades in and out.
class FlashEffect final : public Effect {
public:
    Ref<IAsyncResult> show(DisplayObject& object, const EffectScene& scene) override;
    Ref<IAsyncResult> hide(DisplayObject& object, const EffectScene& scene) override;
};

/// The thing is there at once. When it goes, the camera glides to it, and it vanishes in a cloud of
/// dust.
class ClearingEffect final : public Effect {
public:
    explicit ClearingEffect(Inject in) : animations_(in) {}
    Ref<IAsyncResult> hide(DisplayObject& object, const EffectScene& scene) override;

private:
    Ref<displayAnimation::IDisplayAnimationsFactory> animations_;
};

}  // namespace model::interior
