#pragma once

#include "utils/package.h"

namespace match3 {}

/// The board on the screen. Its views and animations speak of the model without a prefix.
namespace view::games {
using namespace match3;
}
