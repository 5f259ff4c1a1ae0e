#pragma once

#include <cstdint>
#include <span>

#include "platform/display/display_object.h"
#include "platform/display/geometry.h"

class Texture;
struct FontStyle;
struct Picture;

/// One corner of something drawn, in the space of the object that draws it.
struct Vertex {
    float x = 0, y = 0;
    /// On the texture's whole picture, 0 to 1.
    float u = 0, v = 0;
};

/// Turns the display list into as few draw calls as possible: pictures of any texture, tinted,
/// additive and plain, and outlined text share one batch.
class Painter {
public:
    virtual ~Painter() = default;

    /// Draws an object with its place, alpha, blend mode and mask. Hidden ones cost nothing.
    void draw(DisplayObject& object);
    /// The same without its own place, for shadows and for controls that draw themselves smaller.
    void drawContent(DisplayObject& object);
    void drawContent(DisplayObject& object, const Matrix& place, double alpha = 1);

    /// From the space of the object being drawn to the stage's.
    const Matrix& matrix() const { return state_.matrix; }
    double alpha() const { return state_.alpha; }

    /// The texture's content at its place in the frame; the frame is stretched to `width` ×
    /// `height`.
    virtual void texture(const Texture& texture, double width, double height, uint32_t rgb) = 0;
    /// Triangles, three indices each. A null texture draws the plain colour.
    virtual void mesh(const Texture* texture, std::span<const Vertex> vertices,
                      std::span<const uint16_t> indices, uint32_t rgb) = 0;
    /// Quads (four vertices each) from the glyph picture.
    virtual void glyphs(std::span<const Vertex> vertices, uint32_t rgb, const FontStyle& style,
                        double size) = 0;

    virtual void pushMask(DisplayObject& mask, const Matrix& place) = 0;
    virtual void popMask() = 0;

protected:
    struct State {
        Matrix matrix;
        double alpha = 1;
        BlendMode blendMode = BlendMode::Normal;
    };
    State state_;
};
