#include "board/animations/hint/next_move_helper.h"

#include <algorithm>
#include <map>

#include "board/animations/hint/hint_animations.h"
#include "board/field/game_field_view.h"
#include "match3/field/match3_game_field.h"

namespace view::games {
namespace {

constexpr double STEP_TIME = 0.6;
constexpr int IDLE_PLAY_COUNT = 3;
constexpr int ENDLESS = 0;

constexpr double WOBBLE_SCALE = 1.2;
constexpr double WOBBLE_ANGLE = std::numbers::pi / 12;

/// Plain matches come first: the player keeps his powerups for when he wants them.
constexpr DestroyerType PRIORITIES[] = {
    DestroyerType::FITTER, DestroyerType::THUNDERBOLT_THUNDERBOLT, DestroyerType::DOUBL_CLICK,
    DestroyerType::BLENDER_ITEM, DestroyerType::BLENDER_THUNDERBOLT_SWAP};

const MoveVariant* matchOfMiddleSize(const std::vector<const MoveVariant*>& matches) {
    std::map<size_t, const MoveVariant*> firstOfSize;
    for (const MoveVariant* move : matches) {
        size_t size = 0;
        for (const FitCells& group : move->fittedCells) size += group->size();
        firstOfSize.emplace(size, move);
    }
    return std::next(firstOfSize.begin(), std::ssize(firstOfSize) / 2)->second;
}

DirectionType directionOf(const GameCell& from, const GameCell& to) {
    return getDirectionByMoveOffset(to.columnIndex() - from.columnIndex(),
                                    to.rowIndex() - from.rowIndex());
}

void putOnTop(DisplayObject& view) {
    if (view.parent()) view.parent()->addChild(&view);
}

}  // namespace

const MoveVariant* NextMoveHelper::chooseMove(const std::vector<MoveVariant>& moves,
                                              Random& random) {
    for (const DestroyerType type : PRIORITIES) {
        std::vector<const MoveVariant*> group;
        for (const MoveVariant& each : moves) {
            if (each.destroyerType == type) group.push_back(&each);
        }
        if (group.empty()) continue;
        if (type == DestroyerType::FITTER) return matchOfMiddleSize(group);
        return group[static_cast<size_t>(random.below(static_cast<int>(group.size())))];
    }
    return moves.empty() ? nullptr : &moves.front();
}

// ---- Showing and clearing.

void NextMoveHelper::showNextMove(Callback onComplete) {
    if (!move_) {
        const std::vector<MoveVariant> moves =
            gameField_.getAllMoveVariants(MoveVariantInfoType::FOR_NEXT_MOVE_HELPER);
        const MoveVariant* chosen = chooseMove(moves, factory_.random());
        if (!chosen) return;
        move_ = *chosen;
    }
    stop();
    onComplete_ = std::move(onComplete);
    animation_ = createHint(IDLE_PLAY_COUNT);
    // The player has found the piece and selected it: one more tap sets it off.
    const bool found =
        move_->destroyerType == DestroyerType::DOUBL_CLICK && move_->fromCell->selected();
    if (!animation_ || found) return;
    showing_ = true;
    animation_->start([self = Weak(this)](ICommand&) {
        if (self) self->finish();
    });
}

void NextMoveHelper::showMoveVariant(const MoveVariant& move, Callback onComplete) {
    stop();
    onComplete_ = std::move(onComplete);
    move_ = move;
    animation_ = createHint(ENDLESS);
    if (animation_) animation_->start();
}

void NextMoveHelper::clearNextMove() {
    if (!std::exchange(move_, std::nullopt)) return;
    stop();
    finish();
}

void NextMoveHelper::stop() {
    showing_ = false;
    if (const Ref<IAnimation> animation = std::exchange(animation_, nullptr)) animation->stop();
}

void NextMoveHelper::finish() {
    showing_ = false;
    if (const Callback call = std::exchange(onComplete_, nullptr)) call();
}

// ---- How each kind of move is shown.

Ref<IAnimation> NextMoveHelper::createHint(int playCount) {
    switch (move_->destroyerType.value_or(DestroyerType::UNDEFINED)) {
        case DestroyerType::FITTER:
            return createMatchHint(playCount);
        case DestroyerType::BOMB:
            return createNudge(GameComponentType::BOMB, playCount);
        case DestroyerType::BOMB_THUNDERBOLT:
        case DestroyerType::THUNDERBOLT_THUNDERBOLT:
            return createNudge(GameComponentType::THUNDERBOLT, playCount);
        case DestroyerType::DOUBL_CLICK:
            return createWobble(GameComponentType::BOMB, playCount);
        case DestroyerType::BLENDER_ITEM:
        case DestroyerType::BLENDER_THUNDERBOLT_SWAP:
            return playCount == ENDLESS ? createNudge(GameComponentType::BLENDER, playCount)
                                        : createWobble(GameComponentType::BLENDER, playCount);
        default:
            return nullptr;
    }
}

Ref<IAnimation> NextMoveHelper::createMatchHint(int playCount) {
    if (move_->fittedCells.empty()) return nullptr;
    // The cells of the match as it will be: one of them is still to be filled.
    std::vector<GameCell*> cells = *move_->fittedCells.front();
    const bool intoFrom = std::ranges::find(cells, move_->fromCell) != cells.end();
    GameCell* gap = intoFrom ? move_->fromCell : move_->toCell;
    movingCell_ = intoFrom ? move_->toCell : move_->fromCell;
    std::ranges::replace(cells, gap, movingCell_);

    GameObjectView* moving = board_.getCellView(*movingCell_).pieceView();
    if (!moving) return nullptr;
    putOnTop(*moving);
    SwapingViews pieces;
    for (const GameCell* each : cells) {
        if (GameObjectView* piece = board_.getCellView(*each).pieceView())
            pieces.emplace_back(piece);
    }
    return factory_.getParallelAnimation(
        {make<ItemBlinkAnimation>(factory_, std::move(pieces), STEP_TIME, playCount),
         make<DirectionMoveAnimation>(factory_, moving, directionOf(*movingCell_, *gap), STEP_TIME,
                                      playCount)});
}

Ref<IAnimation> NextMoveHelper::createNudge(GameComponentType powerup, int playCount) {
    movingCell_ = move_->fromCell;
    GameComponentView* view = bringToFront(powerup);
    if (!view) return nullptr;
    return make<DirectionMoveAnimation>(factory_, view, directionOf(*movingCell_, *move_->toCell),
                                        STEP_TIME, playCount);
}

Ref<IAnimation> NextMoveHelper::createWobble(GameComponentType powerup, int playCount) {
    movingCell_ = move_->fromCell->contains(powerup) ? move_->fromCell : move_->toCell;
    const GameComponentView* view = bringToFront(powerup);
    if (!view || !view->displayObject()) return nullptr;
    return make<ExpandAndRotateAnimation>(factory_, view->displayObject(), WOBBLE_SCALE,
                                          WOBBLE_ANGLE, playCount == ENDLESS);
}

GameComponentView* NextMoveHelper::bringToFront(GameComponentType powerup) {
    GameComponentView* view =
        board_.getCellView(*movingCell_).getComponentViewByName(nameOf(powerup));
    if (view) putOnTop(*view);
    return view;
}

}  // namespace view::games
