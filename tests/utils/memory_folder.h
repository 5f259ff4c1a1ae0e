#pragma once

#include <cstdlib>
#include <filesystem>

#include "platform/system/file.h"

namespace utils {

/// A new folder, in memory where the system offers that: hundreds of files are written without
/// waiting for a disk.
inline File makeMemoryFolder() {
    if (std::filesystem::is_directory("/dev/shm")) setenv("TMPDIR", "/dev/shm", 0);
    return File::makeTemporary();
}

}  // namespace utils
