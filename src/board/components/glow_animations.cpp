/*
 * Sets up looping clips of additive light from the resource manager's frames. The constructors
 * choose the film and, for portals, its direction. After that updateFromComponentParams fits the
 * clip to one object: a thunderbolt gets its angle, a portal its starting frame.
 */
#include "board/components/glow_animations.h"

#include "board/animations/animation_factory.h"
#include "board/field/game_gui_resource_manager.h"

namespace view::games {

GlowAnimation::GlowAnimation(const std::string& film, const std::string& name,
                             IAnimationFactory& factory, bool centred)
    : BaseFrameClip(&factory.clock(), factory.resourceManager().getTextures(film)) {
    setName(name);
    setLoop(true);
    setBlendMode(BlendMode::Additive);
    if (centred) alignPivot();
}

ThunderboltDefaultAnimation::ThunderboltDefaultAnimation(const GameComponentParams& params,
                                                         IAnimationFactory& factory, bool centred)
    : GlowAnimation("game_m3anim_thunderbolt_", std::string(nameOf(params.componentType)), factory,
                    centred) {}

void ThunderboltDefaultAnimation::updateFromComponentParams(const GameComponentParams& params) {
    // The angle is set in both cases, so a clip that has shown a horizontal line turns back to 0
    // for a vertical one.
    setRotation(params.thunderboltType == ThunderboltType::HORIZONTAL ? std::numbers::pi / 2 : 0);
}

PortalDefaultAnimation::PortalDefaultAnimation(const GameComponentParams& params,
                                               IAnimationFactory& factory, bool centred)
    : GlowAnimation("game_m3anim_portal_ADD_", idOf(params), factory, centred), factory_(factory) {
    if (params.portalType == PortalType::APPEAR) return;
    // One film serves both ends: APPEAR plays it as it is, the other type in reverse order and
    // turned by half a circle.
    reverseFrames();
    setRotation(std::numbers::pi);
}

void PortalDefaultAnimation::updateFromComponentParams(const GameComponentParams&) {
    setCurrentFrame(factory_.random().below(numFrames()));
}

}  // namespace view::games
