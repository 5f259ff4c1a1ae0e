#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "board/field/game_field_mediator.h"
#include "board/notify/game/game_signals.h"
#include "match3/components/game_component_type.h"
#include "match3/core/cell_position.h"
#include "match3/field/move_variant.h"
#include "screens/model/tutorialHand/tutorial_hand.h"
#include "screens/utils/curves/curve.h"

namespace view::games {

/// One thing that a lesson on the board does. It shows a move, which the player has to make, or it
/// tells whoever guides the lesson how far it is.
struct GameFieldTutorialItem {
    /// Two cells to swap, or twice the same one: to tap, or to hit with the armed booster.
    CellPosition from = {};
    CellPosition to = {};
    /// The swap makes a match, whose cells stay lit.
    bool matches = true;
    /// The player may begin with either cell.
    bool canMoveBoth = true;
    /// How the move is pointed at when it isn't a match.
    std::optional<DestroyerType> destroyerType = std::nullopt;
    /// Objects of this kind that the match hits stay lit, too.
    std::optional<GameComponentType> lit = std::nullopt;

    /// In place of the two cells: the first blender and a neighbour with which it can change
    /// places.
    bool blender = false;
    /// In place of a move: the text of the signal.
    std::string signal = {};
};

/// Teaches moves on the board of the level that is open, one after another. All cells but those
/// that matter become dark, only those of the move take touches, and a hand shows what to do. A
/// move of the player's ends with its last animation; then the next item follows.
///
/// A board on which a move can't be made as it is written ends the lesson: the signals that are
/// left are sent, and the player is free. It also ends with the level.
class GameFieldTutorial final : public virtual Object {
public:
    GameFieldTutorial(Inject in, std::vector<GameFieldTutorialItem> items);
    void init() override;

    /// Ends the lesson where it is: the board lights up and is the player's. Nobody is told.
    void breakOff();

protected:
    void onDestroy() override;

private:
    /// The move that the player is to make.
    struct Shown {
        MoveVariant move;
        /// Where the hand sets out, and where it goes.
        GameCell* first;
        GameCell* other;
        bool canMoveBoth;
        std::vector<GameCell*> lit;

        bool oneCell() const { return first == other; }
        bool startsOn(const GameCell& cell) const {
            return &cell == first || (canMoveBoth && &cell == other);
        }
    };

    void next();
    void tell(const std::string& signal);
    std::optional<Shown> find(const GameFieldTutorialItem& item) const;
    bool canBeHit(GameCell& cell) const;
    std::optional<Shown> findBlender(const GameFieldTutorialItem& item) const;
    void show(const Shown& shown);
    void pointAt(const GameCell& from, const GameCell& to);
    void darken(std::vector<GameCellView*> cells, bool dark, std::function<void()> then = {});
    void lightUp(std::function<void()> then = {});

    void onCellTouched(GameCell& cell);
    void onCellMoved(GameCell& cell, double x, double y);
    /// The player has made the move: the board is his again, and plays it.
    void letGo();
    void swap(GameCell& target, GameCell& active);

    Match3Signals& signals_;
    const Ref<LevelScope> level_;
    const Ref<GameFieldMediator> board_;
    const Ref<notify::NtfGameFieldTutorialItemRequest> told_;
    const Ref<ActivePowerupSelector> boosters_;
    const Ref<model::tutorialHand::ITutorialHand> hands_;

    std::deque<GameFieldTutorialItem> items_;
    std::optional<Shown> shown_;
    Ref<ISuspended> hold_;
    std::vector<GameCellView*> dark_;
    Ref<IAnimation> veil_;
    Ref<model::tutorialHand::IHandHandle> hand_;
    const Ref<Linear> path_ = make<Linear>();
    /// Keeps the lesson alive: whoever began it may be through before the board is.
    Ref<GameFieldTutorial> self_;
};

}  // namespace view::games
