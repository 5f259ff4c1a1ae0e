#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <vector>

class GpuTexture;

/// Collects triangles and hands them to the graphics card in as few draw calls as possible.
/// Pictures of several textures, plain colours and text go into one call; colours are multiplied by
/// alpha, so that a colour without alpha adds light instead of covering.
class Batch {
public:
    /// One format for everything that is drawn.
    struct Corner {
        /// On the stage; `w` is 1 unless it's seen in perspective, and `x y` are multiplied by it.
        float x, y, w;
        /// On the texture, 0 to 1.
        float u, v;
        uint32_t colour;
        /// What is read from the texture is multiplied by `gain`, then `bias` is added, both in
        /// 64ths: (64, 0) shows a picture, (0, 64) a plain colour, and a steep gain cuts signs out
        /// of a picture of distances.
        int16_t gain, bias;
        /// Which of the textures of this draw call.
        int16_t slot;
        int16_t unused;
    };

    Batch();
    ~Batch();
    Batch(const Batch&) = delete;
    Batch& operator=(const Batch&) = delete;

    /// False once its graphics context is gone.
    bool onCard() const;

    /// Begins a picture that shows the stage from (0, 0) to here.
    void begin(double stageWidth, double stageHeight);

    /// Room for corners that show parts of one texture, or none. `indices` tell the triangles,
    /// counted from the first of these corners. `pixels` is about how many they cover.
    std::span<Corner> add(GpuTexture* texture, size_t corners, std::span<const uint16_t> indices,
                          double pixels);
    /// Draws what was collected. Whoever changes the state of GL calls this before.
    void flush();

    /// From now on, leaves out what is more transparent than opaque: masks have no soft edges.
    void setCutting(bool cutting) { cutting_ = cutting; }

    /// Since the picture began.
    int drawCalls() const { return drawCalls_; }
    int triangles() const { return triangles_; }

private:
    struct Program {
        unsigned name = 0;
        int stageSize = 0;
    };

    void forget();
    int16_t slotFor(GpuTexture* texture, double pixels);
    const Program& program();

    size_t maxTextures_;
    int context_;
    bool cutting_ = false;
    int drawCalls_ = 0;
    int triangles_ = 0;
    float stageWidth_ = 0;
    float stageHeight_ = 0;
    std::vector<Corner> corners_;
    std::vector<uint16_t> indices_;
    std::vector<GpuTexture*> textures_;
    double pixels_ = 0;
    std::map<std::pair<size_t, bool>, Program> programs_;
    unsigned array_ = 0;
    unsigned buffers_[2] = {};
};
