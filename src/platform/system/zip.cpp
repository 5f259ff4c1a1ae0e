/*
 * Opens a zip archive read-only, lists its entries once in the constructor and unpacks single
 * entries on request. The constructor stores the entries in the library's own order, so a position
 * in `entries_` is also the index that `read` passes to the library. Failures reported by the
 * library are turned into `DataError`.
 */
#include "platform/system/zip.h"

#include <zip.h>

#include <array>

#include "platform/core/error.h"
#include "platform/system/file.h"

// `zip_discard` closes the handle without writing anything back.
ZipArchive::ZipArchive(const std::string& path) : archive_(nullptr, &zip_discard) {
    int code = 0;
    archive_.reset(zip_open(path.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, &code));
    if (!archive_) throw DataError("Can't open the archive " + path);
    const zip_int64_t count = zip_get_num_entries(archive_.get(), 0);
    for (zip_int64_t i = 0; i < count; ++i) {
        zip_stat_t info;
        if (zip_stat_index(archive_.get(), static_cast<zip_uint64_t>(i), 0, &info) != 0) {
            throw DataError("The archive " + path + " is damaged");
        }
        const std::string name = info.name;
        if (File::leadsOut(name))
            throw DataError("The archive " + path + " leads out of its folder: " + name);
        entries_.push_back({name, name.ends_with('/'), static_cast<size_t>(info.size)});
    }
}

Bytes ZipArchive::read(size_t index, size_t maxBytes) const {
    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(
        zip_fopen_index(archive_.get(), index, 0), &zip_fclose);
    if (!file) throw DataError("Can't unpack " + entries_.at(index).name);
    Bytes bytes;
    std::array<uint8_t, 65536> buffer;
    while (true) {
        const zip_int64_t count = zip_fread(file.get(), buffer.data(), buffer.size());
        if (count < 0) throw DataError("Can't unpack " + entries_.at(index).name);
        if (count == 0) return bytes;
        // `bytes.size()` never exceeds `maxBytes`, so the subtraction can't wrap. With a limit of
        // 100000 and 65536 bytes read, a next chunk of up to 34464 is still accepted.
        if (static_cast<size_t>(count) > maxBytes - bytes.size()) {
            throw DataError(entries_.at(index).name + " is too large");
        }
        bytes.insert(bytes.end(), buffer.begin(), buffer.begin() + count);
    }
}
