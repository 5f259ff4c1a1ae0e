/*
 * Packs the visible parts of pictures onto one sheet and writes their positions as XML. Pictures
 * with equal pixels are first tied to one place, and the others are sorted by size and tried on
 * sheets of growing sides. Each trial writes positions into the regions, so pack places them once
 * more at the chosen size before it copies any pixels. writeRegions reads those positions and
 * therefore has to run after pack.
 */
#include "atlas.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <optional>
#include <pugixml.hpp>
#include <stdexcept>
#include <utility>

namespace art {
namespace {

/// Around each picture its outermost pixels are repeated, so that a neighbour never bleeds in when
/// the picture is drawn between pixels or smaller than it is.
constexpr int kBorder = 2;

/// Free space as the list of largest free rectangles, which may overlap.
class FreeSpace {
public:
    FreeSpace(int width, int height) : free_{{0, 0, width, height}} {}

    // Picks the free box in which the shorter leftover side is smallest, and on a tie the one with
    // the smaller longer leftover. For 10 x 10, a box of 15 x 11 leaves (1, 5) and beats one of 12
    // x 30, which leaves (2, 20). Returns nothing when no box is large enough, and the free space
    // then stays as it was.
    std::optional<Box> take(int width, int height) {
        const Box* best = nullptr;
        std::pair<int, int> bestRest{1 << 30, 0};
        for (const auto& box : free_) {
            const int restX = box.width - width, restY = box.height - height;
            if (restX < 0 || restY < 0) continue;
            const std::pair rest{std::min(restX, restY), std::max(restX, restY)};
            if (rest < bestRest) {
                bestRest = rest;
                best = &box;
            }
        }
        if (!best) return {};
        // Copied before the cut, because best points into free_, which cutOut replaces.
        const Box taken{best->x, best->y, width, height};
        cutOut(taken);
        return taken;
    }

private:
    static bool holds(const Box& outer, const Box& inner) {
        return inner.x >= outer.x && inner.y >= outer.y &&
               inner.x + inner.width <= outer.x + outer.width &&
               inner.y + inner.height <= outer.y + outer.height;
    }

    // Replaces each free box that the taken one overlaps by up to four strips around it, each as
    // long as the old box. Taking 10 x 10 from the corner of 32 x 32 leaves 22 x 32 on the right
    // and 32 x 22 below, which share a corner of 22 x 22.
    void cutOut(const Box& taken) {
        std::vector<Box> left, cut;
        for (const auto& box : free_) {
            const int right = box.x + box.width, bottom = box.y + box.height;
            const int takenRight = taken.x + taken.width, takenBottom = taken.y + taken.height;
            // Boxes that merely touch don't overlap and are kept whole.
            if (taken.x >= right || takenRight <= box.x || taken.y >= bottom ||
                takenBottom <= box.y) {
                left.push_back(box);
                continue;
            }
            if (taken.x > box.x) cut.push_back({box.x, box.y, taken.x - box.x, box.height});
            if (takenRight < right) {
                cut.push_back({takenRight, box.y, right - takenRight, box.height});
            }
            if (taken.y > box.y) cut.push_back({box.x, box.y, box.width, taken.y - box.y});
            if (takenBottom < bottom) {
                cut.push_back({box.x, takenBottom, box.width, bottom - takenBottom});
            }
        }
        // Strips inside another box are dropped, so that no free box lies within another.
        // Comparing only with later strips keeps one of two equal ones; earlier strips count
        // through left once they are kept.
        for (std::size_t i = 0; i < cut.size(); ++i) {
            const auto covers = [&](const Box& box) { return holds(box, cut[i]); };
            const auto self = cut.begin() + static_cast<std::ptrdiff_t>(i);
            if (std::none_of(left.begin(), left.end(), covers) &&
                std::none_of(self + 1, cut.end(), covers)) {
                left.push_back(cut[i]);
            }
        }
        free_ = std::move(left);
    }

    std::vector<Box> free_;
};

/// Finds equal pictures, which are common where clips begin and end.
void shareEqualPictures(std::vector<Region>& regions) {
    std::map<std::string, int> known;
    for (std::size_t i = 0; i < regions.size(); ++i) {
        const auto& box = regions[i].visible;
        // The width belongs to the key, since 2 x 3 and 3 x 2 pixels can have the same bytes. The
        // height follows from the length.
        std::string pixels = std::to_string(box.width) + " ";
        for (int y = box.y; y < box.y + box.height; ++y) {
            pixels.append(reinterpret_cast<const char*>(regions[i].picture.row(y) + box.x),
                          static_cast<std::size_t>(box.width) * 4);
        }
        // The first of several equal pictures owns the place, and later ones point straight to it,
        // so there are never chains to follow.
        const auto [entry, isNew] = known.try_emplace(std::move(pixels), static_cast<int>(i));
        if (!isNew) regions[i].sharedWith = entry->second;
    }
}

// Gives up at the first picture that finds no room. The positions set until then remain, and the
// next attempt overwrites them.
bool place(std::vector<Region>& regions, const std::vector<std::size_t>& order, int width,
           int height) {
    FreeSpace space(width, height);
    for (const auto i : order) {
        auto& region = regions[i];
        // Asks for room with the border on both sides: a part of 10 x 6 takes 14 x 10 and lies 2
        // pixels inside it.
        const auto box =
            space.take(region.visible.width + 2 * kBorder, region.visible.height + 2 * kBorder);
        if (!box) return false;
        region.x = box->x + kBorder;
        region.y = box->y + kBorder;
    }
    return true;
}

// Needs a visible part of at least one pixel each way, and a place that leaves room for the
// border.
void copy(const Region& region, Surface& atlas) {
    const auto& from = region.visible;
    // Rows above and below the part repeat its first and last row. As the sides are extended in
    // these rows too, the corners are filled as well.
    for (int y = -kBorder; y < from.height + kBorder; ++y) {
        const auto* source =
            region.picture.row(from.y + std::clamp(y, 0, from.height - 1)) + from.x;
        auto* target = atlas.row(region.y + y) + region.x;
        std::memcpy(target, source, static_cast<std::size_t>(from.width) * 4);
        for (int x = 1; x <= kBorder; ++x) {
            target[-x] = source[0];
            target[from.width - 1 + x] = source[from.width - 1];
        }
    }
}

/// The smallest sheet that holds all pictures, as sides of whole steps: the game unpacks every
/// pixel of it, and keeps it in memory, empty or not.
std::optional<std::pair<int, int>> smallestSheet(std::vector<Region>& regions,
                                                 const std::vector<std::size_t>& order) {
    constexpr int largest = 4096, step = 32;
    // Rounds up to a multiple of the step: 33 becomes 64.
    const auto wholeSteps = [](double length) {
        return static_cast<int>(std::ceil(length / step)) * step;
    };
    double area = 0;
    // Starting from 1 keeps the first width above 0, as the area is divided by it below. An empty
    // list thus gets a sheet of 32 x 32.
    int widest = 1, tallest = 1;
    for (const auto i : order) {
        const int width = regions[i].visible.width + 2 * kBorder;
        const int height = regions[i].visible.height + 2 * kBorder;
        area += 1.0 * width * height;
        widest = std::max(widest, width);
        tallest = std::max(tallest, height);
    }
    std::optional<std::pair<int, int>> best;
    const auto isSmaller = [&](int width, int height) {
        return !best || 1LL * width * height < 1LL * best->first * best->second;
    };
    // Long strips gain nothing.
    const double square = std::sqrt(area);
    // Widths run from about half to twice the side of a square with the same area, but never below
    // the widest picture. An area of 10000 gives 64 to 224. If a picture is wider than 4096, the
    // loop doesn't run and the result is empty.
    const int end = std::min(largest, std::max(wholeSteps(2 * square), wholeSteps(widest)));
    for (int width = wholeSteps(std::max<double>(widest, square / 2)); width <= end;
         width += step) {
        // No height below area / width can be enough, so the search starts there: 10000 / 64 gives
        // 160. The first height that works also ends this loop, since a taller sheet is no longer
        // smaller than the best.
        for (int height = wholeSteps(std::max<double>(tallest, area / width));
             height <= largest && isSmaller(width, height); height += step) {
            if (place(regions, order, width, height)) best = {width, height};
        }
    }
    return best;
}

}  // namespace

Surface pack(std::vector<Region>& regions) {
    shareEqualPictures(regions);
    std::vector<std::size_t> order;
    for (std::size_t i = 0; i < regions.size(); ++i) {
        if (regions[i].sharedWith < 0) order.push_back(i);
    }
    // Pictures with the longest side go first, while the free boxes are still large: 10 x 60 comes
    // before 50 x 50. The stable sort keeps equal ones in their given order, so the same input
    // gives the same sheet.
    std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) {
        const auto& x = regions[a].visible;
        const auto& y = regions[b].visible;
        return std::max(x.width, x.height) > std::max(y.width, y.height);
    });
    const auto size = smallestSheet(regions, order);
    if (!size) throw std::runtime_error("the pictures don't fit into one atlas of 4096 x 4096");
    // The last trial of the search may have been of another size and left its own positions
    // behind. The same order and size give the same places as in the successful trial.
    place(regions, order, size->first, size->second);
    Surface atlas(size->first, size->second);
    for (auto& region : regions) {
        if (region.sharedWith < 0) {
            copy(region, atlas);
        } else {
            const auto& other = regions[static_cast<std::size_t>(region.sharedWith)];
            region.x = other.x;
            region.y = other.y;
        }
    }
    // The pixels were written past cairo, which has to be told before it uses the surface again.
    cairo_surface_mark_dirty(atlas.cairo());
    return atlas;
}

void writeRegions(const std::vector<Region>& regions, const std::string& imageName,
                  const std::filesystem::path& file) {
    pugi::xml_document document;
    auto root = document.append_child("TextureAtlas");
    root.append_attribute("imagePath") = imageName.c_str();
    // Sorts pointers, so the regions themselves keep the order that the sharedWith indices refer
    // to.
    std::vector<const Region*> byName;
    for (const auto& region : regions) byName.push_back(&region);
    std::sort(byName.begin(), byName.end(),
              [](const Region* a, const Region* b) { return a->name < b->name; });
    for (const auto* region : byName) {
        auto entry = root.append_child("SubTexture");
        entry.append_attribute("name") = region->name.c_str();
        // The frame is the untrimmed picture as seen from the visible part, hence the minus: a
        // part that begins 12 pixels from the left gets frameX -12.
        const std::pair<const char*, int> numbers[]{
            {"x", region->x},
            {"y", region->y},
            {"width", region->visible.width},
            {"height", region->visible.height},
            {"frameX", -region->visible.x},
            {"frameY", -region->visible.y},
            {"frameWidth", region->picture.width()},
            {"frameHeight", region->picture.height()},
        };
        for (const auto& [name, value] : numbers) entry.append_attribute(name) = value;
    }
    std::filesystem::create_directories(file.parent_path());
    if (!document.save_file(file.c_str(), "  ")) {
        throw std::runtime_error("cannot write " + file.string());
    }
}

}  // namespace art
