#include "platform/display/picture.h"

#include <SDL_image.h>
#include <malloc.h>
#include <png.h>
#include <sys/mman.h>

#include <climits>
#include <cstring>
#include <memory>

#include "platform/core/error.h"

namespace {

/// What graphics cards take, and more than any screen has.
constexpr int maxSide = 16384;

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

int word(std::span<const uint8_t> data, size_t at) {
    return data[at] << 8 | data[at + 1];
}

Picture sized(int width, int height) {
    Picture picture;
    picture.width = width;
    picture.height = height;
    return picture;
}

/// The size as the file claims it, before memory is given to it; 0 when it is no picture.
Picture claimedSize(std::span<const uint8_t> data) {
    if (data.size() >= 24 && data[0] == 0x89) {
        if (word(data, 16) != 0 || word(data, 20) != 0) return sized(INT_MAX, INT_MAX);
        return sized(word(data, 18), word(data, 22));
    }
    // A JPEG is a row of segments; the one that begins the picture has its size.
    for (size_t at = 2; at + 9 <= data.size() && data[at] == 0xFF;) {
        const int marker = data[at + 1];
        if (marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 &&
            marker != 0xCC) {
            return sized(word(data, at + 7), word(data, at + 5));
        }
        at += marker == 0xFF ? 1 : 2 + static_cast<size_t>(word(data, at + 2));
    }
    return {};
}

uint8_t multiply(int colour, int alpha) {
    return static_cast<uint8_t>((colour * alpha + 127) / 255);
}

void multiplyByAlpha(Picture& picture) {
    uint8_t* const end = picture.pixels.data() + picture.pixels.size();
    for (uint8_t* pixel = picture.pixels.data(); pixel != end; pixel += 4) {
        // Most of an atlas is opaque or empty.
        if (pixel[3] == 255 || (pixel[0] | pixel[1] | pixel[2]) == 0) continue;
        for (int i = 0; i < 3; ++i) pixel[i] = multiply(pixel[i], pixel[3]);
    }
}

/// Room for the pixels of an atlas comes in large pages: to touch it in small ones for the first
/// time takes as long as to unpack it.
Picture makeRoom(int width, int height) {
#ifdef M_MMAP_THRESHOLD
    // Large blocks go back to the system as soon as they are free, and leave no holes.
    [[maybe_unused]] static const int ownBlocks = mallopt(M_MMAP_THRESHOLD, 1 << 20);
#endif
    Picture picture = sized(width, height);
    const size_t size = static_cast<size_t>(width) * static_cast<size_t>(height) * 4;
    picture.pixels.reserve(size);
#ifdef MADV_HUGEPAGE
    constexpr uintptr_t page = 4096;
    const auto start = reinterpret_cast<uintptr_t>(picture.pixels.data()) / page * page + page;
    const auto end = reinterpret_cast<uintptr_t>(picture.pixels.data() + size) / page * page;
    if (start < end) madvise(reinterpret_cast<void*>(start), end - start, MADV_HUGEPAGE);
#endif
    picture.pixels.resize(size);
    return picture;
}

/// Decodes straight into the picture: each copy of an atlas costs as much as unpacking it.
Picture decodePng(std::span<const uint8_t> data, const std::string& source) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (png_image_begin_read_from_memory(&image, data.data(), data.size())) {
        const std::unique_ptr<png_image, void (*)(png_image*)> reading(&image, png_image_free);
        image.format = PNG_FORMAT_RGBA;
        image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
        Picture picture = makeRoom(static_cast<int>(image.width), static_cast<int>(image.height));
        if (png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr)) {
            multiplyByAlpha(picture);
            return picture;
        }
    }
    throw DataError(source + ": not a picture: " + image.message);
}

Picture decodeJpeg(std::span<const uint8_t> data, const std::string& source) {
    [[maybe_unused]] static const int ready = IMG_Init(IMG_INIT_JPG);
    Surface surface;
    if (SDL_RWops* stream = SDL_RWFromConstMem(data.data(), static_cast<int>(data.size()))) {
        if (IMG_isJPG(stream)) {
            surface.reset(IMG_LoadJPG_RW(stream));
        } else {
            SDL_SetError("neither a PNG nor a JPEG");
        }
        SDL_RWclose(stream);
    }
    if (surface) surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface) throw DataError(source + ": not a picture: " + SDL_GetError());

    // A pixel has four bytes, so there are no gaps between the rows.
    Picture picture(surface->w, surface->h);
    std::memcpy(picture.pixels.data(), surface->pixels, picture.pixels.size());
    return picture;
}

}  // namespace

Picture Picture::decode(std::span<const uint8_t> data, const std::string& source) {
    const Picture size = measure(data, source);
    if (std::max(size.width, size.height) > maxSide) {
        throw DataError(source + ": the picture is too large");
    }
    return data[0] == 0x89 ? decodePng(data, source) : decodeJpeg(data, source);
}

Picture Picture::measure(std::span<const uint8_t> data, const std::string& source) {
    const Picture size = claimedSize(data);
    if (size.width == 0 || size.height == 0) throw DataError(source + ": not a picture");
    return size;
}

std::vector<uint8_t> Picture::toPng() const {
    auto plain = pixels;
    for (size_t i = 0; i + 3 < plain.size(); i += 4) {
        const int alpha = plain[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c) {
            plain[c] = static_cast<uint8_t>(std::min(255, (plain[c] * 255 + alpha / 2) / alpha));
        }
    }
    // Noise grows a little when it's packed, everything else shrinks.
    std::vector<uint8_t> png(plain.size() + plain.size() / 64 + 65536);
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(plain.data(), width, height, 32,
                                                             width * 4, SDL_PIXELFORMAT_RGBA32));
    SDL_RWops* stream = SDL_RWFromMem(png.data(), static_cast<int>(png.size()));
    const bool saved = surface && IMG_SavePNG_RW(surface.get(), stream, 0) == 0;
    png.resize(static_cast<size_t>(SDL_RWtell(stream)));
    SDL_RWclose(stream);
    if (!saved) throw Error(std::string("The picture can't be written: ") + SDL_GetError());
    return png;
}
