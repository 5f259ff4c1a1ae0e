#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "platform/core/encoding/bytes.h"
#include "platform/core/logger.h"
#include "utils/text/format.h"

namespace utils {

/// Keeps what must never be lost in two files, and in a third one which of them is the current one.
/// Writing always goes to the other file, so whenever the game dies, the last complete state is
/// there.
///
/// `File` has a `path()`, `exists()`, `read()` and `write(bytes)`, as the platform's files do.
template <class File>
class FsDoubleBuffer {
public:
    FsDoubleBuffer(File buffer1, File buffer2, File marker, Ref<ILogger> logger);

    /// Hands the current content to `handler(BytesReader*)`, or null when nothing was ever written.
    /// An error, the handler's too, is logged and passed on: the owner may revert and try again.
    template <class Handler>
    void read(Handler handler) const;

    /// Takes the new content from `handler(BytesWriter&)`. When anything fails, the handler too, it
    /// is logged, the old content stays, and the answer is false: try again later.
    template <class Handler>
    bool write(Handler handler);

    /// The same in two steps, for whoever writes while the game goes on, or several buffers as one.
    /// The first tells what to write: the content into `buffer`, then `index` into `marker`. The
    /// second takes the outcome, a function that throws what the writing threw.
    struct Target {
        File buffer;
        File marker;
        uint8_t index;
    };
    Target startWrite() const {
        return {buffers_[1 - current_], marker_, static_cast<uint8_t>(1 - current_)};
    }
    template <class Outcome>
    bool endWrite(Outcome outcome);

    /// Makes the other file current, for when this one can't be read.
    void revertFile();
    /// The same for this run alone: the marker stays as it is.
    void revertInMemory() { current_ = 1 - current_; }

private:
    static void mark(const File& marker, int index) {
        const auto mark = static_cast<uint8_t>(index);
        marker.write({&mark, 1});
    }

    File buffers_[2];
    File marker_;
    Ref<ILogger> logger_;
    int current_ = 0;
};

template <class File>
FsDoubleBuffer<File>::FsDoubleBuffer(File buffer1, File buffer2, File marker, Ref<ILogger> logger)
    : buffers_{std::move(buffer1), std::move(buffer2)},
      marker_(std::move(marker)),
      logger_(std::move(logger)) {
    if (!marker_.exists()) return;
    try {
        const Bytes mark = marker_.read();
        current_ = std::clamp<int>(static_cast<int8_t>(BytesReader(mark).readByte()), 0, 1);
    } catch (const std::exception&) {
        logger_->warn("No marker {0}", {marker_.path()});
    }
}

template <class File>
template <class Handler>
void FsDoubleBuffer<File>::read(Handler handler) const {
    const File& file = buffers_[current_];
    if (!file.exists()) {
        handler(static_cast<BytesReader*>(nullptr));
        return;
    }
    try {
        const Bytes bytes = file.read();
        BytesReader input(bytes);
        handler(&input);
    } catch (...) {
        const std::string failure = messageOf(std::current_exception());
        logger_->warn("{0}", {failure});
        throw Error(format("Error reading %s %s", file.path(), failure));
    }
}

template <class File>
void FsDoubleBuffer<File>::revertFile() {
    revertInMemory();
    try {
        mark(marker_, current_);
    } catch (const std::exception& failure) {
        // At least this run goes on with it.
        logger_->warn("IOError {0}: {1}", {marker_.path(), failure.what()});
    }
}

template <class File>
template <class Handler>
bool FsDoubleBuffer<File>::write(Handler handler) {
    return endWrite([&] {
        BytesWriter output;
        handler(output);
        const Target target = startWrite();
        target.buffer.write(output.take());
        mark(target.marker, target.index);
    });
}

template <class File>
template <class Outcome>
bool FsDoubleBuffer<File>::endWrite(Outcome outcome) {
    const int target = 1 - current_;
    try {
        outcome();
        current_ = target;
        return true;
    } catch (...) {
        logger_->warn("IOError {0}: {1}",
                      {buffers_[target].path(), messageOf(std::current_exception())});
        return false;
    }
}

}  // namespace utils
