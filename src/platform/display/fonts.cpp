/*
 * Turns letters of font files into distance pictures that can be drawn sharply at many sizes, and
 * keeps them with the named styles. `Fonts::glyph` looks into the cache first; for a new letter
 * `makeGlyph` finds a face, lets FreeType draw it, has `distancesOf` measure each pixel's way to
 * the edge and puts the result into a shared `LetterPicture`. The faces, glyphs, pictures and
 * styles live in the one `Open`. `setFiles` must come before the first glyph and drops all glyphs
 * made until then. Measures are shares of the font size, not pixels.
 */
#include "platform/display/fonts.h"

#include <epoxy/gl.h>
#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <unordered_map>

#include "platform/core/error.h"
#include "platform/core/missing.h"
#include "platform/display/gpu_texture.h"

namespace {

/// Letters are measured at this size. Distances stay sharp when they are enlarged to twice of it.
constexpr int letterSize = 64;
/// Up to this many pixels from the edge of a letter its picture knows how far it is.
constexpr int reach = 10;

/// A picture of many letters: each pixel tells how far the edge of the next letter is, 0 for
/// `reach` pixels outside and 255 for as many inside.
class LetterPicture final : public GpuTexture {
public:
    LetterPicture() : GpuTexture(side, side), pixels_(size_t{side} * side) {}

    /// Finds room for a letter. False when the picture is full.
    bool place(int width, int height, int& x, int& y) {
        // Letters are set in rows from left to right, and a row is as high as its highest letter.
        // Of letters 60 pixels wide 34 fit into a row (2040 of 2048); the next one opens a new row
        // below.
        if (x_ + width > side) {
            x_ = 0;
            y_ += rowHeight_;
            rowHeight_ = 0;
        }
        if (width > side || y_ + height > side) return false;
        x = x_;
        y = y_;
        x_ += width;
        rowHeight_ = std::max(rowHeight_, height);
        return true;
    }

    void write(int x, int y, int width, int height, const std::vector<uint8_t>& distances) {
        for (int row = 0; row < height; ++row) {
            std::copy_n(&distances[static_cast<size_t>(row * width)], width,
                        &pixels_[static_cast<size_t>((y + row) * side + x)]);
        }
        // Only the span of changed rows is noted, so that several letters written before the next
        // `send` go out together.
        firstNew_ = std::min(firstNew_, y);
        endOfNew_ = std::max(endOfNew_, y + height);
        pixelsChanged();
    }

private:
    static constexpr int side = 2048;

    void send(bool whole) override {
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        if (whole) {
            glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, side, side, 0, GL_RED, GL_UNSIGNED_BYTE,
                         pixels_.data());
            // The texture has only a red channel; reading green, blue and alpha gives the same
            // distance.
            for (const GLenum channel :
                 {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) {
                glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
            }
        } else {
            // Full rows are sent even for a narrow letter, as the rows then follow each other in
            // memory without gaps.
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstNew_, side, endOfNew_ - firstNew_, GL_RED,
                            GL_UNSIGNED_BYTE, &pixels_[static_cast<size_t>(firstNew_ * side)]);
        }
        // An empty span: the next `write` sets both ends through min and max.
        firstNew_ = side;
        endOfNew_ = 0;
    }

    std::vector<uint8_t> pixels_;
    int x_ = 0;
    int y_ = 0;
    int rowHeight_ = 0;
    int firstNew_ = side;
    int endOfNew_ = 0;
};

// ---- From a letter to its distances.

constexpr float far = 1e10f;

/// Squared distances along one line: each pixel gets the least of "value there + way there
/// squared". The parabolas over all pixels are held against each other, and the lowest ones stay.
class Line {
public:
    // `starts_` has one place more for the `far` that closes the last parabola's range.
    explicit Line(size_t longest) : values_(longest), from_(longest), starts_(longest + 1) {}

    void spread(float* first, size_t step, int count) {
        // The results overwrite the same pixels, so the values are copied first.
        for (int i = 0; i < count; ++i) values_[size(i)] = first[size(i) * step];
        int last = 0;
        from_[0] = 0;
        starts_[0] = -far;
        starts_[1] = far;
        for (int i = 1; i < count; ++i) {
            // If the new parabola is lowest from a point at or before the start of the last one,
            // the last is lowest nowhere and is dropped. The first can't be dropped: a meeting
            // point reaches down to about -far / 2, still above its start at -far.
            float start = meeting(i, from_[size(last)]);
            while (start <= starts_[size(last)]) start = meeting(i, from_[size(--last)]);
            from_[size(++last)] = i;
            starts_[size(last)] = start;
            starts_[size(last + 1)] = far;
        }
        // The starts rise from left to right, so `lowest` only moves forward and the whole line
        // takes linear time.
        for (int i = 0, lowest = 0; i < count; ++i) {
            while (starts_[size(lowest + 1)] < static_cast<float>(i)) ++lowest;
            const int from = from_[size(lowest)];
            first[size(i) * step] =
                values_[size(from)] + static_cast<float>((i - from) * (i - from));
        }
    }

private:
    static size_t size(int index) { return static_cast<size_t>(index); }
    // Where the parabolas of a and b cross; the two must differ. With value 0 at both pixels 3 and
    // 0 it is 9 / 6 = 1.5: pixels up to 1 are nearer to 0, those from 2 on to 3.
    float meeting(int a, int b) const {
        return (values_[size(a)] - values_[size(b)] + static_cast<float>(a * a - b * b)) /
               static_cast<float>(2 * (a - b));
    }

    std::vector<float> values_;
    std::vector<int> from_;
    std::vector<float> starts_;
};

/// Each pixel's distance to the letter's edge in pixels, larger inside; the letter is grown by
/// `weight`. The picture is larger than the letter's by `reach` on every side.
std::vector<uint8_t> distancesOf(const FT_Bitmap& letter, double weight) {
    const int width = static_cast<int>(letter.width) + 2 * reach;
    const int height = static_cast<int>(letter.rows) + 2 * reach;
    const size_t count = static_cast<size_t>(width) * static_cast<size_t>(height);
    // Without ink a pixel is outside: its way to the letter is still unknown, and its way out is
    // 0. The empty margin thus gives the `inside` pass something to measure from.
    std::vector<float> outside(count, far), inside(count, 0);
    for (unsigned y = 0; y < letter.rows; ++y) {
        for (unsigned x = 0; x < letter.width; ++x) {
            const float cover =
                static_cast<float>(letter.buffer[y * static_cast<unsigned>(letter.pitch) + x]) /
                255;
            if (cover == 0) continue;
            const size_t i = (y + reach) * static_cast<size_t>(width) + x + reach;
            // Where the edge crosses a pixel, its cover tells how far off the edge is.
            const float toEdge = 0.5f - cover;
            // A cover of 0.25 puts the edge 0.25 pixels away, so `outside` is 0.0625 and `inside`
            // 0; with 0.75 it is the other way round. A full pixel is 0 outside and gets its
            // `inside` from the passes below.
            outside[i] = toEdge > 0 ? toEdge * toEdge : 0;
            inside[i] = cover == 1 ? far : toEdge < 0 ? toEdge * toEdge : 0;
        }
    }
    Line line(static_cast<size_t>(std::max(width, height)));
    // Squared distances can be found along columns first and then along rows: 3 down and 4 across
    // add up to 9 + 16 = 25.
    for (std::vector<float>* distances : {&outside, &inside}) {
        for (int x = 0; x < width; ++x) {
            line.spread(distances->data() + x, static_cast<size_t>(width), height);
        }
        for (int y = 0; y < height; ++y) line.spread(distances->data() + y * width, 1, width);
    }
    std::vector<uint8_t> result(count);
    for (size_t i = 0; i < count; ++i) {
        // One of the roots is near 0, so the difference is positive inside and negative outside.
        // The edge becomes 128, 5 pixels inside 191, and 10 or more 255.
        const double distance = std::sqrt(inside[i]) - std::sqrt(outside[i]) + weight;
        result[i] = static_cast<uint8_t>(
            std::lround(std::clamp(0.5 + distance / (2 * reach), 0.0, 1.0) * 255));
    }
    return result;
}

// ---- The fonts that are open.

struct Face {
    FT_Face face;
    // A share of the font size, by which the letters are made bolder.
    double weight;
};

struct Open {
    std::vector<Face> faces;
    // References to the entries stay valid while others are added. The glyphs point into
    // `pictures`, so both must be cleared together.
    std::unordered_map<char32_t, Glyph> glyphs;
    std::vector<Ref<LetterPicture>> pictures;
    std::map<std::string, FontStyle> styles;
};

Open& open() {
    static Open fonts;
    return fonts;
}

bool isInvisible(char32_t letter) {
    // Control characters, the soft hyphen, zero-width and direction marks, and the like: they get
    // an empty glyph and no report as missing.
    return letter < 0x20 || letter == 0xAD || (letter >= 0x200B && letter <= 0x200F) ||
           letter == 0x2060 || letter == 0xFE0F || letter == 0xFEFF;
}

Glyph makeGlyph(char32_t letter) {
    if (open().faces.empty()) throw Error("There are no fonts to write with");
    Glyph glyph;
    if (isInvisible(letter)) return glyph;

    // The faces are tried in the order of the files, and the first that has the letter wins. If
    // none has it, index 0 of the first face is drawn.
    Face found = open().faces.front();
    FT_UInt index = 0;
    for (const Face& each : open().faces) {
        index = FT_Get_Char_Index(each.face, letter);
        if (index == 0) continue;
        found = each;
        break;
    }
    if (index == 0) {
        char number[16];
        std::snprintf(number, sizeof number, "U+%04X", static_cast<unsigned>(letter));
        MissingContent::report("letter", number);  // the font's empty box stands in for it
    }
    // Hinting would fit the shape to the pixels of this one size, though it is drawn at many;
    // bitmaps within the font have no outline to measure.
    constexpr int how = FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP | FT_LOAD_RENDER;
    if (FT_Load_Glyph(found.face, index, how) != 0) return glyph;

    const FT_GlyphSlot slot = found.face->glyph;
    const double unit = 1.0 / letterSize;
    // FreeType gives this advance in 1/65536 pixels: 32 pixels at size 64 become 0.5.
    glyph.advance = static_cast<double>(slot->linearHoriAdvance) / 65536 * unit;
    // A space ends here: it has an advance but nothing to draw, and isn't widened by the weight.
    if (slot->bitmap.width == 0 || slot->bitmap.rows == 0) return glyph;
    glyph.advance += found.weight;

    // These must be the same sizes that `distancesOf` works out, as `write` reads its result by
    // them.
    const int width = static_cast<int>(slot->bitmap.width) + 2 * reach;
    const int height = static_cast<int>(slot->bitmap.rows) + 2 * reach;
    auto& pictures = open().pictures;
    int x = 0, y = 0;
    // Only the newest picture is tried; the ones before it were already full for some letter.
    if (pictures.empty() || !pictures.back()->place(width, height, x, y)) {
        pictures.push_back(make<LetterPicture>());
        if (!pictures.back()->place(width, height, x, y)) return glyph;
    }
    pictures.back()->write(x, y, width, height,
                           distancesOf(slot->bitmap, found.weight * letterSize));
    glyph.picture = pictures.back().get();
    glyph.source = {1.0 * x, 1.0 * y, 1.0 * width, 1.0 * height};
    // `bitmap_top` counts upwards from the baseline and the place downwards, hence the minus. With
    // left 4 and top 45 the corner is at -6 / 64 and -55 / 64. Half the weight moves the letter to
    // the middle of its wider advance.
    glyph.place = {(slot->bitmap_left - reach) * unit + found.weight / 2,
                   (-slot->bitmap_top - reach) * unit, width * unit, height * unit};
    return glyph;
}

}  // namespace

void Fonts::setFiles(const std::vector<FontFile>& files) {
    // Started once, at the first call; if that throws, the next call tries again.
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) throw Error("FreeType can't be started");
        return made;
    }();
    // The new faces are gathered apart, so a bad file throws before the fonts in use are touched.
    std::vector<Face> faces;
    for (const FontFile& file : files) {
        FT_Face face = nullptr;
        if (FT_New_Face(library, file.path.c_str(), 0, &face) != 0 ||
            FT_Set_Pixel_Sizes(face, 0, letterSize) != 0) {
            throw DataError(file.path + ": not a font");
        }
        faces.push_back({face, file.weight});
    }
    for (const Face& each : open().faces) FT_Done_Face(each.face);
    open().faces = std::move(faces);
    // Glyphs of the old faces would show the wrong letters. References from `glyph` end here,
    // while the styles stay.
    open().glyphs.clear();
    open().pictures.clear();
}

void Fonts::add(const std::string& name, const FontStyle& style) {
    open().styles[name] = style;
}

const FontStyle& Fonts::style(const std::string& name) {
    const auto found = open().styles.find(name);
    if (found != open().styles.end()) return found->second;
    MissingContent::report("font", name);
    // Static, so that the returned reference outlives the call.
    static const FontStyle plain;
    return plain;
}

const Glyph& Fonts::glyph(char32_t letter) {
    const auto found = open().glyphs.find(letter);
    if (found != open().glyphs.end()) return found->second;
    // The empty box for a missing letter is cached too, so the search and its report aren't
    // repeated until the files change. If `makeGlyph` throws, nothing is stored.
    return open().glyphs.emplace(letter, makeGlyph(letter)).first->second;
}

double Fonts::lineHeight() {
    if (open().faces.empty()) return 1;
    const FT_Face face = open().faces.front().face;
    // The descender is negative below the baseline: 800 and -200 of 1000 units give a line height
    // of 1.
    return static_cast<double>(face->ascender - face->descender) / face->units_per_EM;
}

double Fonts::baseline() {
    if (open().faces.empty()) return 1;
    const FT_Face face = open().faces.front().face;
    return static_cast<double>(face->ascender) / face->units_per_EM;
}

double Fonts::slope() {
    // The stored value, taken as 0 to 1, rises over 2 * reach = 20 pixels of a letter 64 high.
    // Over a way of one font size that makes 64 / 20 = 3.2.
    return letterSize / (2.0 * reach);
}
