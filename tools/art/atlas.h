#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "surface.h"

namespace art {

/// A picture with its place in an atlas.
struct Region {
    std::string name;
    Surface picture;
    Box visible;          ///< what is left of the picture after trimming
    int x = 0, y = 0;     ///< where that part lies in the atlas
    int sharedWith = -1;  ///< index of an equal picture whose place it uses
};

/// Finds a place for every region on the smallest sheet that holds them all.
/// Throws when even the largest one (4096 x 4096) is too small.
Surface pack(std::vector<Region>& regions);

/// Writes the picture's regions as the game reads them.
void writeRegions(const std::vector<Region>& regions, const std::string& imageName,
                  const std::filesystem::path& file);

}  // namespace art
