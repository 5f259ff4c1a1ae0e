#pragma once

#include "utils/package.h"

namespace model::displayAnimation {
class IDisplayAnimation;
}

namespace match3 {}

/// The board on the screen. Its views and animations speak of the model without a prefix.
namespace view::games {
using namespace match3;

class IAnimation;
class CommandAnimationFactory;
using IAnimationFactory = CommandAnimationFactory;
}  // namespace view::games
