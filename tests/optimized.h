#pragma once

/// Long runs have their full size where the game is built as players get it. Unoptimized and under
/// the sanitizers they are some twenty times slower, and play a share.
inline constexpr bool optimized = POMKI_OPTIMIZED;
