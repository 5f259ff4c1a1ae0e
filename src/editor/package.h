#pragma once

#include "board/package.h"

/// The level editor. It speaks of the board's model without a prefix.
namespace view::match3Editor {
using namespace match3;
}
