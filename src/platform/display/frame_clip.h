#pragma once

#include <functional>
#include <vector>

#include "platform/display/clock.h"
#include "platform/display/images.h"

/// A film of textures. It moves while it is on a clock and plays.
class FrameClip : public Image, public IAnimatable {
public:
    /// Clips of one kind share their list of textures, so a clip is cheap.
    using Frames = std::shared_ptr<const std::vector<Ref<Texture>>>;

    explicit FrameClip(std::vector<Ref<Texture>> textures, double fps = 12);
    explicit FrameClip(Frames textures, double fps = 12);

    int numFrames() const;
    int currentFrame() const { return frame_; }
    void setCurrentFrame(int frame);
    double fps() const { return fps_; }
    void setFps(double fps);
    bool loop() const { return loop_; }
    void setLoop(bool loop) { loop_ = loop; }

    void play();
    void pause();
    /// Back to the first frame.
    void stop();
    /// False as soon as the last frame's own time has run out.
    bool playing() const { return playing_; }

    void setFrameDuration(int frame, double seconds);
    void insertFrame(int index, Ref<Texture> texture, double seconds);
    void reverseFrames();

    /// At the end of every run, looping or not.
    Signal<> completed;

    void advanceTime(double seconds) override;

private:
    Frames frames_;
    std::vector<double> durations_;  // empty while all frames last 1 / fps
    double fps_;
    double time_ = 0;
    int frame_ = 0;
    bool loop_ = true;
    bool playing_ = false;
};
