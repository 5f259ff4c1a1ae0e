#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "platform/system/file.h"
#include "services/utils/io/fs_double_buffer.h"

/// Writes several double buffers so that all of them change or none. Their new markers are gathered
/// in a folder, and the moment in which that gets another name decides the save. The files are told
/// of in docs/formats.md, "Tables".
namespace model::dataStorageOffline::jointSave {

struct Write {
    utils::FsDoubleBuffer::Target target;
    /// The file that has counted so far. If it is missing, as before the first save, it gets the
    /// content, too: a table never depends on a single file.
    File before;
    Bytes content;
};

/// Throws only when the save wasn't decided, and the old content still counts.
void write(const File& storage, const std::vector<Write>& writes);

/// The buffer that a decided save has chosen, as long as its marker isn't in its place.
std::optional<uint8_t> decidedIndex(const File& storage, const File& marker);
/// The buffer of that marker with which a save has begun that was never decided.
std::optional<uint8_t> undecidedIndex(const File& storage, const File& marker);
/// Moves the markers of a decided save to their places, if there are any.
void placeMarkers(const File& storage);

}  // namespace model::dataStorageOffline::jointSave
