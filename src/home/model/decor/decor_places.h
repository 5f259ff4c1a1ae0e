#pragma once

#include <vector>

#include "platform/core/random.h"
#include "platform/display/geometry.h"

namespace model::decor {

/// Where in a scene the player may put things: a band before the house with a wing on each side.
/// Places lie in the world's own space.
const Polygon& movableBorder();

/// Whether the player can have put something there. Decor stands on whole units, the nearest of
/// which may lie just outside the border.
bool isWithinBorder(const Point& place);

/// Any place inside the border.
Point placeWithin(const Polygon& border, Random& random);

/// Whether something new stands well enough where it is: the player mustn't have to look for it at
/// the edges.
bool isGoodFirstPlace(const Point& place);

/// A place for something new, where not much stands yet. As long as there is room, no button hides
/// it.
Point findFirstPlace(const std::vector<Point>& taken, Random& random);

}  // namespace model::decor
