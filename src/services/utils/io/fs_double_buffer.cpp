/*
 * Saves content to two files in turn and keeps in a marker byte, 0 or 1, which of them to read.
 * The constructor chooses the current index, read follows it, and a successful write flips it.
 * When startWrite and endWrite are called separately, no revert may come between them, because
 * endWrite works out the target from the current index again.
 */
#include "services/utils/io/fs_double_buffer.h"

#include <algorithm>
#include <filesystem>

#include "utils/text/format.h"

namespace utils {
namespace {

/// The first of all times for a file that isn't there.
std::filesystem::file_time_type timeOf(const File& file) {
    std::error_code error;
    return std::filesystem::last_write_time(file.path(), error);
}

}  // namespace

FsDoubleBuffer::FsDoubleBuffer(File buffer1, File buffer2, File marker, Ref<ILogger> logger)
    : buffers_{std::move(buffer1), std::move(buffer2)},
      marker_(std::move(marker)),
      logger_(std::move(logger)) {
    // A tie, also when neither file exists, chooses the first buffer.
    current_ = timeOf(buffers_[1]) > timeOf(buffers_[0]) ? 1 : 0;
    if (!marker_.exists()) return;
    try {
        const Bytes mark = marker_.read();
        // Assigned only once the byte is read, so after a DataError the choice by time still
        // holds. Other values are clamped: 5 becomes 1, and 200, which is -56 as a signed byte,
        // becomes 0.
        current_ = std::clamp<int>(static_cast<int8_t>(BytesReader(mark).readByte()), 0, 1);
    } catch (const FileError&) {
        // The buffers may be whole, but nobody knows which one counts.
        unreadable_ = std::current_exception();
    } catch (const DataError&) {
        logger_->warn("No marker {0}", {marker_.path()});
    }
}

void FsDoubleBuffer::read(const std::function<void(BytesReader*)>& handler) const {
    if (unreadable_) std::rethrow_exception(unreadable_);
    const File& file = buffers_[current_];
    if (!file.exists()) return handler(nullptr);
    try {
        const Bytes bytes = file.read();
        // The reader lives only as long as this call, so the handler mustn't keep the pointer.
        BytesReader input(bytes);
        handler(&input);
    } catch (const DataError& damage) {
        logger_->warn("{0}", {damage.message()});
        throw DataError(format("Error reading %s %s", file.path(), damage.message()));
    }
}

bool FsDoubleBuffer::write(const std::function<void(BytesWriter&)>& handler) {
    return endWrite([&] {
        BytesWriter output;
        handler(output);
        // The content is complete before a file is touched, and the marker comes last: if the game
        // dies in between, an existing marker still names the old buffer. With index 0 current,
        // the content goes to buffer 1 and the marker gets 1.
        const Target target = startWrite();
        target.buffer.write(output.take());
        target.marker.write(Bytes{target.index});
    });
}

FsDoubleBuffer::Target FsDoubleBuffer::startWrite() const {
    const int next = 1 - current_;
    return {buffers_[next], marker_, static_cast<uint8_t>(next)};
}

bool FsDoubleBuffer::endWrite(const std::function<void()>& outcome) {
    const int target = 1 - current_;
    try {
        outcome();
        // Not reached when the outcome throws, so the next attempt goes to the same file again.
        current_ = target;
        return true;
    } catch (...) {
        logger_->warn("IOError {0}: {1}",
                      {buffers_[target].path(), messageOf(std::current_exception())});
        return false;
    }
}

void FsDoubleBuffer::revertFile() {
    revertInMemory();
    try {
        marker_.write(Bytes{static_cast<uint8_t>(current_)});
    } catch (const std::exception& failure) {
        // At least this run goes on with it.
        logger_->warn("IOError {0}: {1}", {marker_.path(), failure.what()});
    }
}

}  // namespace utils
