/*
 * Builds the rectangle of cells from a level, refills or empties it, and turns it back into level
 * data. generateCells has to come first: it makes the cell vector, numbers the cells row by row,
 * fills them and then links neighbours by plain pointers into that same vector. The vector must
 * therefore not be resized while the board is in use, which is why updateCellsFromLevelAsset
 * changes the contents in place.
 */
#include "match3/field/game_field.h"

#include <cstdlib>

namespace match3 {

void GameField::generateCells(const LevelAsset& level) {
    if (level.rowCount > maxBoardSide || level.columnCount > maxBoardSide) {
        throw DataError("The board of " + level.id + " is too large");
    }
    rowCount_ = level.rowCount;
    columnCount_ = level.columnCount;
    // getCell checks row and column but not the size of this vector, so the asset has to list
    // rowCount * columnCount cells.
    cells_ = std::vector<GameCell>(level.cells.size());
    for (size_t i = 0; i < cells_.size(); ++i) {
        const int index = static_cast<int>(i);
        cells_[i].field_ = this;
        cells_[i].index_ = index;
        // With 9 columns, index 20 becomes row 2, column 2; getCell goes the other way with 2 * 9
        // + 2.
        cells_[i].position_ = {index / columnCount_, index % columnCount_};
    }
    // Objects are made before their cells know their neighbours.
    for (size_t i = 0; i < cells_.size(); ++i) cells_[i].updateGameCellFromAsset(level.cells[i]);
    for (GameCell& cell : cells_) {
        for (const Named<DirectionType>& each : Names<DirectionType>::all) {
            const MoveVector step = moveVector(each.value);
            const int row = cell.rowIndex() + step.rows;
            const int column = cell.columnIndex() + step.columns;
            if (contains(row, column)) cell.neighbors_[indexOf(each.value)] = &getCell(row, column);
        }
    }
}

void GameField::updateCellsFromLevelAsset(std::span<const GameCellAsset> cells) {
    // Tested before the first cell changes, so a refused load leaves the board as it was.
    if (cells.size() != cells_.size()) {
        throw DataError("A board of another size can't be loaded into a running one");
    }
    for (size_t i = 0; i < cells_.size(); ++i) cells_[i].updateGameCellFromAsset(cells[i]);
}

void GameField::release() {
    for (GameCell& each : cells_) each.release();
    cells_.clear();
    rowCount_ = 0;
    columnCount_ = 0;
}

GameCell& GameField::getCell(int row, int column) {
    if (!contains(row, column)) {
        throw RangeError(
            format("%s:: Некорректные параметры запрашиваемой ячейки. Ожидался индекс строки в "
                   "диапазоне [%s, %s] и индекс столбца в диапазоне [%s, %s]. Получили: {%s; %s}.",
                   "match3::GameField", 0, rowCount_ - 1, 0, columnCount_ - 1, row, column));
    }
    return cells_[static_cast<size_t>(row * columnCount_ + column)];
}

// Holes don't count as content, and a row outside the board matches no cell, so it is reported as
// empty too.
bool GameField::isRowEmpty(int row) const {
    for (const GameCell& each : cells_) {
        if (each.rowIndex() == row && each.isGameCell()) return false;
    }
    return true;
}

bool GameField::isColumnEmpty(int column) const {
    for (const GameCell& each : cells_) {
        if (each.columnIndex() == column && each.isGameCell()) return false;
    }
    return true;
}

std::vector<GameCell*> cellsOfRing(const GameCell& center, int ring) {
    std::vector<GameCell*> cells;
    GameField& field = center.gameField();
    for (int dr = -ring; dr <= ring; ++dr) {
        for (int dc = -ring; dc <= ring; ++dc) {
            const int r = std::abs(dr) + 1;
            const int c = std::abs(dc) + 1;
            // Adding one to both distances before squaring rounds the corners off. Ring 2 takes
            // sums from 9 to 15: offset (2, 1) gives 9 + 4 = 13 and is in, (2, 2) gives 18 and
            // falls to ring 3, (1, 1) gives 8 and belongs to ring 1.
            const int squared = r * r + c * c;
            if (squared < (ring + 1) * (ring + 1) || squared >= (ring + 2) * (ring + 2)) continue;
            const int row = center.rowIndex() + dr;
            const int column = center.columnIndex() + dc;
            if (field.contains(row, column)) cells.push_back(&field.getCell(row, column));
        }
    }
    return cells;
}

std::vector<GameCellAsset> GameField::save() const {
    std::vector<GameCellAsset> cells;
    cells.reserve(cells_.size());
    for (const GameCell& each : cells_) cells.push_back(each.save());
    return cells;
}

}  // namespace match3
