#pragma once

#include <sys/types.h>

#include <cstdint>
#include <memory>
#include <span>

#include "platform/core/encoding/bytes.h"

struct mpg123_handle_struct;

/// An MP3 file that repeats without a gap. It is decoded as it plays: minutes of music would take
/// tens of megabytes.
class Mp3Loop {
public:
    /// A file that can't be played is a `DataError`.
    explicit Mp3Loop(std::shared_ptr<const Bytes> file);
    Mp3Loop(const Mp3Loop&) = delete;
    Mp3Loop& operator=(const Mp3Loop&) = delete;

    /// Fills `samples` with what comes next, in the format of `Sounds`.
    void read(std::span<uint8_t> samples);

private:
    ssize_t readFile(uint8_t* out, size_t size);
    off_t seekInFile(off_t offset, int from);

    const std::shared_ptr<const Bytes> file_;
    size_t position_ = 0;
    const std::unique_ptr<mpg123_handle_struct, void (*)(mpg123_handle_struct*)> decoder_;
};
