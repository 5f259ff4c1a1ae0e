#pragma once

#include <string>

namespace match3 {

/// A place on the board. Row 0 is at the top, column 0 at the left.
struct CellPosition {
    int rowIndex = 0;
    int columnIndex = 0;

    /// "[3;5]", as saved states name cells.
    std::string id() const {
        return "[" + std::to_string(rowIndex) + ";" + std::to_string(columnIndex) + "]";
    }
    bool operator==(const CellPosition&) const = default;
};

}  // namespace match3
