#include "home/model/decor/decor_places.h"

#include <algorithm>
#include <array>

namespace model::decor {
namespace {

/// The first area is a little smaller than the border, at its outer edges, and leaves the bush and
/// the pet free: beside the house it begins at `bush`, and `path` is the lower right corner of the
/// gap in the middle.
Polygon band(double right, double left, double bottom, double bush, const Point& path) {
    return {{{-path.x, path.y}, {path.x, path.y}, {300, 555},      {300, 415},   {500, 355},
             {500, bush},       {900, bush - 10}, {1030, 185},     {right, 235}, {right, 675},
             {1240, 675},       {1240, bottom},   {-1240, bottom}, {-1240, 675}, {left, 675},
             {left, 181},       {-1090, 85},      {-800, 159},     {-660, 155},  {-600, 355},
             {-300, 415},       {-300, 555}}};
}

const Polygon& firstArea() {
    static const Polygon area = band(1340, -1340, 775, 355, {220, 775});
    return area;
}

/// The first area in fields, and how many things stand on each.
class Fields {
public:
    explicit Fields(const std::vector<Point>& taken) {
        for (int i = 0; i < COLUMNS * ROWS; ++i) fields_[size_t(i)] = {i % COLUMNS, i / COLUMNS, 0};
        for (const Point& place : taken) {
            const int column = std::clamp(int((place.x - LEFT) / WIDTH), 0, COLUMNS - 1);
            const int row = std::clamp(int(place.y / HEIGHT), 0, ROWS - 1);
            ++fields_[size_t(row * COLUMNS + column)].things;
        }
        std::ranges::stable_sort(fields_, {}, &Field::things);
    }

    /// Field 0 is the emptiest one.
    int thingsOn(size_t number) const { return fields_[number].things; }
    /// A random place on a field.
    Point placeOn(size_t number, Random& random) const {
        const Field& field = fields_[number];
        return {(field.column + random.next() / 1.5) * WIDTH + LEFT,
                (field.row + random.next()) * HEIGHT};
    }

private:
    struct Field {
        int column, row, things;
    };

    static constexpr int COLUMNS = 6, ROWS = 4;
    static constexpr double LEFT = -1340;
    static constexpr double WIDTH = 2930.0 / COLUMNS, HEIGHT = 850.0 / ROWS;

    std::array<Field, size_t(COLUMNS* ROWS)> fields_;
};

}  // namespace

const Polygon& movableBorder() {
    static const Polygon border = band(1540, -1540, 875, 185, {0, 605});
    return border;
}

bool isWithinBorder(const Point& place) {
    for (const double x : {0, -1, 1}) {
        for (const double y : {0, -1, 1}) {
            if (movableBorder().contains(place + Point{x, y})) return true;
        }
    }
    return false;
}

Point placeWithin(const Polygon& border, Random& random) {
    const Rectangle box = border.bounds();
    for (;;) {
        const Point place{box.x + random.next() * box.width, box.y + random.next() * box.height};
        if (border.contains(place)) return place;
    }
}

bool isGoodFirstPlace(const Point& place) {
    return firstArea().contains(place);
}

Point findFirstPlace(const std::vector<Point>& taken, Random& random) {
    constexpr size_t EMPTIEST = 15;
    constexpr int DRAWS = 3;
    // The home screen's lower buttons begin there, wherever the scene is scrolled.
    constexpr double BUTTONS = 450;
    constexpr int CROWDED = 2;
    const Fields fields(taken);
    std::vector<Point> places, clear;
    for (int draw = 0; draw < DRAWS && clear.empty(); ++draw) {
        for (size_t i = 0; i < EMPTIEST; ++i) {
            const Point place = fields.placeOn(i, random);
            if (!isGoodFirstPlace(place)) continue;
            places.push_back(place);
            if (place.y < BUTTONS && fields.thingsOn(i) < CROWDED) clear.push_back(place);
        }
    }
    if (places.empty()) return placeWithin(firstArea(), random);
    if (!clear.empty()) places = clear;
    return places[size_t(random.below(int(places.size())))];
}

}  // namespace model::decor
