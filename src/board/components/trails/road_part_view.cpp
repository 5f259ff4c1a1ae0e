/*
 * Shows a road piece with a texture picked at random from those found under its image's name,
 * using the shared generator where there is no animation factory.
 */
#include "board/components/trails/road_part_view.h"

#include "board/animations/animation_factory.h"

namespace view::games {

void RoadPartView::createImage(bool) {
    addImage(resources().getComponentImage(component().id(), false));
    const FrameClip::Frames variants = resources().getTextures(image()->name());
    Random& chance = animationFactory() ? animationFactory()->random() : Random::shared();
    const int chosen = chance.below(static_cast<int>(variants->size()));
    image()->setTexture((*variants)[static_cast<size_t>(chosen)]);
}

}  // namespace view::games
