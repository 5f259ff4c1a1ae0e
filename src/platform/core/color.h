#pragma once

/// Mixes two colours (0xRRGGBB); the ratio runs from 0, the first, to 1, the second. Mixed by their
/// squares they keep their brightness on the way.
int colorMix(int from, int to, double ratio);
