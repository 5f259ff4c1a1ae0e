#pragma once

#include <exception>
#include <functional>

namespace model::display {

/// What the program does with an error that nothing else handled, once the player has read of it.
/// The container gives it as "fatalAction".
using FatalAction = std::function<void(const std::exception_ptr& error)>;

}  // namespace model::display
