#pragma once

#include "utils/enum.h"
#include "utils/package.h"

namespace config {

/// What the program runs as.
class ApplicationMode final : public Enum<ApplicationMode> {
public:
    static Constant NORMAL, MATH3_TEST, MATH3_EDITOR;
    using Enum::Enum;
};
/// The game.
inline ApplicationMode::Constant ApplicationMode::NORMAL = define("normal");
/// Levels and nothing around them.
inline ApplicationMode::Constant ApplicationMode::MATH3_TEST = define("math3_test");
/// The level editor with its bot.
inline ApplicationMode::Constant ApplicationMode::MATH3_EDITOR = define("math3_editor");

}  // namespace config
