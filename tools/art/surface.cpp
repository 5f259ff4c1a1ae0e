/*
 * Turns SVG text into pixels and looks after pictures from then on: PNG files, the visible part,
 * cutting it out. The text is drawn twice: a rough look at an eighth of the size finds where
 * something is, then only that piece is drawn, at double size unless it is too large, and shrunk
 * into the finished picture. A pixel is one 32-bit number with alpha in its top byte and colours
 * multiplied by it, which only saving undoes. Copies of a surface share their pixels.
 */
#include "surface.h"

#include <librsvg/rsvg.h>
#include <png.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace art {
namespace {

/// Small pictures are drawn at twice their size for finer edges. Those of more pixels than this
/// are not: each filter in them works on a whole sheet of that size.
constexpr int kMostOversampled = 1'000'000;

/// Fainter than this the tail of a soft shadow is not worth its place in an atlas.
constexpr std::uint32_t kFaintest = 3;

/// Red, green, blue and alpha, the colours no longer multiplied by it.
std::array<png_byte, 4> plain(std::uint32_t pixel) {
    const std::uint32_t alpha = pixel >> 24;
    if (alpha == 0) return {};
    const auto colour = [&](int shift) {
        // Half of alpha is added so that the division rounds to the nearest: a colour of 64 under
        // alpha 128 gives (16320 + 64) / 128 = 128.
        return static_cast<png_byte>(((pixel >> shift & 255) * 255 + alpha / 2) / alpha);
    };
    return {colour(16), colour(8), colour(0), static_cast<png_byte>(alpha)};
}

/// An SVG document that can be drawn.
class Document {
public:
    Document(const std::string& svg, const std::string& name)
        : name_(name),
          handle_(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(),
                                            &error_),
                  g_object_unref) {
        if (!handle_ || !rsvg_handle_get_intrinsic_size_in_pixels(handle_.get(), &width, &height)) {
            throw std::runtime_error(name + ": " +
                                     (error_ ? error_->message : "width or height missing"));
        }
    }

    void drawOn(const Surface& to, double across, double down) const {
        GError* error = nullptr;
        const RsvgRectangle place{0, 0, across, down};
        if (!rsvg_handle_render_document(handle_.get(), Pen(to), &place, &error)) {
            throw std::runtime_error(name_ + ": " + error->message);
        }
    }

    double width = 0;
    double height = 0;

private:
    // Only a reference, so the name must live as long as the document.
    const std::string& name_;
    // Has to stand before handle_: members are initialised in this order, and creating the handle
    // writes here on failure.
    GError* error_ = nullptr;
    const std::unique_ptr<RsvgHandle, void (*)(void*)> handle_;
};

/// Filters take as long as their sheet is large, so only the piece of a picture is drawn in which a
/// rough look finds something.
Box pieceWithAll(const Document& document, const Surface& picture) {
    constexpr int kRough = 8;
    const int width = picture.width(), height = picture.height();
    // One more than the division gives, for a width that is no multiple of 8: 100 pixels become
    // 12.5, which need 13 columns.
    const Surface rough(width / kRough + 1, height / kRough + 1);
    document.drawOn(rough, double(width) / kRough, double(height) / kRough);
    const Box seen = visiblePart(rough);
    // visiblePart gives a width of one when it finds nothing, or when the rough picture is only
    // one pixel wide. Neither narrows the search, so everything is drawn.
    if (seen.width == 1) return {0, 0, width, height};
    // One rough pixel more on each side, cut off at the picture's edges, makes up for what the
    // rough look missed. With seen.x 5 and seen.width 4 the piece runs from 32 to 80.
    const int x = std::max(0, (seen.x - 1) * kRough), y = std::max(0, (seen.y - 1) * kRough);
    return {x, y, std::min(width, (seen.x + seen.width + 1) * kRough) - x,
            std::min(height, (seen.y + seen.height + 1) * kRough) - y};
}

}  // namespace

Surface::Surface(int width, int height)
    : surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height),
               cairo_surface_destroy) {
    if (cairo_surface_status(surface_.get()) != CAIRO_STATUS_SUCCESS) {
        throw std::runtime_error("no memory for a picture");
    }
}

Surface Surface::load(const std::filesystem::path& png) {
    Surface surface;
    surface.surface_.reset(cairo_image_surface_create_from_png(png.c_str()), cairo_surface_destroy);
    if (cairo_surface_status(surface.cairo()) != CAIRO_STATUS_SUCCESS) {
        throw std::runtime_error("cannot read " + png.string());
    }
    return surface;
}

int Surface::width() const {
    return cairo_image_surface_get_width(cairo());
}

int Surface::height() const {
    return cairo_image_surface_get_height(cairo());
}

const std::uint32_t* Surface::row(int y) const {
    return const_cast<Surface*>(this)->row(y);
}

std::uint32_t* Surface::row(int y) {
    // Cairo may hold back drawing, which has to reach the memory before it is read directly.
    cairo_surface_flush(cairo());
    auto* data = cairo_image_surface_get_data(cairo());
    return reinterpret_cast<std::uint32_t*>(data + y * cairo_image_surface_get_stride(cairo()));
}

void Surface::save(const std::filesystem::path& file) const {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_set_write_fn(
        png, &out,
        [](png_structp to, png_bytep data, std::size_t size) {
            static_cast<std::ofstream*>(png_get_io_ptr(to))
                ->write(reinterpret_cast<const char*>(data), static_cast<std::streamsize>(size));
        },
        nullptr);
    png_set_IHDR(png, info, static_cast<png_uint_32>(width()), static_cast<png_uint_32>(height()),
                 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
                 PNG_FILTER_TYPE_DEFAULT);
    // Filters would make the file a tenth smaller, and the game takes twice as long to undo them.
    png_set_filter(png, PNG_FILTER_TYPE_DEFAULT, PNG_FILTER_NONE);
    png_set_compression_level(png, 9);
    png_write_info(png, info);
    std::vector<std::array<png_byte, 4>> line(static_cast<std::size_t>(width()));
    for (int y = 0; y < height(); ++y) {
        std::transform(row(y), row(y) + width(), line.begin(), plain);
        png_write_row(png, line.front().data());
    }
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    // Closing writes out what is still buffered, so a full disk shows in the test below. Errors of
    // earlier writes stick to the stream and are found there too.
    out.close();
    if (!out) throw std::runtime_error("cannot write " + file.string());
}

Surface render(const std::string& svg, const std::string& name, double scale) {
    const Document document(svg, name);
    Surface picture(static_cast<int>(std::lround(document.width * scale)),
                    static_cast<int>(std::lround(document.height * scale)));
    const Box piece = pieceWithAll(document, picture);
    const int oversampling = piece.width * piece.height > kMostOversampled ? 1 : 2;
    const Surface large(piece.width * oversampling, piece.height * oversampling);
    std::ostringstream cut;
    // The viewBox counts in the document's own units, so the piece's pixels are divided by the
    // scale: at scale 2, an x of 32 becomes 16. The text is nested as it is, so it must not begin
    // with an XML declaration.
    cut << "<svg xmlns='http://www.w3.org/2000/svg' width='" << large.width() << "' height='"
        << large.height() << "' viewBox='" << piece.x / scale << " " << piece.y / scale << " "
        << piece.width / scale << " " << piece.height / scale << "'>" << svg << "</svg>";
    Document(cut.str(), name).drawOn(large, large.width(), large.height());
    const Pen pen(picture);
    // Moved first, then shrunk: the offset counts in pixels of the picture. The other way round,
    // oversampling would halve it too.
    cairo_translate(pen, piece.x, piece.y);
    cairo_scale(pen, 1.0 / oversampling, 1.0 / oversampling);
    cairo_set_source_surface(pen, large.cairo(), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(pen), CAIRO_FILTER_GOOD);
    cairo_paint(pen);
    return picture;
}

Box visiblePart(const Surface& surface) {
    int left = surface.width(), top = surface.height(), right = -1, bottom = -1;
    for (int y = 0; y < surface.height(); ++y) {
        const auto* row = surface.row(y);
        for (int x = 0; x < surface.width(); ++x) {
            if (row[x] >> 24 < kFaintest) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            top = std::min(top, y);
            bottom = y;
        }
    }
    if (right < 0) return {0, 0, 1, 1};
    // A lone pixel at (5, 7) gives {4, 6, 3, 3}. At (0, 0) there is no room for the rim on two
    // sides, and it gives {0, 0, 2, 2}.
    left = std::max(left - 1, 0);
    top = std::max(top - 1, 0);
    right = std::min(right + 1, surface.width() - 1);
    bottom = std::min(bottom + 1, surface.height() - 1);
    return {left, top, right - left + 1, bottom - top + 1};
}

Surface crop(const Surface& surface, const Box& box) {
    Surface part(box.width, box.height);
    const Pen pen(part);
    // Shifts the source so that the box's corner falls on (0, 0). What the box covers beyond the
    // source stays transparent.
    cairo_set_source_surface(pen, surface.cairo(), -box.x, -box.y);
    cairo_paint(pen);
    return part;
}

}  // namespace art
