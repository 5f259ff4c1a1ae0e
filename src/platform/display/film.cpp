/*
 * Takes the Theora stream out of an Ogg file in memory and turns its packets into RGBA pictures.
 * The data is pulled from the far end: `Film::next` asks for a packet, `nextPacket` asks for
 * pages, and `nextPage` feeds the Ogg library with bytes from `rest`. The headers are read once,
 * in the constructor of `Decoder`, which must succeed before a picture can be decoded.
 */
#include "platform/display/film.h"

#include <theora/theoradec.h>

#include <algorithm>
#include <cstring>

#include "platform/core/error.h"

struct Film::Decoder {
    explicit Decoder(std::span<const uint8_t> file) : rest(file) {
        ogg_sync_init(&pages);
        th_info_init(&info);
        th_comment_init(&comment);
        try {
            readHeaders();
        } catch (...) {
            // The destructor doesn't run for an object whose constructor throws, so the libraries'
            // memory is released here.
            end();
            throw;
        }
    }
    ~Decoder() { end(); }

    bool nextPacket(ogg_packet& packet) {
        // A packet may stretch over several pages, and a page may hold several packets. So the
        // stream is asked first, and a new page is read only when it has no packet ready.
        while (!hasStream || ogg_stream_packetout(&stream, &packet) != 1) {
            if (!nextPage()) return false;
        }
        return true;
    }

    // A view of the bytes not yet handed to the Ogg library; it shrinks from the front and owns
    // nothing.
    std::span<const uint8_t> rest;
    ogg_sync_state pages;
    ogg_stream_state stream = {};
    // Until this is true `stream` isn't initialised and must be neither read nor cleared.
    bool hasStream = false;
    th_info info;
    th_comment comment;
    th_dec_ctx* decoder = nullptr;

private:
    /// Sound, or whatever else is in the file, is passed over.
    bool nextPage() {
        ogg_page page;
        while (ogg_sync_pageout(&pages, &page) != 1) {
            if (rest.empty()) return false;
            const size_t count = std::min<size_t>(rest.size(), 4096);
            std::memcpy(ogg_sync_buffer(&pages, static_cast<long>(count)), rest.data(), count);
            ogg_sync_wrote(&pages, static_cast<long>(count));
            rest = rest.subspan(count);
        }
        if (!hasStream && ogg_page_bos(&page)) {
            hasStream = isPictures(page);
            // True only means that a page was read. The caller sees that there is still no stream
            // and asks for the next one.
            if (!hasStream) return true;
            ogg_stream_init(&stream, ogg_page_serialno(&page));
        }
        // Pages of other streams carry another serial number; the library refuses them, and that
        // result is left unread on purpose.
        if (hasStream) ogg_stream_pagein(&stream, &page);
        return true;
    }

    static bool isPictures(const ogg_page& page) {
        constexpr char mark[] = "\x80theora";
        // The first page of a Theora stream begins with the byte 0x80 and "theora". Only these 7
        // bytes are compared, without the closing zero of `mark`.
        return page.body_len > 7 && std::memcmp(page.body, mark, 7) == 0;
    }

    void readHeaders() {
        th_setup_info* setup = nullptr;
        ogg_packet packet;
        int headers = 0;
        // The first packet that is no header any more gives 0; it is the first picture.
        while (nextPacket(packet)) {
            const int kind = th_decode_headerin(&info, &comment, &setup, &packet);
            if (kind < 0) break;
            if (kind == 0) {
                decoder = th_decode_alloc(&info, setup);
                // This packet is already out of the stream, so it is kept for the first `next`. It
                // only points to bytes that belong to `stream`, and must be decoded before more is
                // read from there.
                firstPicture = packet;
                break;
            }
            ++headers;
        }
        // The setup is needed only to make the decoder, and is freed on success and failure alike.
        th_setup_free(setup);
        if (!decoder) throw DataError("This is no film");
    }

    void end() {
        if (decoder) th_decode_free(decoder);
        if (hasStream) ogg_stream_clear(&stream);
        ogg_sync_clear(&pages);
        th_comment_clear(&comment);
        th_info_clear(&info);
    }

public:
    std::optional<ogg_packet> firstPicture;
};

namespace {

uint8_t toByte(double value) {
    // The clamp must come before the cast, as casting a double outside the range of a byte is
    // undefined. Fractions are cut off.
    return static_cast<uint8_t>(std::clamp(value, 0.0, 255.0));
}

Picture toPicture(const th_ycbcr_buffer& planes, const th_info& info) {
    Picture picture(static_cast<int>(info.pic_width), static_cast<int>(info.pic_height));
    // The colours may have half as many columns and rows.
    const int columns = planes[0].width / planes[1].width;
    // With half the columns and rows both factors are 2, and the pixel at x = 5, y = 3 takes its
    // colour from column 2, row 1.
    const int rows = planes[0].height / planes[1].height;
    uint8_t* out = picture.pixels.data();
    for (int row = 0; row < picture.height; ++row) {
        // The decoded planes can be larger than the visible picture, which begins at pic_x, pic_y
        // within them.
        const int y = row + static_cast<int>(info.pic_y);
        for (int column = 0; column < picture.width; ++column) {
            const int x = column + static_cast<int>(info.pic_x);
            const auto at = [&](int plane, int px, int py) {
                return static_cast<double>(planes[plane].data[py * planes[plane].stride + px]);
            };
            // Video light runs from 16 for black to 235 for white; this stretches it to about 0 to
            // 255.
            const double light = 1.164 * (at(0, x, y) - 16);
            const double blue = at(1, x / columns, y / rows) - 128;
            const double red = at(2, x / columns, y / rows) - 128;
            *out++ = toByte(light + 1.596 * red);
            *out++ = toByte(light - 0.392 * blue - 0.813 * red);
            *out++ = toByte(light + 2.017 * blue);
            *out++ = 255;
        }
    }
    return picture;
}

}  // namespace

Film::Film(std::span<const uint8_t> file) : decoder_(std::make_unique<Decoder>(file)) {}

// Defined here because `Decoder` is an incomplete type in the header, and the unique_ptr needs the
// whole type to delete it.
Film::~Film() = default;

double Film::pictureSeconds() const {
    const th_info& info = decoder_->info;
    // The rate is a fraction: 30000 / 1001 pictures a second give about 0.0334 seconds. Without a
    // rate, 24 a second are assumed.
    return info.fps_numerator > 0 ? double(info.fps_denominator) / info.fps_numerator : 1.0 / 24;
}

std::optional<Picture> Film::next() {
    ogg_packet packet;
    if (decoder_->firstPicture) {
        packet = *decoder_->firstPicture;
        decoder_->firstPicture.reset();
    } else if (!decoder_->nextPacket(packet)) {
        return std::nullopt;
    }
    if (th_decode_packetin(decoder_->decoder, &packet, nullptr) < 0) return std::nullopt;
    th_ycbcr_buffer planes;
    // The planes point into the decoder's own memory, so they are copied to a picture before the
    // next packet is decoded.
    th_decode_ycbcr_out(decoder_->decoder, planes);
    return toPicture(planes, decoder_->info);
}
