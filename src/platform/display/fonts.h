#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/display/geometry.h"

class GpuTexture;

struct FontFile {
    std::string path;
    /// How much heavier the letters are drawn than the file has them, as a share of the font size.
    double weight = 0;
};

/// The glow around the letters. A weak wide one is soft, a strong narrow one a crisp outline.
struct FontStyle {
    uint32_t glowColor = 0;
    double glowStrength = 0;
    double glowBlur = 0;
};

/// One letter, for a font size of 1: x goes right and y down from where it stands on its line.
struct Glyph {
    /// A picture of distances; null for blanks.
    GpuTexture* picture = nullptr;
    Rectangle source;
    Rectangle place;
    /// From here to the next letter.
    double advance = 0;
};

/// The fonts of the game: one set of letters under several names that differ in their glow. Letters
/// are drawn on demand, from the first file that has them.
class Fonts {
public:
    /// A file that isn't a font is a `DataError`.
    static void setFiles(const std::vector<FontFile>& files);
    static void add(const std::string& name, const FontStyle& style);

    /// A name that nobody added has no glow.
    static const FontStyle& style(const std::string& name);
    /// The reference holds until the files change.
    static const Glyph& glyph(char32_t letter);

    /// For a font size of 1: the height of a line, and where letters stand in it.
    static double lineHeight();
    static double baseline();
    /// How much the distances in the letters' pictures, 0 to 1, change over a length of the font
    /// size.
    static double slope();
};
