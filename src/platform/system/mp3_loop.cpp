/*
 * Decodes an MP3 file from memory with mpg123, piece by piece, and starts again at its end. The
 * constructor gives the decoder two callbacks that lead back into `readFile()` and `seekInFile()`,
 * which share `position_`. `read()` then pulls samples through them until its buffer is full.
 */
#include "platform/system/mp3_loop.h"

#include <mpg123.h>

#include <algorithm>

#include "platform/core/error.h"

Mp3Loop::Mp3Loop(std::shared_ptr<const Bytes> file)
    : file_(std::move(file)), decoder_(mpg123_new(nullptr, nullptr), mpg123_delete) {
    const auto read = [](void* self, void* out, size_t size) {
        return static_cast<Mp3Loop*>(self)->readFile(static_cast<uint8_t*>(out), size);
    };
    const auto seek = [](void* self, off_t offset, int from) {
        return static_cast<Mp3Loop*>(self)->seekInFile(offset, from);
    };
    mpg123_handle* decoder = decoder_.get();
    mpg123_param(decoder, MPG123_ADD_FLAGS, MPG123_QUIET, 0);
    // Clears the allowed formats, so that the one set next is all the decoder may hand out.
    mpg123_format_none(decoder);
    mpg123_format(decoder, 44100, MPG123_STEREO, MPG123_ENC_SIGNED_16);
    // The callbacks get `this`, so the object has to stay where it is.
    mpg123_replace_reader_handle(decoder, read, seek, nullptr);
    // Asking for the format makes it read up to the first sound.
    if (mpg123_open_handle(decoder, this) != MPG123_OK ||
        mpg123_getformat(decoder, nullptr, nullptr, nullptr) != MPG123_OK) {
        throw DataError(mpg123_strerror(decoder));
    }
}

void Mp3Loop::read(std::span<uint8_t> samples) {
    bool hasRewound = false;
    while (!samples.empty()) {
        size_t count = 0;
        const int state = mpg123_read(decoder_.get(), samples.data(), samples.size(), &count);
        // 400 bytes of sound fill a buffer of 1000 in three pieces: 400, 400 and 200.
        samples = samples.subspan(count);
        if (count > 0) {
            hasRewound = false;
        } else if (state != MPG123_NEW_FORMAT) {
            // It is over, or damaged from here on. Without any sound since the beginning it would
            // go round for ever.
            if (hasRewound || mpg123_seek(decoder_.get(), 0, SEEK_SET) < 0) break;
            hasRewound = true;
        }
    }
    std::ranges::fill(samples, 0);
}

ssize_t Mp3Loop::readFile(uint8_t* out, size_t size) {
    // `position_` never passes the size, so this can't wrap; 0 tells the decoder that the file is
    // over.
    const size_t count = std::min(size, file_->size() - position_);
    std::copy_n(file_->data() + position_, count, out);
    position_ += count;
    return static_cast<ssize_t>(count);
}

off_t Mp3Loop::seekInFile(off_t offset, int from) {
    const size_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? position_ : file_->size();
    const off_t position = static_cast<off_t>(start) + offset;
    // The end itself is allowed. A refused seek leaves `position_` as it was.
    if (position < 0 || position > static_cast<off_t>(file_->size())) return -1;
    position_ = static_cast<size_t>(position);
    return position;
}
