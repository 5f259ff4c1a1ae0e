#pragma once

#include "board/animations/component_default_animation.h"

namespace view::games {

/// Light that plays on a board object without end.
class GlowAnimation : public BaseFrameClip, public IComponentDefaultAnimation {
public:
    DisplayObject& displayObject() override { return *this; }

protected:
    GlowAnimation(const std::string& film, const std::string& name, IAnimationFactory& factory,
                  bool centred);
};

/// Arrows along the line that a thunderbolt will clear.
class ThunderboltDefaultAnimation final : public GlowAnimation {
public:
    ThunderboltDefaultAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                                bool centred = true);

    void updateFromComponentParams(const GameComponentParams& params) override;
};

/// Streams out of the one end of a portal, and into the other.
class PortalDefaultAnimation final : public GlowAnimation {
public:
    PortalDefaultAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                           bool centred = true);

    /// No two portals keep in step.
    void updateFromComponentParams(const GameComponentParams& params) override;

private:
    IAnimationFactory& factory_;
};

/// Shows snails and caterpillars the way out. No light, as it lies half on the board's bright
/// frame.
class ExitPointDefaultAnimation final : public GlowAnimation {
public:
    ExitPointDefaultAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                              bool centred = true)
        : GlowAnimation("game_m3anim_exit_", idOf(params), factory, centred) {
        setBlendMode(BlendMode::Normal);
    }
};

}  // namespace view::games
