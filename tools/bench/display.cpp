// What it costs to draw a full screen of moving pictures, texts and masks, held against the least
// that such a picture can cost: the same corners, finished beforehand and handed to OpenGL by hand.

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <random>

#include "bench.h"
#include "platform/display/fonts.h"
#include "platform/display/images.h"
#include "platform/display/renderer.h"
#include "platform/display/stage.h"
#include "platform/display/text_field.h"
#include "platform/system/file.h"
#include "platform/system/window.h"

namespace {

// The vertex shader of ByHand has half of each size written in it, 1024 and 768: they have to
// change together.
constexpr int width = 2048;
constexpr int height = 1536;
constexpr int atlases = 4;
constexpr int texts = 200;
constexpr int masks = 20;
constexpr int measuredFrames = 60;

// ---- The scene.

/// An atlas of 64 round pieces.
Ref<Texture> makeAtlas(int number) {
    Picture picture(1024, 1024);
    for (int y = 0; y < 1024; ++y) {
        for (int x = 0; x < 1024; ++x) {
            // Each piece is a square of 128 with its middle at 63.5, so a circle of radius 60
            // leaves some pixels untouched between neighbours.
            if (std::hypot(x % 128 - 63.5, y % 128 - 63.5) > 60) continue;
            const auto i = static_cast<size_t>(y * 1024 + x) * 4;
            picture.pixels[i + static_cast<size_t>(number % 3)] = static_cast<uint8_t>(x / 4);
            picture.pixels[i + 3] = 255;
        }
    }
    return Texture::fromPicture(std::move(picture));
}

class Scene {
public:
    Scene(int pictures, bool alone) : stage(make<Stage>(width, height)) {
        std::vector<Ref<Texture>> pieces;
        // The atlas changes fastest: pieces 0 to 3 come from four different atlases. Pictures take
        // the pieces in turn, so neighbours in drawing order don't share an atlas.
        for (int i = 0; i < 64; ++i) {
            for (int atlas = 0; atlas < atlases; ++atlas) {
                if (i == 0) atlases_.push_back(makeAtlas(atlas));
                pieces.push_back(Texture::part(atlases_[static_cast<size_t>(atlas)],
                                               {i % 8 * 128.0, i / 8 * 128.0, 128, 128}));
            }
        }
        std::mt19937 random(7);
        // The standard fixes what mt19937 gives but not what its distributions make of it, so a
        // plain remainder keeps the scene the same on each platform.
        const auto below = [&](int limit) {
            return static_cast<double>(random() % static_cast<unsigned>(limit));
        };
        for (int i = 0; i < pictures; ++i) {
            auto image = make<Image>(pieces[static_cast<size_t>(i) % pieces.size()]);
            // The middle of a piece of 128, so that a picture turns about its own centre. With
            // 5000 pictures the scale below is about 0.2, which makes each about 25 pixels wide.
            image->setPivot(64, 64);
            // However many there are, they cover the screen about once: their number is what
            // counts.
            image->setScale(std::sqrt(width * height / 1.0 / pictures) / 128);
            image->setPosition(below(width), below(height));
            moving_.push_back(image);
            stage->addChild(image);
        }
        if (alone) return;
        for (int i = 0; i < texts; ++i) {
            auto text =
                make<TextField>(200, 50, "Text " + std::to_string(1000 + i), "outlined", 32);
            text->setPosition(below(width - 200), below(height - 50));
            stage->addChild(text);
        }
        // Masked images have to come last: ByHand::show turns the stencil test on at the first of
        // them and off only at the end of the frame.
        for (int i = 0; i < masks; ++i) {
            auto image = make<Image>(pieces[static_cast<size_t>(i)]);
            image->setPosition(below(width - 128), below(height - 128));
            auto mask = make<Canvas>();
            mask->drawEllipse(10, 20, 100, 80);
            image->setMask(mask);
            stage->addChild(image);
        }
    }

    void move() {
        // Each picture gets a new place and rotation in every frame, so its corners can't be kept
        // from the one before. Odd ones go right and even ones left, so they don't drift off
        // together.
        for (size_t i = 0; i < moving_.size(); ++i) {
            Image& image = *moving_[i];
            image.setPosition(image.x() + (i % 2 ? 1 : -1), image.y() + 0.5);
            image.setRotation(image.rotation() + 0.05);
        }
    }

    const Ref<Stage> stage;

private:
    std::vector<Ref<Texture>> atlases_;
    std::vector<Ref<Image>> moving_;
};

// ---- The same by hand.

/// Writes down the corners of all that a stage draws, once, and then draws them as they are.
class ByHand final : public Painter {
public:
    // Runs the stage through the overrides below, which fill parts_ instead of drawing. This
    // happens once, before the scene first moves, so show() repeats the starting picture. The rest
    // needs a current OpenGL context.
    explicit ByHand(Stage& stage) {
        draw(stage);
        // Turns pixels into OpenGL's range with y pointing up: (0, 0) becomes (-1, 1) and (2048,
        // 1536) becomes (1, -1).
        const char* vertexShader = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 source;
layout(location = 2) in vec4 colour;
out vec2 at;
flat out vec4 tint;
void main() {
    gl_Position = vec4(place.x / 1024.0 - 1.0, 1.0 - place.y / 768.0, 0.0, 1.0);
    at = source;
    tint = colour;
})";
        pictures_ = program(vertexShader, "texture(picture, at) * tint");
        letters_ =
            program(vertexShader, "clamp(texture(picture, at) * look.x + look.y, 0.0, 1.0) * tint");
        glGenVertexArrays(1, &array_);
        glBindVertexArray(array_);
        glGenBuffers(2, buffers_);
        glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
        for (unsigned i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
        // The vertex array remembers the buffer bound at this moment, so buffers_[0] has to be
        // bound before. The offsets are those of Corner: two floats, two floats, four bytes.
        glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Corner), offset(0));
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Corner), offset(8));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Corner), offset(16));
    }

    void show() {
        // The renderer draws between two calls with settings of its own, so the state needed here
        // is set anew in each frame.
        glViewport(0, 0, width, height);
        glClearColor(1, 1, 1, 1);
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glBindVertexArray(array_);
        glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
        glActiveTexture(GL_TEXTURE0);
        int number = 0;
        for (const Part& part : parts_) {
            glUseProgram(part.gain == 1 ? pictures_ : letters_);
            if (part.gain != 1) glUniform2f(0, part.gain, part.bias);
            part.texture->bind();
            if (part.mask > 0) {
                glEnable(GL_STENCIL_TEST);
                // Each mask gets the next number, starting from 1 in a stencil cleared to 0, so
                // nothing has to be cleared between masks. The marking part writes its number with
                // colours off, and the parts after it draw only where they find it. Eight bits are
                // enough for 255 masks.
                number += part.mask == 1;
                glStencilFunc(part.mask == 1 ? GL_ALWAYS : GL_EQUAL, number, 255);
                glStencilOp(GL_KEEP, GL_KEEP, part.mask == 1 ? GL_REPLACE : GL_KEEP);
                glColorMask(part.mask == 2, part.mask == 2, part.mask == 2, part.mask == 2);
            }
            glBufferData(GL_ARRAY_BUFFER, bytes(part.corners), part.corners.data(), GL_STREAM_DRAW);
            glBufferData(GL_ELEMENT_ARRAY_BUFFER, bytes(part.indices), part.indices.data(),
                         GL_STREAM_DRAW);
            glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(part.indices.size()), GL_UNSIGNED_INT,
                           nullptr);
        }
        glDisable(GL_STENCIL_TEST);
        glColorMask(true, true, true, true);
    }

    void picture(const Texture* texture, const Rectangle& place, uint32_t,
                 const Rectangle&) override {
        add(part(texture->gpu(), 1, 0), place, texture->toPicture().bounds(texture->content()),
            ~0u);
    }
    void mesh(const Texture*, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
              uint32_t, double) override {
        // Suits the shape of a mask: pushMask has just added the last part, still empty, so the
        // indices need no shift. Colours are off while it is drawn, so the source doesn't matter.
        Part& part = parts_.back();
        for (const uint16_t each : indices) part.indices.push_back(each);
        for (const Vertex& each : vertices) addCorner(part, {each.x, each.y}, {}, ~0u);
    }
    void letters(GpuTexture& distances, double slope, std::span<const Letter> letters,
                 const Ink& ink) override {
        const double fade = std::max(ink.fade, 1.0);
        // Turns a distance into coverage, 0.5 where the distance is 0.5 - reach * slope. With fade
        // 1, slope 0.125 and reach 2, gain is 8 and bias -1.5: coverage is 0 at 0.1875, 0.5 at
        // 0.25 and 1 at 0.3125.
        const double gain = 1 / (fade * slope);
        Part& into = part(&distances, static_cast<float>(gain),
                          static_cast<float>(0.5 - gain * (0.5 - ink.reach * slope)));
        for (const Letter& each : letters) {
            const Rectangle& s = each.source;
            const double w = distances.width(), h = distances.height();
            add(into, each.place, {s.x / w, s.y / h, s.width / w, s.height / h},
                ink.rgb | 0xFF000000);
        }
    }
    void pushMask(DisplayObject& mask, const Matrix& place) override {
        // The texture doesn't show, as only the stencil is written, but show() binds one for each
        // part. So something must have been drawn before the first mask.
        parts_.push_back({parts_.front().texture, 1, 0, 1, {}, {}});
        drawAt(place, 1, [&] { mask.render(*this); });
        masked_ = true;
    }
    void popMask() override { masked_ = false; }
    void pushPixelMask(DisplayObject&, const Matrix&) override {}
    void popPixelMask() override {}

private:
    // Handed to OpenGL as it lies in memory, 20 bytes each, so a change here needs one in the
    // constructor's offsets.
    struct Corner {
        float x, y, u, v;
        uint32_t colour;
    };
    struct Part {
        GpuTexture* texture;
        float gain, bias;
        int mask;  // 0 none, 1 marks it, 2 shows through it
        std::vector<Corner> corners;
        std::vector<uint32_t> indices;
    };

    template <class T>
    static GLsizeiptr bytes(const std::vector<T>& list) {
        return static_cast<GLsizeiptr>(list.size() * sizeof(T));
    }

    static unsigned program(const char* vertexShader, const std::string& result) {
        const std::string fragmentShader =
            "#version 300 es\nprecision highp float;\n"
            "uniform sampler2D picture;\nuniform vec2 look;\nin vec2 at;\nflat in vec4 tint;\nout "
            "vec4 result;\n"
            "void main() { result = " +
            result + "; }";
        const unsigned made = glCreateProgram();
        for (const auto& [kind, text] :
             {std::pair<GLenum, const char*>{GL_VERTEX_SHADER, vertexShader},
              {GL_FRAGMENT_SHADER, fragmentShader.c_str()}}) {
            const unsigned shader = glCreateShader(kind);
            glShaderSource(shader, 1, &text, nullptr);
            glCompileShader(shader);
            glAttachShader(made, shader);
        }
        glLinkProgram(made);
        return made;
    }

    /// By hand one would sort: all that is alike goes into one call, whatever its order was.
    Part& part(GpuTexture* texture, float gain, float bias) {
        // Under a mask nothing is merged, for a part belongs to the marking part before it. The
        // reference returned holds only until parts_ grows.
        if (masked_) return parts_.emplace_back(Part{texture, gain, bias, 2, {}, {}});
        for (Part& each : parts_) {
            if (each.texture == texture && each.gain == gain && each.mask == 0) return each;
        }
        return parts_.emplace_back(Part{texture, gain, bias, 0, {}, {}});
    }
    void addCorner(Part& part, const Point& place, const Point& source, uint32_t colour) {
        const Point at = matrix().apply(place);
        part.corners.push_back({static_cast<float>(at.x), static_cast<float>(at.y),
                                static_cast<float>(source.x), static_cast<float>(source.y),
                                colour});
    }
    void add(Part& part, const Rectangle& place, const Rectangle& source, uint32_t colour) {
        // Taken before the corners are added. The two triangles share the edge between corners 1
        // and 2: the second rectangle of a part gets 4, 5, 6, 6, 5, 7.
        const auto first = static_cast<uint32_t>(part.corners.size());
        for (const uint32_t i : {0, 1, 2, 2, 1, 3}) part.indices.push_back(first + i);
        addCorner(part, {place.x, place.y}, {source.x, source.y}, colour);
        addCorner(part, {place.right(), place.y}, {source.right(), source.y}, colour);
        addCorner(part, {place.x, place.bottom()}, {source.x, source.bottom()}, colour);
        addCorner(part, {place.right(), place.bottom()}, {source.right(), source.bottom()}, colour);
    }

    std::vector<Part> parts_;
    bool masked_ = false;
    unsigned pictures_, letters_;
    unsigned array_, buffers_[2];
};

// ---- Both in turn, so that whatever else the machine does strikes them alike.

/// pomki-bench display [PICTURES [alone]]; "alone" leaves texts and masks out.
const Benchmark displayBenchmark("display", [](const Benchmark::Options& options) {
    const int pictures = options.empty() ? 5000 : std::atoi(options[0].c_str());
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    // The window comes first, as textures and shaders need its OpenGL context, and the fonts come
    // before the texts that use them.
    const auto window = make<Window>("bench", width, height);
    Renderer renderer;
    Fonts::setFiles({{File::installation().at("asseets/fonts/Comfortaa-Bold.ttf").path()}});
    Fonts::add("outlined", {0x287542, 2, 1});
    Scene scene(pictures, options.size() > 1 && options[1] == "alone");
    ByHand byHand(*scene.stage);

    std::vector<double> ours, floor;
    const auto measure = [](std::vector<double>& into, auto&& draw) {
        const double start = threadMs();
        draw();
        // Makes OpenGL finish the frame here, so that work it has put off isn't charged to the
        // other side's measurement.
        glFinish();
        into.push_back(threadMs() - start);
    };
    for (int i = 0; i < measuredFrames; ++i) {
        measure(ours, [&] {
            scene.move();
            renderer.draw(*scene.stage, width, height);
        });
        measure(floor, [&] { byHand.show(); });
    }
    const auto median = [](std::vector<double>& values) {
        // Enough for the median: the value at index 30 is in its sorted place, while the others
        // may be in any order.
        std::ranges::nth_element(values, values.begin() + measuredFrames / 2);
        return values[measuredFrames / 2];
    };
    // A mask takes one call to mark it, and one for what shows through it.
    const int forMasks = 2 * renderer.figures().maskCalls;
    return Benchmark::Figures{
        {"pictures", pictures},
        {"ms_per_frame", median(ours)},
        {"floor_ms", median(floor)},
        {"draw_calls", renderer.figures().drawCalls - forMasks},
        {"draw_calls_for_masks", forMasks},
    };
});

}  // namespace
