#pragma once

#include <functional>
#include <optional>

#include "board/animations/core/animation.h"
#include "match3/field/move_variant.h"
#include "platform/core/random.h"

namespace match3 {
class Match3GameField;
}

namespace view::games {

class GameComponentView;
class GameFieldView;

/// Shows the player a move: to one who is idle a good one, though not the best; in a tutorial the
/// one that it teaches. The move stays the same until it is cleared.
class NextMoveHelper final : public virtual Object {
public:
    using Callback = std::function<void()>;

    NextMoveHelper(Match3GameField& gameField, GameFieldView& board, IAnimationFactory& factory)
        : gameField_(gameField), board_(board), factory_(factory) {}

    /// Points at a move three times. `onComplete` is called when that is over or cleared.
    void showNextMove(Callback onComplete = {});
    /// Points at this move until it is cleared.
    void showMoveVariant(const MoveVariant& move, Callback onComplete = {});
    /// Everything is back in its place at once.
    void clearNextMove();

    /// While `showNextMove` points.
    bool moveVariantShowing() const { return showing_; }
    /// The cell whose piece the last hint asked to move; null before the first.
    GameCell* movingCell() const { return movingCell_; }

    /// Of all moves that a board offers, the one for an idle player.
    static const MoveVariant* chooseMove(const std::vector<MoveVariant>& moves, Random& random);

protected:
    void onDestroy() override { stop(); }

private:
    Ref<IAnimation> createHint(int playCount);
    Ref<IAnimation> createMatchHint(int playCount);
    Ref<IAnimation> createNudge(GameComponentType powerup, int playCount);
    Ref<IAnimation> createWobble(GameComponentType powerup, int playCount);
    GameComponentView* bringToFront(GameComponentType powerup);
    void stop();
    void finish();

    Match3GameField& gameField_;
    GameFieldView& board_;
    IAnimationFactory& factory_;
    std::optional<MoveVariant> move_;
    Ref<IAnimation> animation_;
    GameCell* movingCell_ = nullptr;
    Callback onComplete_;
    bool showing_ = false;
};

using INextMoveHelper = NextMoveHelper;

}  // namespace view::games
