#pragma once

#include <memory>
#include <vector>

#include "platform/display/batch.h"
#include "platform/display/painter.h"
#include "platform/display/picture.h"

class Stage;

/// Draws stages with OpenGL ES 3, into the framebuffer that is current (with 8 bits of stencil).
///
/// A renderer belongs to the graphics context in which it was made, and ends before it. When the
/// system takes the context away, make a new renderer in the new one: textures follow by
/// themselves.
class Renderer final : public Painter {
public:
    Renderer();
    ~Renderer() override;

    using Painter::draw;
    /// Draws the stage onto that many pixels. Does nothing, and says so, when it would look the
    /// same as the last time.
    bool draw(Stage& stage, int width, int height);
    /// The stage as a picture of that size, without any window.
    Picture capture(Stage& stage, int width, int height);

    /// How much work the last drawing was.
    struct Figures {
        int drawCalls = 0;
        /// Those of them that only tell the card where a mask is.
        int maskCalls = 0;
        int triangles = 0;
    };
    const Figures& figures() const { return figures_; }

    void picture(const Texture* texture, const Rectangle& place, uint32_t rgb,
                 const Rectangle& part) override;
    void mesh(const Texture* texture, std::span<const Vertex> vertices,
              std::span<const uint16_t> indices, uint32_t rgb, double alpha) override;
    void letters(GpuTexture& distances, double slope, std::span<const Letter> letters,
                 const Ink& ink) override;
    void pushMask(DisplayObject& mask, const Matrix& place) override;
    void popMask() override;
    void pushPixelMask(DisplayObject& mask, const Matrix& place) override;
    void popPixelMask() override;

private:
    class Layer;

    /// How the corners of something look, see `Batch::Corner`.
    struct Look {
        uint32_t colour;
        int16_t gain = 64;
        int16_t bias = 0;

        Look plain() const { return {colour, 0, 64}; }
    };
    struct Mask {
        DisplayObject* object;
        State state;
    };
    /// The masks of one picture. The stencil holds a number for each pixel; what is drawn shows
    /// where it is the right one.
    struct Masks {
        std::vector<Mask> open;
        int number = 0;  // 0 shows everywhere
        int highest = 0;
    };
    /// What waits while the content of a pixel mask is drawn into a layer.
    struct PixelMask {
        Mask mask;
        Masks outerMasks;
        int framebuffer;
    };

    void drawAll(Stage& stage, int width, int height);
    static void clear(float red, float green, float blue, float alpha);

    double pixelsPerUnit() const;
    void put(Batch::Corner& corner, const Point& place, const Point& source,
             const Look& look) const;
    void rectangle(GpuTexture* texture, const Rectangle& place, const Rectangle& source,
                   const Matrix& toPicture, const Look& look);

    Mask maskAt(DisplayObject& object, const Matrix& place) const;
    void drawMask(const Mask& mask);
    void mark(const Mask& mask, unsigned test, unsigned operation);
    void testStencil() const;
    Layer& layer(size_t number);
    void whole(Layer& layer);

    std::unique_ptr<Batch> batch_;
    int width_ = 0;
    int height_ = 0;
    Rectangle stage_;
    /// Pixels for each unit of the stage.
    double density_ = 1;
    Masks masks_;
    bool marking_ = false;
    std::vector<PixelMask> pixelMasks_;
    std::vector<Ref<Layer>> layers_;
    Figures figures_;
    const Stage* drawn_ = nullptr;
};
