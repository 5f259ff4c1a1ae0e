#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/core/encoding/bytes.h"

struct zip;

/// A zip archive, opened for reading. It may be used inside a job, each by one thread at a time.
/// A malformed archive is a `DataError`, and so is one with a path that leads out of its folder.
class ZipArchive {
public:
    struct Entry {
        /// A path inside the archive.
        std::string name;
        bool isFolder;
        size_t size;
    };

    explicit ZipArchive(const std::string& path);

    const std::vector<Entry>& entries() const { return entries_; }

    /// The unpacked content of the entry at that place. More than `maxBytes` are refused, whatever
    /// the archive says about its sizes.
    Bytes read(size_t index, size_t maxBytes) const;

private:
    std::unique_ptr<zip, void (*)(zip*)> archive_;
    std::vector<Entry> entries_;
};
