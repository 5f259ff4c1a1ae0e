/*
 * Builds a level's id from its index.
 */
#include "board/model/gameLevels/level_id.h"

namespace model::gameLevels {

std::string ILevelId::id() const {
    std::string number = std::to_string(index());
    // 42 becomes 0042; 12345 stays whole.
    if (number.size() < 4) number.insert(0, 4 - number.size(), '0');
    return "level_" + number;
}

}  // namespace model::gameLevels
