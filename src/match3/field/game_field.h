#pragma once

#include <span>
#include <vector>

#include "match3/field/game_cell.h"
#include "match3/level/level_asset.h"

namespace match3 {

/// The board as a rectangle of cells, without any play: what the level editor shows and saves, and
/// what the running board builds on.
class GameField : public virtual Object {
public:
    /// `scope` is the level that is played on it, if any.
    explicit GameField(LevelScope* scope = nullptr) : scope_(scope) {}

    /// Builds the cells, each with its contents, and links the neighbours. The board must be empty.
    virtual void generateCells(const LevelAsset& level);
    /// Gives the same cells new contents, such as `save()` told before.
    virtual void updateCellsFromLevelAsset(std::span<const GameCellAsset> cells);
    /// Empties the board.
    virtual void release();

    int rowCount() const { return rowCount_; }
    int columnCount() const { return columnCount_; }
    /// Row by row from the top, each from the left, holes included.
    std::span<GameCell> gameCells() { return cells_; }
    std::span<const GameCell> gameCells() const { return cells_; }
    /// A cell outside the board is an error.
    GameCell& getCell(int row, int column);
    bool contains(int row, int column) const {
        return row >= 0 && row < rowCount_ && column >= 0 && column < columnCount_;
    }
    bool isRowEmpty(int row) const;
    bool isColumnEmpty(int column) const;

    /// The cells as they are now, as a level file would describe them.
    std::vector<GameCellAsset> save() const;

    LevelScope* scope() const { return scope_; }

    Signal<GameCell&, GameComponent&> componentAdded;
    Signal<GameCell&, GameComponent&> componentRemoved;

private:
    LevelScope* scope_;
    int rowCount_ = 0;
    int columnCount_ = 0;
    std::vector<GameCell> cells_;
};

using IGameField = GameField;

/// The cells at a distance from another one, row by row: the rings in which bombs and bottles
/// spread. Ring 1 is the eight neighbours, ring 2 has twelve cells, ring 3 sixteen.
std::vector<GameCell*> cellsOfRing(const GameCell& center, int ring);

}  // namespace match3
