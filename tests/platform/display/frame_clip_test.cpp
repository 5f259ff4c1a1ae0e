/*
 * Steps a FrameClip by hand with advanceTime and compares the frame shown and the number of
 * completed signals. At 4 frames per second each frame lasts 0.25 s, which binary fractions hold
 * exactly, so steps of that size meet the frame borders without rounding.
 */
#include "platform/display/frame_clip.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"

namespace {

struct FrameClipTest : testing::Test {
    FrameClipTest() {
        // Each texture is an object of its own, so comparing references tells which frame is
        // shown.
        for (int i = 0; i < 4; ++i) textures.push_back(Texture::empty(10, 10));
        clip = make<FrameClip>(textures, 4);
        clip->completed.add(nullptr, [this] { ++completed; });
    }
    std::vector<Ref<Texture>> textures;
    Ref<FrameClip> clip;
    int completed = 0;
};

TEST_F(FrameClipTest, ShowsItsFramesInTime) {
    struct Case {
        const char* what;
        std::function<void(FrameClip&)> change;
        std::vector<int> frames;  // after each quarter of a second
        int completed;
    };
    // Worked from the durations: at 8 frames per second a step passes two frames, hence 2, 0, 2. A
    // frame 1 of 0.75 s lasts from 0.25 to 1.0 and shows for three steps.
    const Case cases[] = {
        {"for ever", [](FrameClip&) {}, {1, 2, 3, 0, 1, 2, 3, 0, 1}, 2},
        {"once", [](FrameClip& film) { film.setLoop(false); }, {1, 2, 3, 3, 3}, 1},
        {"from the middle", [](FrameClip& film) { film.setCurrentFrame(2); }, {3, 0}, 1},
        {"paused", [](FrameClip& film) { film.pause(); }, {0, 0}, 0},
        {"faster", [](FrameClip& film) { film.setFps(8); }, {2, 0, 2}, 1},
        {"with a long frame",
         [](FrameClip& film) { film.setFrameDuration(1, 0.75); },
         {1, 1, 1, 2, 3},
         0},
        {"with one more frame",
         [](FrameClip& film) { film.insertFrame(4, Texture::empty(1, 1), 0.5); },
         {1, 2, 3, 4, 4, 0},
         1},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        const auto film = make<FrameClip>(textures, 4);
        int rounds = 0;
        film->completed.add(nullptr, [&] { ++rounds; });
        film->play();
        // Comes after play(), so that pausing or jumping acts on a running film.
        each.change(*film);
        std::vector<int> frames;
        for (size_t i = 0; i < each.frames.size(); ++i) {
            film->advanceTime(0.25);
            frames.push_back(film->currentFrame());
        }
        EXPECT_EQ(frames, each.frames);
        EXPECT_EQ(rounds, each.completed);
    }
}

TEST_F(FrameClipTest, EndsWhenItsLastFrameDid) {
    clip->setLoop(false);
    clip->play();
    // The last frame has just appeared, but the clip plays on until that frame's own time is over.
    clip->advanceTime(0.75);
    EXPECT_EQ(clip->texture(), textures[3]);
    EXPECT_TRUE(clip->playing());
    clip->advanceTime(0.25);
    EXPECT_FALSE(clip->playing());
    EXPECT_EQ(completed, 1);
    // Playing on does not rewind: 0.25 s is enough to complete again, where a full run takes 1 s.
    // Only stop() goes back to the first frame.
    clip->play();
    clip->advanceTime(0.25);
    EXPECT_EQ(completed, 2);
    clip->stop();
    EXPECT_EQ(clip->texture(), textures[0]);
}

TEST_F(FrameClipTest, StartsAgainFromItsOwnEnd) {
    clip->setLoop(false);
    // Restarts the clip from inside advanceTime. The rest of the 10 s must be dropped, or the clip
    // would run through and complete again.
    clip->completed.add(nullptr, [&] {
        clip->stop();
        clip->play();
    });
    clip->play();
    clip->advanceTime(10);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(clip->currentFrame(), 0);
    EXPECT_TRUE(clip->playing());
}

TEST_F(FrameClipTest, RunsBackwards) {
    // Reversing keeps the picture that is showing, so index 1 of 4 becomes 3 - 1 = 2, and the next
    // frame is the former first.
    clip->setCurrentFrame(1);
    clip->reverseFrames();
    EXPECT_EQ(clip->currentFrame(), 2);
    EXPECT_EQ(clip->texture(), textures[1]);
    clip->play();
    clip->advanceTime(0.25);
    EXPECT_EQ(clip->texture(), textures[0]);
}

TEST_F(FrameClipTest, IsOverAtOnceWithoutFrames) {
    const auto empty = make<FrameClip>(std::vector<Ref<Texture>>());
    empty->completed.add(nullptr, [this] { ++completed; });
    // Index 0 has to be accepted even though there is no frame to show.
    empty->setCurrentFrame(0);
    empty->play();
    empty->advanceTime(0.01);
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(empty->playing());
}

}  // namespace
