#include "services/model/dataStorageOffline/joint_save.h"

#include <algorithm>

#include "platform/core/error.h"

namespace model::dataStorageOffline::jointSave {
namespace {

constexpr const char* GATHERED_MARKERS = "markers.new";
constexpr const char* DECIDED_MARKERS = "markers";

std::optional<uint8_t> indexIn(const File& folder, const File& marker) {
    const File gathered = folder.at(marker.name());
    if (!gathered.exists()) return std::nullopt;
    const Bytes content = gathered.read();
    return content.empty() ? std::nullopt : std::optional(content.front());
}

}  // namespace

void write(const File& storage, const std::vector<Write>& writes) {
    // Place the last save's markers first: until then, those on the disk name the buffers that are
    // overwritten next.
    placeMarkers(storage);
    const File gathered = storage.at(GATHERED_MARKERS);
    for (const File& left : gathered.list()) {
        const auto isItsOwn = [&](const Write& each) {
            return each.target.marker.name() == left.name();
        };
        if (std::ranges::none_of(writes, isItsOwn)) left.remove();
    }
    for (const auto& [target, before, content] : writes) {
        // The gathered marker comes first: it tells that the buffer doesn't count yet.
        gathered.at(target.marker.name()).write(Bytes{target.index});
        target.buffer.write(content);
    }
    gathered.moveTo(storage.at(DECIDED_MARKERS));
    try {
        placeMarkers(storage);
        for (const auto& [target, before, content] : writes) {
            if (!before.exists()) before.write(content);
        }
    } catch (const Error&) {
        // The save is decided: its markers count in that folder, too. The next save moves them, or
        // fails.
    }
}

std::optional<uint8_t> decidedIndex(const File& storage, const File& marker) {
    return indexIn(storage.at(DECIDED_MARKERS), marker);
}

std::optional<uint8_t> undecidedIndex(const File& storage, const File& marker) {
    return indexIn(storage.at(GATHERED_MARKERS), marker);
}

void placeMarkers(const File& storage) {
    const File decided = storage.at(DECIDED_MARKERS);
    for (const File& each : decided.list()) each.moveTo(storage.at(each.name()));
    decided.remove();
}

}  // namespace model::dataStorageOffline::jointSave
