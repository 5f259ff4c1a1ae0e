/*
 * Shows how a thunderbolt goes: an item's burst at its cell, with lines of lightning sent out over
 * the board. The shared base makes the line animation before the start, lets a subclass fill it
 * through addLines, and then starts it. Subclasses choose the lines, the sound and the strength of
 * the shake.
 */
#include "board/components/powerups/thunderbolt_destroy_animations.h"

#include "board/components/powerups/bomb_view.h"
#include "board/field/game_cell_view.h"
#include "match3/powerups/thunderbolt.h"

namespace view::games {

using enum DirectionType;

Ref<IAnimation> ThunderboltBaseDestroyAnimation::createDestroyAnimation() {
    return factory_.getItemDestroyFrameClip(component().params().itemType);
}

void WithLineDestroyAnimation::beforeStart() {
    lines_ = make<WithLineAnimation>(factory_, animationContainer());
    // The lines have to be in place before start().
    addLines(*lines_);
    lines_->start();
}

void WithLineDestroyAnimation::release() {
    ThunderboltBaseDestroyAnimation::release();
    // The member is emptied before the lines are released, so a second release finds nothing to
    // do.
    if (lines_) std::exchange(lines_, nullptr)->release();
}

// ---- One line.

void ThunderboltDestroyAnimation::addLines(WithLineAnimation& lines) const {
    // The destroyer that hit this thunderbolt decides its line. Two lines leave the same point in
    // opposite directions.
    const bool vertical =
        static_cast<Thunderbolt&>(component()).getDestroyerTypeAfterDestroy(node_.destroyerType) ==
        DestroyerType::THUNDERBOLT_V;
    lines.addLine(globalPosition(), vertical ? TOP : RIGHT);
    lines.addLine(globalPosition(), vertical ? BOTTOM : LEFT);
}

void ThunderboltDestroyAnimation::dispatchEvent() {
    throwRewardCoin();
    sound(GameEventType::DESTROY, "thunderbolt");
    shakeBoard(1);
}

// ---- Crosses.

void SingleCrossDestroyAnimation::dispatchEvent() {
    sound(GameEventType::DESTROY, "thunderbolt_thunderbolt");
    shakeBoard(2);
}

// The centre bursts as what it is, a thunderbolt or a bomb. It is made here because
// createDestroyAnimation() merely hands it out.
void TripleCrossDestroyAnimation::init() {
    if (component().type() == GameComponentType::THUNDERBOLT) {
        centre_ = make<ThunderboltBaseDestroyAnimation>(node_, target_, *cellView_, factory_);
    } else {
        centre_ = make<BombSimpleDestroyAnimation>(node_, target_, *cellView_, factory_);
    }
}

/// The lines set off from the neighbouring cells, one wave later, where they have a cell to hit.
void TripleCrossDestroyAnimation::addLines(WithLineAnimation& lines) const {
    struct Side {
        DirectionType direction;
        DirectionType from[3];
    };
    // A corner cell starts two lines: TOP_LEFT sends one up and one to the left. Inside the board
    // that makes twelve lines, three to a side.
    constexpr Side SIDES[] = {{TOP, {TOP_LEFT, TOP, TOP_RIGHT}},
                              {RIGHT, {TOP_RIGHT, RIGHT, BOTTOM_RIGHT}},
                              {BOTTOM, {BOTTOM_LEFT, BOTTOM, BOTTOM_RIGHT}},
                              {LEFT, {TOP_LEFT, LEFT, BOTTOM_LEFT}}};
    const GameGuiResourceManager& board = factory_.resourceManager();
    for (const Side& side : SIDES) {
        for (const DirectionType from : side.from) {
            const GameCell* first = node_.cell->getNeighborCell(from, false);
            if (!first) continue;
            // A neighbour that is no game cell still starts a line if a game cell lies farther on
            // that way.
            if (!first->isGameCell() && !first->hasAnyGameCellInDirection(side.direction)) continue;
            // The half leads to the middle of the neighbour: right 1 and down 0 give 1.5 cell
            // widths and 0.5 cell heights in this view's coordinates.
            const auto [right, down] = moveVector(from);
            lines.addLine(componentView_->localToGlobal({(right + 0.5) * board.cellWidth(),
                                                         (down + 0.5) * board.cellHeight()}),
                          side.direction, IAnimationFactory::destroysTimeInterval);
        }
    }
}

void TripleCrossDestroyAnimation::dispatchEvent() {
    sound(GameEventType::DESTROY, "bomb_thunderbolt");
    shakeBoard(3);
}

}  // namespace view::games
