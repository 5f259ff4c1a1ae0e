/*
 * Makes the ant and, where there are animations, turns it by the rotation of the trail part on its
 * cell; without such a part it stays unturned.
 */
#include "view/games/components/trails/ant_view.h"

#include "model/games/components/trails/ant_trail.h"
#include "model/games/field/game_field.h"
#include "model/games/level/level_scope.h"

namespace view::games {

void AntView::createImage(bool centred) {
    SpecialCellGameComponentView::createImage(centred);
    if (!animationFactory()) return;
    const GameCell& cell = *component().cell();
    const GameObjectTrailPart* part =
        cell.gameField().scope()->get<AntTrailManager>().getTrailPartForCell(cell);
    if (part) ant()->setRotation(part->rotation());
}

}  // namespace view::games
