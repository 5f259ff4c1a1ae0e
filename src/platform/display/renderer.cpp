/*
 * Draws a stage with OpenGL. Objects hand over pictures, meshes and letters, which become corners
 * in a shared batch, placed and tinted by the current `state_`. The batch draws late, so it has to
 * be flushed before the stencil, blending or framebuffer changes. Ordinary masks are numbers in
 * the stencil buffer; pixel masks draw their content and their shape into layers of their own and
 * multiply the two. Both kinds of mask are pushed and popped in strict nesting, and drawAll resets
 * all of this before each picture.
 */
#include "platform/display/renderer.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>

#include "platform/core/error.h"
#include "platform/display/stage.h"
#include "platform/display/texture.h"

namespace {

constexpr int highestStencil = 255;
// Stencil numbers kept free for nesting: an outermost mask gets 225 at most, so 30 more levels
// still fit below 255.
constexpr int deepestMasks = 30;
/// A picture that repeats more often than this over one triangle is a mistake, not a pattern.
constexpr double maxRepeats = 1000;

// Corners come as top left, top right, bottom left, bottom right; the two triangles share the
// diagonal from 1 to 2.
constexpr uint16_t quad[] = {0, 1, 2, 2, 1, 3};

// Red ends up in the lowest byte and alpha in the highest: FF8000 at alpha 0.5 gives 0x80004080.
// In additive mode the top byte is 0, so the blending set in drawAll keeps all of what lies
// beneath, and one blend function serves both modes.
uint32_t premultiplied(uint32_t rgb, double alpha, BlendMode mode) {
    const double share = std::clamp(alpha, 0.0, 1.0);
    const auto channel = [&](int shift) {
        return static_cast<uint32_t>((rgb >> shift & 0xFF) * share + 0.5);
    };
    // Without alpha a colour covers nothing: it only adds its light.
    const auto cover = mode == BlendMode::Additive ? 0 : static_cast<uint32_t>(share * 255 + 0.5);
    return channel(16) | channel(8) << 8 | channel(0) << 16 | cover << 24;
}

// Fixed point with six binary places: 1.5 becomes 96. Values outside -512 to just under 512 are
// clamped rather than wrapped.
int16_t in64ths(double value) {
    return static_cast<int16_t>(std::clamp(std::round(value * 64), -32768.0, 32767.0));
}

// ---- Triangles that lie partly beside their texture's content.

Vertex between(const Vertex& a, const Vertex& b, float share) {
    const auto mix = [share](float from, float to) { return from + (to - from) * share; };
    return {mix(a.x, b.x), mix(a.y, b.y), mix(a.u, b.u), mix(a.v, b.v)};
}

/// Cuts off what lies beyond a line across the texture: `side` 1 keeps what is larger, -1 smaller.
void cut(std::vector<Vertex>& shape, float Vertex::*axis, float line, float side) {
    // Walks around the outline, keeps the corners on the wanted side and adds one where an edge
    // crosses the line. With signed distances 3 and -1 the new corner lies 0.75 along the edge. A
    // corner exactly on the line is kept and isn't counted as a crossing, so it doesn't appear
    // twice.
    std::vector<Vertex> kept;
    for (size_t i = 0; i < shape.size(); ++i) {
        const Vertex& from = shape[i];
        const Vertex& to = shape[(i + 1) % shape.size()];
        const float a = (from.*axis - line) * side;
        const float b = (to.*axis - line) * side;
        if (a >= 0) kept.push_back(from);
        if ((a > 0 && b < 0) || (a < 0 && b > 0)) kept.push_back(between(from, to, a / (a - b)));
    }
    shape = std::move(kept);
}

/// Calls `draw` with what each copy of the content covers of a triangle, in the texture's own
/// frame.
template <class Draw>
void forEachRepetition(std::span<const Vertex, 3> triangle, const Rectangle& content, Draw draw) {
    const auto [left, right] = std::ranges::minmax({triangle[0].u, triangle[1].u, triangle[2].u});
    const auto [top, bottom] = std::ranges::minmax({triangle[0].v, triangle[1].v, triangle[2].v});
    // Written as a negated "less than" so that an area that is NaN is refused too.
    if (!((right - left) * (bottom - top) < maxRepeats)) return;
    const auto x = static_cast<float>(content.x), y = static_cast<float>(content.y);
    const auto endX = static_cast<float>(content.right()),
               endY = static_cast<float>(content.bottom());
    // Each whole number begins another copy: u from 0.5 to 1.5 visits columns 0 and 1. Content
    // smaller than its frame leaves gaps between the copies, as each is cut to the content's own
    // edges.
    for (float row = std::floor(top); row < bottom; ++row) {
        for (float column = std::floor(left); column < right; ++column) {
            std::vector<Vertex> shape(triangle.begin(), triangle.end());
            cut(shape, &Vertex::u, column + x, 1);
            cut(shape, &Vertex::u, column + endX, -1);
            cut(shape, &Vertex::v, row + y, 1);
            cut(shape, &Vertex::v, row + endY, -1);
            if (shape.size() < 3) continue;
            for (Vertex& each : shape) {
                // Shifted back by whole frames, so that all copies read the same part of the
                // texture.
                each.u -= column;
                each.v -= row;
            }
            draw(shape);
        }
    }
}

}  // namespace

/// A picture on the graphics card that is drawn into. Its first row is the lowest one.
class Renderer::Layer final : public GpuTexture {
public:
    Layer(int width, int height) : GpuTexture(width, height) {}

    // A layer has a stencil buffer of its own, because masks may be used inside it. Its
    // framebuffer is still bound at the end, and capture counts on that.
    void init() override {
        const unsigned texture = bind();
        glGenRenderbuffers(1, &stencil_);
        glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width(), height());
        glGenFramebuffers(1, &framebuffer_);
        drawInto();
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER,
                                  stencil_);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
            throw Error("The graphics card can't draw into a picture");
        }
    }

    void drawInto() const { glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_); }

private:
    ~Layer() override {
        if (!onCard()) return;
        glDeleteFramebuffers(1, &framebuffer_);
        glDeleteRenderbuffers(1, &stencil_);
    }

    // Null only reserves the storage. What it holds is undefined, so a layer has to be cleared
    // before anything is drawn on it.
    void send(bool) override {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width(), height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     nullptr);
    }

    unsigned framebuffer_ = 0;
    unsigned stencil_ = 0;
};

// ---- Whole pictures.

Renderer::Renderer() {
    GpuContext::changed();
    batch_ = std::make_unique<Batch>();
}

Renderer::~Renderer() {
    // Has to be asked while the batch still exists. If the batch has already left the card, the
    // change of context isn't announced a second time.
    const bool replaced = !batch_->onCard();
    layers_.clear();
    batch_.reset();
    if (!replaced) GpuContext::changed();
}

// Returns false when the picture from last time still holds. Validation comes before the question
// whether a redraw is needed. If drawAll throws, neither `drawn_` nor the stage is marked as done.
bool Renderer::draw(Stage& stage, int width, int height) {
    stage.validate();
    if (&stage == drawn_ && width == width_ && height == height_ && !stage.requiresRedraw()) {
        return false;
    }
    drawAll(stage, width, height);
    drawn_ = &stage;
    stage.drawn();
    return true;
}

Picture Renderer::capture(Stage& stage, int width, int height) {
    stage.validate();
    GLint screen = 0;
    // The framebuffer in use needn't be number 0, so it is remembered and bound again after the
    // reading.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &screen);
    // Creating the layer also binds it; drawAll binds no framebuffer and draws into whatever is
    // current.
    const Ref<Layer> layer = make<Layer>(width, height);
    drawAll(stage, width, height);
    drawn_ = nullptr;  // the screen has to be drawn anew

    Picture picture(width, height);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(screen));
    const auto row = [&](int y) { return picture.pixels.begin() + ptrdiff_t{width} * 4 * y; };
    // OpenGL hands over the lowest row first, so rows are swapped in pairs: with height 5, rows 0
    // and 4, then 1 and 3, while the middle one stays.
    for (int y = 0; y < height / 2; ++y) {
        std::swap_ranges(row(y), row(y + 1), row(height - 1 - y));
    }
    return picture;
}

void Renderer::drawAll(Stage& stage, int width, int height) {
    width_ = width;
    height_ = height;
    stage_ = stage.ownBounds();
    // Pixels per unit of the stage, by the tighter side: 800 by 600 units on 1600 by 900 pixels
    // give 1.5.
    density_ = std::min(width / stage_.width, height / stage_.height);
    // An error may have ended the last picture halfway.
    state_ = {};
    masks_ = {};
    pixelMasks_.clear();
    marking_ = false;
    figures_ = {};
    batch_->begin(stage_.width, stage_.height);

    glViewport(0, 0, width, height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    // The scissor test and the colour mask limit glClear as well, so both are reset before the
    // clearing below.
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glColorMask(true, true, true, true);
    const auto channel = [&](int shift) {
        return static_cast<float>(stage.color() >> shift & 0xFF) / 255;
    };
    clear(channel(16), channel(8), channel(0), 1);
    testStencil();

    draw(stage);
    // The last corners are still waiting in the batch; without this they would be neither drawn
    // nor counted.
    batch_->flush();
    figures_.drawCalls = batch_->drawCalls();
    figures_.triangles = batch_->triangles();
}

void Renderer::clear(float red, float green, float blue, float alpha) {
    glClearColor(red, green, blue, alpha);
    glClearStencil(0);
    // glClear wipes only those stencil bits that this mask lets through.
    glStencilMask(0xFF);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

// ---- What objects draw.

double Renderer::pixelsPerUnit() const {
    // The determinant is the growth in area, and its root a mean scale: stretching by 2 and by 8
    // counts as 4.
    if (!state_.plane) return std::sqrt(std::abs(state_.matrix.determinant())) * density_;
    // In perspective the size changes from point to point; the object's origin speaks for all.
    const auto at = [&](double x, double y) {
        return state_.plane->apply(state_.matrix.apply({x, y}));
    };
    // The images of two unit steps from the origin span a parallelogram, whose area takes the
    // place of the determinant.
    const Point origin = at(0, 0);
    const Point right = at(1, 0) - origin;
    const Point down = at(0, 1) - origin;
    return std::sqrt(std::abs(right.x * down.y - right.y * down.x)) * density_;
}

void Renderer::put(Batch::Corner& corner, const Point& place, const Point& source,
                   const Look& look) const {
    const Point onStage = state_.matrix.apply(place);
    corner.w = 1;
    if (state_.plane) {
        const Point flat = state_.plane->flat.apply(onStage);
        corner.x = static_cast<float>(flat.x);
        corner.y = static_cast<float>(flat.y);
        // In perspective w goes along with the corner instead of being divided out here.
        corner.w = static_cast<float>(state_.plane->w(onStage));
    } else {
        corner.x = static_cast<float>(onStage.x);
        corner.y = static_cast<float>(onStage.y);
    }
    corner.u = static_cast<float>(source.x);
    corner.v = static_cast<float>(source.y);
    corner.colour = look.colour;
    corner.gain = look.gain;
    corner.bias = look.bias;
}

void Renderer::rectangle(GpuTexture* texture, const Rectangle& place, const Rectangle& source,
                         const Matrix& toPicture, const Look& look) {
    // The area on screen in pixels, without perspective: the determinant scales the area, and the
    // density counts once for each direction.
    const double pixels =
        place.width * place.height * std::abs(state_.matrix.determinant()) * density_ * density_;
    const auto corners = batch_->add(texture, 4, quad, pixels);
    const double right = place.right(), bottom = place.bottom();
    put(corners[0], {place.x, place.y}, toPicture.apply({source.x, source.y}), look);
    put(corners[1], {right, place.y}, toPicture.apply({source.right(), source.y}), look);
    put(corners[2], {place.x, bottom}, toPicture.apply({source.x, source.bottom()}), look);
    put(corners[3], {right, bottom}, toPicture.apply({source.right(), source.bottom()}), look);
}

void Renderer::picture(const Texture* texture, const Rectangle& place, uint32_t rgb,
                       const Rectangle& part) {
    Look look{premultiplied(rgb, state_.alpha, state_.blendMode)};
    if (!texture) {
        rectangle(nullptr, place, {}, {}, look.plain());
        return;
    }
    // Both rectangles count in units of the frame.
    const Rectangle wanted{part.x * texture->width(), part.y * texture->height(),
                           part.width * texture->width(), part.height * texture->height()};
    // Content may fill only a part of its frame, and only that part is drawn. With a frame 100
    // wide, content from 20 to 80 and a place 50 wide, the scale is 0.5 and the quad starts at 10
    // and is 30 wide.
    const Rectangle visible = wanted.intersection(texture->content());
    if (visible.empty()) return;
    const double scaleX = place.width / wanted.width;
    const double scaleY = place.height / wanted.height;
    rectangle(texture->gpu(),
              {place.x + (visible.x - wanted.x) * scaleX, place.y + (visible.y - wanted.y) * scaleY,
               visible.width * scaleX, visible.height * scaleY},
              visible, texture->toPicture(), look);
}

// Texture coordinates run from 0 to 1 over the frame, and beyond that the texture repeats. If all
// of them lie within the content, the mesh goes to the batch as it is, with shared corners;
// otherwise each triangle is cut into pieces, which costs far more.
void Renderer::mesh(const Texture* texture, std::span<const Vertex> vertices,
                    std::span<const uint16_t> indices, uint32_t rgb, double alpha) {
    Look look{premultiplied(rgb, state_.alpha * alpha, state_.blendMode)};
    if (!texture) {
        const auto corners = batch_->add(nullptr, vertices.size(), indices, 0);
        for (size_t i = 0; i < vertices.size(); ++i) {
            put(corners[i], {vertices[i].x, vertices[i].y}, {}, look.plain());
        }
        return;
    }
    const Rectangle& content = texture->content();
    if (content.empty()) return;
    const double width = texture->width(), height = texture->height();
    const auto source = [&](const Vertex& vertex) {
        return texture->toPicture().apply({vertex.u * width, vertex.v * height});
    };
    const Rectangle shown{content.x / width, content.y / height, content.width / width,
                          content.height / height};
    const bool whole = std::ranges::all_of(vertices, [&](const Vertex& each) {
        return each.u >= shown.x && each.v >= shown.y && each.u <= shown.right() &&
               each.v <= shown.bottom();
    });
    if (whole) {
        const auto corners = batch_->add(texture->gpu(), vertices.size(), indices, 0);
        for (size_t i = 0; i < vertices.size(); ++i) {
            put(corners[i], {vertices[i].x, vertices[i].y}, source(vertices[i]), look);
        }
        return;
    }

    // Parts of the triangles lie beside the content, or on its repetitions.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const Vertex triangle[] = {vertices[indices[i]], vertices[indices[i + 1]],
                                   vertices[indices[i + 2]]};
        forEachRepetition(triangle, shown, [&](std::span<const Vertex> shape) {
            std::vector<uint16_t> fan;
            // Cutting a triangle by straight lines leaves it convex, so a fan from corner 0 fills
            // it: five corners give 0 1 2, 0 2 3 and 0 3 4.
            for (uint16_t corner = 2; corner < shape.size(); ++corner) {
                fan.insert(fan.end(), {0, static_cast<uint16_t>(corner - 1), corner});
            }
            const auto corners = batch_->add(texture->gpu(), shape.size(), fan, 0);
            for (size_t k = 0; k < shape.size(); ++k) {
                put(corners[k], {shape[k].x, shape[k].y}, source(shape[k]), look);
            }
        });
    }
}

void Renderer::letters(GpuTexture& distances, double slope, std::span<const Letter> letters,
                       const Ink& ink) {
    Look look{premultiplied(ink.rgb, state_.alpha * ink.alpha, state_.blendMode)};
    // Read distances are 0.5 on the edge and grow inwards. They turn into cover over one pixel, or
    // over the distance in which the ink fades.
    const double pixel = 1 / std::max(pixelsPerUnit(), 1e-6);
    // `slope` is how much the read distance changes per unit. The cover is 0.5 where the read
    // distance equals `edge`, and `reach` moves that line outwards. Half of the extra width is
    // added so that a fade runs outwards and leaves the inside full. With a pixel of 0.5, slope
    // 0.1 and neither reach nor fade, edge is 0.5, gain 20 and bias -9.5: a distance of 0.5 gives
    // half cover, 0.525 gives full.
    const double width = std::max(ink.fade, pixel);
    const double edge = 0.5 - (ink.reach + (width - pixel) / 2) * slope;
    const double gain = 1 / (width * slope);
    look.gain = in64ths(gain);
    look.bias = in64ths(0.5 - edge * gain);
    const Matrix toPicture{1.0 / distances.width(), 0, 0, 1.0 / distances.height(), 0, 0};
    for (const Letter& each : letters) {
        rectangle(&distances, each.place, each.source, toPicture, look);
    }
}

// ---- Masks.

void Renderer::testStencil() const {
    // Number 0 means that no mask is open. Otherwise only pixels that bear exactly the current
    // number are drawn.
    if (masks_.number == 0) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, masks_.number, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

// Draws the mask's shape into the stencil buffer alone, with the colours shut off. The batch has
// to be flushed before, or waiting corners would be drawn with these settings. The stencil test is
// left as set here, so callers follow up with testStencil().
void Renderer::mark(const Mask& mask, unsigned test, unsigned operation) {
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(test, masks_.number, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, operation);
    glColorMask(false, false, false, false);
    batch_->setCutting(true);
    marking_ = true;
    drawMask(mask);
    marking_ = false;
    batch_->setCutting(false);
    glColorMask(true, true, true, true);
}

void Renderer::drawMask(const Mask& mask) {
    // A mask is drawn with the state saved when it was pushed, whatever applies now.
    const State outer = std::exchange(state_, mask.state);
    const int before = batch_->drawCalls();
    mask.object->render(*this);
    // Flushed while the caller's stencil and framebuffer settings still hold.
    batch_->flush();
    figures_.maskCalls += batch_->drawCalls() - before;
    state_ = outer;
}

void Renderer::pushMask(DisplayObject& object, const Matrix& place) {
    if (marking_) return;  // a mask's own masks don't count
    batch_->flush();
    const Mask mask = maskAt(object, place);
    if (masks_.open.empty()) {
        // Each outermost mask gets a number of its own, so nothing has to be wiped away after it.
        if (masks_.highest >= highestStencil - deepestMasks) {
            glClear(GL_STENCIL_BUFFER_BIT);
            masks_.highest = 0;
        }
        // Set before marking, because GL_REPLACE writes this very number.
        masks_.number = masks_.highest + 1;
        mark(mask, GL_ALWAYS, GL_REPLACE);
    } else {
        // Only pixels inside the enclosing mask are raised, and the number follows afterwards.
        // With an outer mask at 1, the inner one turns 1 into 2. Where its triangles overlap, the
        // second finds 2 instead of 1 and changes nothing.
        mark(mask, GL_EQUAL, GL_INCR);
        ++masks_.number;
    }
    masks_.highest = std::max(masks_.highest, masks_.number);
    masks_.open.push_back(mask);
    testStencil();
}

void Renderer::popMask() {
    if (marking_) return;
    batch_->flush();
    const Mask mask = masks_.open.back();
    masks_.open.pop_back();
    if (masks_.open.empty()) {
        // The outermost mask's numbers stay in the buffer; the next one takes a higher number and
        // so doesn't match them.
        masks_.number = 0;
    } else {
        // Drawing the same shape again lowers its pixels to the enclosing mask's number, so that
        // this mask covers its whole area once more.
        mark(mask, GL_EQUAL, GL_DECR);
        --masks_.number;
    }
    testStencil();
}

void Renderer::pushPixelMask(DisplayObject& mask, const Matrix& place) {
    if (marking_) return;
    batch_->flush();
    GLint framebuffer = 0;
    // Asked before layer() is called, as creating a layer binds another framebuffer.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &framebuffer);
    // The open masks are put aside, since their numbers live in the stencil buffer of the outer
    // framebuffer and mean nothing in the layer.
    pixelMasks_.push_back({maskAt(mask, place), std::exchange(masks_, {}), framebuffer});
    // Each depth has two layers, one for content and one for shape: 0 and 1 for the first pixel
    // mask, 2 and 3 for one inside it.
    layer(pixelMasks_.size() * 2 - 2).drawInto();
    clear(0, 0, 0, 0);
    testStencil();
}

void Renderer::popPixelMask() {
    if (marking_) return;
    batch_->flush();
    const PixelMask pixelMask = std::move(pixelMasks_.back());
    pixelMasks_.pop_back();
    Layer& content = layer(pixelMasks_.size() * 2);
    // This call may enlarge the list, but `content` refers to the layer itself and not to its
    // slot, so it stays valid.
    Layer& shape = layer(pixelMasks_.size() * 2 + 1);
    shape.drawInto();
    clear(0, 0, 0, 0);
    masks_ = {};
    testStencil();
    drawMask(pixelMask.mask);

    content.drawInto();
    // Multiplies what is in the content layer by the alpha of the shape; the shape's colours play
    // no part. The flush must come before the usual blending returns.
    glBlendFunc(GL_ZERO, GL_SRC_ALPHA);
    whole(shape);
    batch_->flush();
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(pixelMask.framebuffer));
    masks_ = pixelMask.outerMasks;
    testStencil();
    // The result waits in the batch under the outer masks. pushPixelMask flushes before it clears
    // a layer, so this content is drawn before its layer is used again.
    whole(content);
}

Renderer::Mask Renderer::maskAt(DisplayObject& object, const Matrix& place) const {
    Mask mask{&object, state_};
    // The mask's own placing comes first, then that of its surroundings. Alpha and blend mode are
    // neutral, so that a faded parent doesn't weaken the mask's shape.
    mask.state.matrix = place.then(state_.matrix);
    mask.state.alpha = 1;
    mask.state.blendMode = BlendMode::Normal;
    return mask;
}

Renderer::Layer& Renderer::layer(size_t number) {
    if (layers_.size() <= number) layers_.resize(number + 1);
    Ref<Layer>& layer = layers_[number];
    // Layers are kept from picture to picture and made anew only when the size of the output
    // changes.
    if (!layer || layer->width() != width_ || layer->height() != height_) {
        layer = make<Layer>(width_, height_);
    }
    return *layer;
}

void Renderer::whole(Layer& layer) {
    const State outer = std::exchange(state_, {});
    const Look look{0xFFFFFFFF};
    // The source starts at the far edge and has a negative height, which turns the layer upright.
    // A fresh state and plain white leave its colours as they are.
    rectangle(&layer, stage_, {0, 1, 1, -1}, {}, look);
    state_ = outer;
}
