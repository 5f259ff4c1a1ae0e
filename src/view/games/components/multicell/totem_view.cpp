/*
 * Shows the picture for the totem's level across its block of cells, and gives a vertical one a
 * quarter turn afterwards.
 */
#include "view/games/components/multicell/totem_view.h"

#include <numbers>

namespace view::games {

void TotemView::createImage(bool) {
    const GameComponentParams& totem = component().params();
    addImage(resources().getComponentImage(format("totem%s", totem.level)));
    spanBlock(*image());
    if (totem.layoutType == LayoutType::VERTICAL) image()->setRotation(std::numbers::pi / 2);
}

}  // namespace view::games
