#pragma once

#include <cstdint>
#include <exception>
#include <functional>

#include "platform/core/logger.h"
#include "platform/system/file.h"

namespace utils {

/// Keeps what must never be lost in two files, and in a third one which of them is the current one.
/// Writing always goes to the other file, so whenever the game dies, the last complete state is
/// there. Should the third file be lost, the newer one is the current one.
class FsDoubleBuffer {
public:
    FsDoubleBuffer(File buffer1, File buffer2, File marker, Ref<ILogger> logger);

    const File& current() const { return buffers_[current_]; }
    const File& other() const { return buffers_[1 - current_]; }

    /// Hands over the current content, or null when nothing was ever written. A `DataError`, the
    /// handler's too, is damage: it is logged, and the owner may revert and try again. What can't
    /// be read at all may be whole, and is any other error.
    void read(const std::function<void(BytesReader*)>& handler) const;

    /// Takes the new content. When anything fails, the handler too, it is logged, the old content
    /// stays, and the answer is false: try again later.
    bool write(const std::function<void(BytesWriter&)>& handler);

    /// The same in two steps, for whoever writes while the game goes on, or several buffers as one.
    /// The first tells what to write: the content into `buffer`, then `index` into `marker`. The
    /// second takes the outcome, a function that throws what the writing threw.
    struct Target {
        File buffer;
        File marker;
        uint8_t index;
    };
    Target startWrite() const;
    bool endWrite(const std::function<void()>& outcome);

    /// Makes the other file current, for when this one can't be read.
    void revertFile();
    /// The same for this run alone: the marker stays as it is.
    void revertInMemory() { current_ = 1 - current_; }

private:
    const File buffers_[2];
    const File marker_;
    const Ref<ILogger> logger_;
    int current_ = 0;
    /// Why the marker can't be read, if it can't.
    std::exception_ptr unreadable_;
};

}  // namespace utils
