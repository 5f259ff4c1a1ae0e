#pragma once

#include <cstdint>
#include <span>

#include "platform/display/display_object.h"
#include "platform/display/geometry.h"

class GpuTexture;
class Texture;

/// One corner of something drawn, in the space of the object that draws it.
struct Vertex {
    float x = 0, y = 0;
    /// On the texture's frame, 0 to 1; beyond that the picture repeats.
    float u = 0, v = 0;
};

/// One sign of a text: where it stands, and where its picture lies on the picture of its font.
struct Letter {
    Rectangle place;
    Rectangle source;
};

/// How signs are filled. Distances count in units of the object that draws them, outwards from the
/// edge of the letters.
struct Ink {
    uint32_t rgb = 0xFFFFFF;
    double alpha = 1;
    /// Opaque up to here …
    double reach = 0;
    /// … then fading over this distance; 0 is a crisp edge.
    double fade = 0;
};

/// What display objects draw themselves with. It walks through the display list and knows the
/// place, the opacity and the masks of the object being drawn.
class Painter {
public:
    virtual ~Painter() = default;

    /// Draws an object with its place, alpha, blend mode and mask. Hidden ones cost nothing.
    void draw(DisplayObject& object);
    /// Draws an object as it looks in its own space, even if it is hidden: for shadows.
    void drawContent(DisplayObject& object);
    /// Draws an object whose parent is a plane seen in perspective.
    void drawInDepth(DisplayObject& object, const Projection& plane);

    /// Runs `content` in a space that lies at `place` in the present one: for controls that draw
    /// themselves smaller while they are pressed.
    template <class Content>
    void drawAt(const Matrix& place, double alpha, Content&& content) {
        const State outer = state_;
        state_.matrix = place.then(outer.matrix);
        state_.alpha *= alpha;
        content();
        state_ = outer;
    }

    /// From the space of the object being drawn to the stage's.
    const Matrix& matrix() const { return state_.matrix; }
    double alpha() const { return state_.alpha; }
    BlendMode blendMode() const { return state_.blendMode; }
    /// For the rest of the object being drawn.
    void setBlendMode(BlendMode mode) { state_.blendMode = mode; }

    // ---- What there is to draw with, in the object's own space. Colours are 0xRRGGBB and multiply
    // ---- the texture's; without a texture they are drawn plain.

    /// The texture's frame, or a part of it, stretched over `place`.
    virtual void picture(const Texture* texture, const Rectangle& place, uint32_t rgb = 0xFFFFFF,
                         const Rectangle& part = {0, 0, 1, 1}) = 0;
    /// Triangles, three indices each.
    virtual void mesh(const Texture* texture, std::span<const Vertex> vertices,
                      std::span<const uint16_t> indices, uint32_t rgb = 0xFFFFFF,
                      double alpha = 1) = 0;
    /// Signs out of a picture of distances to their edge, which change by `slope` with each unit.
    virtual void letters(GpuTexture& distances, double slope, std::span<const Letter> letters,
                         const Ink& ink) = 0;

    /// Whatever is drawn up to the matching `popMask` shows only where the mask's content does.
    /// `place` is where it lies in the present space.
    virtual void pushMask(DisplayObject& mask, const Matrix& place) = 0;
    virtual void popMask() = 0;
    /// Like `pushMask`, but pixel by pixel, as opaque as the mask is there. It costs a picture of
    /// its own.
    virtual void pushPixelMask(DisplayObject& mask, const Matrix& place) = 0;
    virtual void popPixelMask() = 0;

protected:
    struct State {
        Matrix matrix;
        double alpha = 1;
        BlendMode blendMode = BlendMode::Normal;
        /// While something is turned in depth, `matrix` leads only to its plane, and this on to the
        /// stage.
        const Projection* plane = nullptr;
    };
    State state_;
};
