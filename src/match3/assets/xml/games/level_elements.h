#pragma once

#include "match3/field/game_field.h"
#include "platform/core/encoding/xml.h"

namespace match3 {

// A board as the elements of a level file, as it stands now. `LevelFile` reads them back to the
// same board.

/// A `GameComponent` element.
Ref<XmlElement> getXMLData(const GameComponentParams& object);
/// A `Cell` element with its objects from the bottom.
Ref<XmlElement> getXMLData(const GameCell& cell);
/// A `Level` element with its rows, but without moves, goals and patterns.
Ref<XmlElement> getXMLData(const GameField& field);

}  // namespace match3
