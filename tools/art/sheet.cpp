/*
 * Lays pictures out in rows on one sheet, with their names below if wanted. A first pass computes
 * a place for each entry, because the sheet's height is known only after the last row; a second
 * pass draws entry i at places[i]. A grey sheet is made by painting over the finished drawing.
 */
#include "sheet.h"

#include <algorithm>

namespace art {
namespace {

constexpr int kGap = 10;
constexpr int kNameHeight = 16;

// The upper left corner and the size of the picture after scaling, in sheet pixels.
struct Placed {
    double x, y, scale, width, height;
};

}  // namespace

Surface contactSheet(const std::vector<SheetEntry>& entries, const SheetStyle& style) {
    std::vector<Placed> places;
    const int nameHeight = style.names ? kNameHeight : 0;
    double x = kGap, y = kGap, rowHeight = 0;
    for (const auto& entry : entries) {
        const double size = std::max(entry.picture.width(), entry.picture.height());
        // Only shrinks: with a largest side of 320, a 640 by 200 picture gets 0.5 and a small one
        // stays at 1. Zero means no limit.
        const double fit = style.largest ? std::min(1.0, style.largest / size) : 1.0;
        const double scale = fit * style.scale;
        const double width = entry.picture.width() * scale, height = entry.picture.height() * scale;
        const double column = std::max(width, style.names ? 100.0 : 0.0);
        // The first picture of a row never wraps, however wide, since a new row would give it no
        // more room.
        if (x + column + kGap > style.width && x > kGap) {
            x = kGap;
            y += rowHeight + kGap;
            rowHeight = 0;
        }
        places.push_back({x + (column - width) / 2, y, scale, width, height});
        x += column + kGap;
        rowHeight = std::max(rowHeight, height + nameHeight);
    }
    // The loop adds a row's height only when the next row starts, so the last one is added here.
    Surface sheet(style.width, static_cast<int>(y + rowHeight + kGap));
    const Pen pen(sheet);
    cairo_set_source_rgb(pen, 0.66, 0.73, 0.84);
    cairo_paint(pen);
    cairo_select_font_face(pen, "Comfortaa", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    for (std::size_t i = 0; i < entries.size(); ++i) {
        const auto& place = places[i];
        cairo_save(pen);
        cairo_translate(pen, place.x, place.y);
        cairo_scale(pen, place.scale, place.scale);
        cairo_set_source_surface(pen, entries[i].picture.cairo(), 0, 0);
        cairo_paint(pen);
        cairo_restore(pen);
        if (!style.names) continue;
        auto name = entries[i].name;
        for (const auto* prefix : {"game_match3_", "game_m3anim_"}) {
            // Both prefixes are 12 characters long.
            if (name.starts_with(prefix)) name.erase(0, 12);
        }
        cairo_set_font_size(pen, 11);
        cairo_text_extents_t extents;
        cairo_text_extents(pen, name.c_str(), &extents);
        const double column = std::max(place.width, 100.0);
        // A name 150 wide over a column of 100 is set at 11 * 100 / 150, about 7.3, then measured
        // again for centring.
        if (extents.width > column) cairo_set_font_size(pen, 11 * column / extents.width);
        cairo_text_extents(pen, name.c_str(), &extents);
        cairo_set_source_rgb(pen, 0.14, 0.18, 0.3);
        cairo_move_to(pen, place.x + (place.width - extents.width) / 2,
                      place.y + place.height + 12);
        cairo_show_text(pen, name.c_str());
    }
    if (style.grey) {
        // Takes the saturation of the grey source, which is none, and keeps the brightness below.
        // It must come last to reach the names too.
        cairo_set_operator(pen, CAIRO_OPERATOR_HSL_SATURATION);
        cairo_set_source_rgb(pen, 0.5, 0.5, 0.5);
        cairo_paint(pen);
    }
    return sheet;
}

}  // namespace art
