#pragma once

#include <functional>
#include <string>

#include "platform/core/error.h"

/// Something that the game's content lacks: a texture, a letter, a sound, a layout. The game goes
/// on with what stands in for it and warns once for each; tests make it an error.
class MissingContent : public Error {
public:
    using Error::Error;

    /// `kind` and `name` as in "texture", "ui_button".
    static void report(const std::string& kind, const std::string& name);

    /// Who is told, once of each thing that is missing. Without anybody the error stream is.
    static void setWarning(std::function<void(const std::string&)> warning);
    /// Makes every report throw.
    static void setStrict(bool strict);
};
