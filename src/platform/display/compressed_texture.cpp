/*
 * Checks a KTX file once in `create` and later sends its pixels to the graphics card just as they
 * lie in the file. The texture shares ownership of the file's bytes, and `send` reads the header
 * from them again instead of keeping it.
 */
#include "platform/display/compressed_texture.h"

#include <epoxy/gl.h>

#include <cstring>

#include "platform/core/error.h"

namespace {

constexpr uint8_t SIGNATURE[] = {0xAB, 'K', 'T', 'X', ' ', '1', '1', 0xBB, '\r', '\n', 0x1A, '\n'};
constexpr int MOST_PIXELS = 8192;

/// What follows the signature.
struct Header {
    uint32_t endianness, type, typeSize, format, internalFormat, baseFormat;
    uint32_t width, height, depth, elements, faces, levels, notes;
};

// A file that is too short or has another signature yields a header of zeros, which `create` then
// refuses.
Header headerOf(const Bytes& file) {
    Header header{};
    if (file.size() >= sizeof SIGNATURE + sizeof header &&
        std::memcmp(file.data(), SIGNATURE, sizeof SIGNATURE) == 0) {
        std::memcpy(&header, file.data() + sizeof SIGNATURE, sizeof header);
    }
    return header;
}

/// 16 bytes for every 4 by 4 pixels.
size_t sizeOf(const Header& header) {
    // Sizes are rounded up to whole blocks: 10 by 5 pixels take 3 by 2 blocks, so 96 bytes.
    return size_t{(header.width + 3) / 4} * ((header.height + 3) / 4) * 16;
}

/// The pixels lie behind the notes and the four bytes of their own length.
size_t startOf(const Header& header) {
    // 12 bytes of signature, 52 of header and 4 of length make 68, plus the notes.
    return sizeof SIGNATURE + sizeof header + header.notes + sizeof(uint32_t);
}

}  // namespace

Ref<CompressedTexture> CompressedTexture::create(File file, const std::string& source) {
    const Header header = headerOf(*file);
    const auto isSize = [](uint32_t pixels) { return pixels > 0 && pixels <= MOST_PIXELS; };
    // The sizes are checked before `sizeOf` uses them, which keeps its result at 64 MiB or less.
    if (header.endianness != 0x04030201 || header.internalFormat != GL_COMPRESSED_RGBA8_ETC2_EAC ||
        !isSize(header.width) || !isSize(header.height) ||
        file->size() < startOf(header) + sizeOf(header)) {
        throw DataError(source + " is no compressed texture");
    }
    return make<CompressedTexture>(static_cast<int>(header.width), static_cast<int>(header.height),
                                   std::move(file));
}

void CompressedTexture::send(bool) {
    const Header header = headerOf(*file_);
    glCompressedTexImage2D(GL_TEXTURE_2D, 0, GL_COMPRESSED_RGBA8_ETC2_EAC, width(), height(), 0,
                           static_cast<GLsizei>(sizeOf(header)), file_->data() + startOf(header));
}
