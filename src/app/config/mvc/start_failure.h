#pragma once

#include <exception>
#include <string>

#include "platform/core/error.h"

namespace config {

/// The player has the game open already. Two would write over each other's progress.
class AlreadyRunning final : public Error {
public:
    using Error::Error;
};

/// What the player is told in his language when the game can't start. Unless he has it open
/// already, the reason follows in English for whoever helps him. Where the texts can't be read
/// either, the reason stands alone.
std::string startFailureText(const std::exception& error);

}  // namespace config
