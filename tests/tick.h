#pragma once

/// One step of the game, in seconds.
inline constexpr double TICK = 1.0 / 60;
