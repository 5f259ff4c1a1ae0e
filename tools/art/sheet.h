#pragma once

#include <string>
#include <vector>

#include "surface.h"

namespace art {

struct SheetEntry {
    std::string name;
    Surface picture;
};

struct SheetStyle {
    double scale = 1;  ///< 0.33 shows what is left of a picture from far away
    int width = 2000;
    int largest = 0;    ///< shrinks pictures to this width and height; 0: leaves them
    bool grey = false;  ///< as colour-blind players judge brightness
    bool names = true;
};

/// Lays pictures out in rows, each with its name below it, on the colour of the board.
Surface contactSheet(const std::vector<SheetEntry>& entries, const SheetStyle& style);

}  // namespace art
