/*
 * Shows a totem as one picture chosen by its level, and carries it off in two steps when it is
 * destroyed. The animation moves the view's own display object, not a copy, so the view must last
 * as long as the flight. It reports as soon as the clip has been started and doesn't wait for the
 * totem to arrive.
 */
#include "board/components/multicell/totem_view.h"

#include <numbers>

#include "board/components/carry_away.h"
#include "screens/utils/display/change_container.h"

namespace view::games {

void TotemView::createImage(bool) {
    const GameComponentParams& totem = component().params();
    addImage(resources().getComponentImage(format("totem%s", totem.level)));
    spanBlock(*image());
    if (totem.layoutType == LayoutType::VERTICAL) image()->setRotation(std::numbers::pi / 2);
}

void TotemDestroyAnimation::play() {
    addObjectsToRelease();
    DisplayObject& totem = *componentView_->displayObject();
    const Ref<SerialAnimation> steps = factory_.getSerialAnimation();
    steps->addAnimation(&factory_.getTweenAnimation(&totem, 0.5)
                             ->animate(Tween::Rotation, std::numbers::pi / 2)
                             .animate(Tween::Scale, 1.2)
                             .before([&totem, &layer = *factory_.layers().superTop] {
                                 // Done just before the turn begins, so that the totem keeps its
                                 // place under the items during the wait.
                                 changeContainer(&totem, layer);
                             }),
                        3 * IAnimationFactory::destroysTimeInterval);
    // A level 4 totem counts as 4 where the goal counts layers, otherwise as 1.
    const int count = factory_.goalCountsLayers(componentName()) ? component().params().level : 1;
    steps->addAnimation(
        make<FlyToTaskAnimation>(factory_, componentName(), &totem, CurveType::CONCAVE, count),
        0.3);
    playClip(steps);
    report();
}

}  // namespace view::games
