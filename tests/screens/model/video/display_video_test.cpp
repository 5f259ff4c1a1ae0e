/*
 * Encodes a tiny Theora film in memory, decodes it to check the picture, then plays it in the
 * running game. Playing must end by itself, by a touch or because the data is broken, and both the
 * handle and the shared working trigger must say so.
 */
#include "screens/model/video/display_video.h"

#include <gtest/gtest.h>
#include <theora/theoraenc.h>

#include "platform/display/film.h"
#include "screens/view/player.h"

namespace model::video {
namespace {

/// Three grey pictures, each lighter than the one before, ten a second.
std::shared_ptr<const Bytes> makeFilm() {
    constexpr int side = 64;
    th_info info;
    th_info_init(&info);
    // Theora wants frame sides that are multiples of 16, which 64 is.
    info.frame_width = info.frame_height = info.pic_width = info.pic_height = side;
    info.pixel_fmt = TH_PF_420;
    info.fps_numerator = 10;
    info.fps_denominator = 1;
    info.quality = 48;
    th_enc_ctx* encoder = th_encode_alloc(&info);
    th_comment comment;
    th_comment_init(&comment);

    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);
    Bytes file;
    const auto write = [&](const ogg_packet& packet) {
        // Ogg takes a pointer it may write through, so it gets a copy. Flushing after each packet
        // gives every packet pages of its own.
        ogg_packet copy = packet;
        ogg_stream_packetin(&stream, &copy);
        ogg_page page;
        while (ogg_stream_flush(&stream, &page)) {
            file.insert(file.end(), page.header, page.header + page.header_len);
            file.insert(file.end(), page.body, page.body + page.body_len);
        }
    };
    ogg_packet packet;
    while (th_encode_flushheader(encoder, &comment, &packet) > 0) write(packet);
    for (const int light : {50, 130, 210}) {
        Bytes luma(side * side, static_cast<uint8_t>(light));
        // In 4:2:0 each colour plane has half the side, 32 × 32 = 1024 bytes. 128 is neutral and
        // leaves grey.
        Bytes colour(side * side / 4, 128);
        th_ycbcr_buffer planes = {{side, side, side, luma.data()},
                                  {side / 2, side / 2, side / 2, colour.data()},
                                  {side / 2, side / 2, side / 2, colour.data()}};
        th_encode_ycbcr_in(encoder, planes);
        while (th_encode_packetout(encoder, light == 210, &packet) > 0) write(packet);
    }
    ogg_stream_clear(&stream);
    th_comment_clear(&comment);
    th_info_clear(&info);
    th_encode_free(encoder);
    return std::make_shared<const Bytes>(std::move(file));
}

struct DisplayVideoTest : PlayerTest {
    Ref<IVideoHandle> play(std::shared_ptr<const Bytes> file) {
        return injector().get<IDisplayVideo>()->create(
            make<VideoSourceFromByteArray>(std::move(file)));
    }
    bool working() { return injector().get<IDisplayVideo>()->working()->triggerValue(); }
};

TEST_F(DisplayVideoTest, AFilmPlaysToItsEndOrUntilTheScreenIsTouched) {
    const auto file = makeFilm();
    Film film(*file);
    std::vector<int> lights;
    while (const auto picture = film.next()) lights.push_back(*picture->pixel(30, 30));
    ASSERT_EQ(lights.size(), 3u);
    // Video luma runs from 16 to 235 and is stretched to 0 to 255: (50 - 16) × 255 / 219 is about
    // 40, and 210 gives 226.
    EXPECT_NEAR(lights[0], 40, 6);
    EXPECT_NEAR(lights[2], 226, 6);

    arriveHome();
    const auto handle = play(file);
    // Three pictures at ten a second last 0.3 seconds: 0.15 is in the middle, and 0.45 is past the
    // end.
    wait(0.15);
    EXPECT_TRUE(handle->isPlaying()->triggerValue() && working());
    wait(0.3);
    EXPECT_FALSE(handle->isPlaying()->triggerValue() || working());

    const auto again = play(file);
    tapAt({300, 200});
    EXPECT_FALSE(again->isPlaying()->triggerValue() || working());
}

TEST_F(DisplayVideoTest, NobodyWaitsForADamagedFilm) {
    arriveHome();
    EXPECT_FALSE(play(std::make_shared<const Bytes>())->isPlaying()->triggerValue());
    Bytes half = *makeFilm();
    half.resize(half.size() / 2);
    // The flipped bits spoil the checksum of an Ogg page, so the film is both cut short and
    // damaged inside.
    half[half.size() / 2] ^= 0x55;
    const auto handle = play(std::make_shared<const Bytes>(half));
    wait(1);
    EXPECT_FALSE(handle->isPlaying()->triggerValue() || working());
}

}  // namespace
}  // namespace model::video
