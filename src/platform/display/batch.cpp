/*
 * Gathers triangles between flushes and draws them together. Each call to `add` appends corners
 * and indices and notes which texture they read; the work goes out in one draw call when the
 * corners, the textures or the pixels reach their limit, or when someone calls `flush`. The shader
 * for a call is built on first need, by the number of its textures and by whether it cuts, and is
 * kept as long as the batch. A picture starts with `begin` and needs a last `flush`, since `begin`
 * throws away what is still waiting.
 */
#include "platform/display/batch.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>

#include "platform/core/error.h"
#include "platform/display/gpu_texture.h"

namespace {

// Indices have 16 bits, so one draw call can only reach corners 0 to 65535.
constexpr size_t maxCorners = 65536;

/// Some renderers read all textures of a draw call for each pixel. What covers much of the screen
/// is therefore drawn before another texture joins it.
constexpr double manyPixels = 250'000;

// The division by `place.z` that follows undoes the multiplied `x y`. On a stage 800 wide, x = 400
// with w = 1 gives 400 * 2 / 800 - 1 = 0, the middle. The signs for y are swapped because the
// stage counts downwards and GL upwards.
constexpr const char* vertexShader = R"(#version 300 es
uniform vec2 stageSize;
layout(location = 0) in vec3 place;
layout(location = 1) in vec2 source;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec4 look;
out vec4 reading;
out vec4 tint;
flat out int slot;

void main() {
    gl_Position = vec4(place.x * 2.0 / stageSize.x - place.z,
                       place.z - place.y * 2.0 / stageSize.y, 0.0, place.z);
    reading = vec4(source, look.xy / 64.0);
    tint = colour;
    slot = int(look.z);
}
)";

// This version of the shader language allows only constant indices into an array of samplers, so
// the slot is picked by a chain of comparisons. The last texture needs none: with two textures,
// slot 0 reads the first and whatever is left reads the second.
std::string fragmentShader(size_t textures, bool cutting) {
    std::string text = "#version 300 es\nprecision highp float;\nuniform sampler2D textures[" +
                       std::to_string(textures) + "];" + R"(
in vec4 reading;
in vec4 tint;
flat in int slot;
out vec4 result;

void main() {
    vec4 texel;
)";
    for (size_t i = 0; i < textures; ++i) {
        const std::string number = std::to_string(i);
        text += i + 1 < textures ? "    if (slot == " + number + ") " : "    ";
        text += "texel = texture(textures[" + number + "], reading.xy);\n";
        if (i + 1 < textures) text += "    else\n";
    }
    // The clamp comes before the tint, so a steep gain ends at 0 or 1 and can't push the colour
    // beyond `tint`.
    text += "    result = clamp(texel * reading.z + reading.w, 0.0, 1.0) * tint;\n";
    if (cutting) text += "    if (result.a < 0.5) discard;\n";
    return text + "}\n";
}

// Throws with the start of the compiler's log, so a shader that is returned has compiled.
unsigned compile(GLenum kind, const std::string& text) {
    const unsigned shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (!compiled) {
        char log[1000] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        throw Error(std::string("A shader can't be compiled: ") + log);
    }
    return shader;
}

/// Software reads every texture of a draw call for each pixel, graphics cards only the right one.
size_t texturesAtOnce() {
    // The name is null when no context is current; that counts as a graphics card.
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const bool software = name && (std::string_view(name).find("llvmpipe") != std::string::npos ||
                                   std::string_view(name).find("softpipe") != std::string::npos);
    return software ? 5 : 8;
}

}  // namespace

// Needs a current context, whose number is kept so that `onCard` can later tell whether the names
// made here still mean anything.
Batch::Batch() : maxTextures_(texturesAtOnce()), context_(GpuContext::number()) {
    glGenVertexArrays(1, &array_);
    glBindVertexArray(array_);
    glGenBuffers(2, buffers_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    // The vertex array remembers this binding, which is why `flush` binds the array and then fills
    // the index buffer without naming it.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    const auto attribute = [](unsigned index, int size, GLenum type, bool share, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, size, type, share, sizeof(Corner),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, false, offsetof(Corner, x));
    attribute(1, 2, GL_FLOAT, false, offsetof(Corner, u));
    // `true` maps the bytes 0 to 255 to 0 to 1. The shorts below arrive as they are, so a gain of
    // 64 is 64.0 until the shader divides it.
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Corner, colour));
    // Reads four shorts in a row from `gain` on, so `gain`, `bias` and `slot` must stay neighbours
    // in this order: the shader takes them as `look.x`, `look.y` and `look.z`.
    attribute(3, 4, GL_SHORT, false, offsetof(Corner, gain));
}

bool Batch::onCard() const {
    return context_ == GpuContext::number();
}

Batch::~Batch() {
    // In another context the same numbers may name somebody else's objects, so nothing is deleted
    // there.
    if (!onCard()) return;
    for (const auto& [key, program] : programs_) glDeleteProgram(program.name);
    glDeleteBuffers(2, buffers_);
    glDeleteVertexArrays(1, &array_);
}

void Batch::begin(double stageWidth, double stageHeight) {
    forget();
    stageWidth_ = static_cast<float>(stageWidth);
    stageHeight_ = static_cast<float>(stageHeight);
    cutting_ = false;
    drawCalls_ = 0;
    triangles_ = 0;
}

// Finds the texture's place in this draw call, and may flush to make room. Without a texture the
// slot is 0 and no place is taken. The list holds plain pointers, so a texture has to live until
// the flush.
int16_t Batch::slotFor(GpuTexture* texture, double pixels) {
    if (!texture) return 0;
    const auto found = std::find(textures_.begin(), textures_.end(), texture);
    if (found != textures_.end()) return static_cast<int16_t>(found - textures_.begin());
    // With 200,000 pixels collected, a new texture for 100,000 more starts a new call; a texture
    // that is already in the list never does.
    if (textures_.size() == maxTextures_ || (!textures_.empty() && pixels_ + pixels > manyPixels)) {
        flush();
    }
    textures_.push_back(texture);
    return static_cast<int16_t>(textures_.size() - 1);
}

// The caller fills in everything but `slot`. The span points into `corners_`, so it holds only
// until the next `add` or `flush`.
std::span<Batch::Corner> Batch::add(GpuTexture* texture, size_t corners,
                                    std::span<const uint16_t> indices, double pixels) {
    // This has to come before `slotFor`: a flush empties the list of textures, and a slot found
    // earlier would point to nothing.
    if (corners_.size() + corners > maxCorners) flush();
    const int16_t slot = slotFor(texture, pixels);
    pixels_ += pixels;

    // Read after both possible flushes, which set the count back to 0. With 100 corners waiting,
    // the caller's index 2 becomes 102.
    const size_t first = corners_.size();
    for (const uint16_t index : indices) indices_.push_back(static_cast<uint16_t>(first + index));
    corners_.resize(first + corners);
    const std::span<Corner> added(&corners_[first], corners);
    for (Corner& each : added) each.slot = slot;
    return added;
}

void Batch::flush() {
    if (indices_.empty()) return;
    const Program& program = this->program();
    glUseProgram(program.name);
    glUniform2f(program.stageSize, stageWidth_, stageHeight_);
    // Texture i goes to unit i, where `program` has pointed sampler i.
    for (size_t i = 0; i < textures_.size(); ++i) {
        glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(i));
        textures_[i]->bind();
    }
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners_.size() * sizeof(Corner)),
                 corners_.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER,
                 static_cast<GLsizeiptr>(indices_.size() * sizeof(uint16_t)), indices_.data(),
                 GL_STREAM_DRAW);
    // The null pointer is an offset: indices are read from the start of the bound index buffer.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices_.size()), GL_UNSIGNED_SHORT, nullptr);

    ++drawCalls_;
    triangles_ += static_cast<int>(indices_.size() / 3);
    forget();
}

void Batch::forget() {
    corners_.clear();
    indices_.clear();
    textures_.clear();
    pixels_ = 0;
}

// `cutting_` counts when the batch is drawn, not when corners are added. Plain colours alone still
// get a shader with one texture, as an array of samplers can't be empty.
const Batch::Program& Batch::program() {
    const size_t textures = std::max<size_t>(textures_.size(), 1);
    Program& program = programs_[{textures, cutting_}];
    // A new entry of the map has the name 0, which GL never gives to a program.
    if (program.name) return program;

    program.name = glCreateProgram();
    for (const unsigned shader :
         {compile(GL_VERTEX_SHADER, vertexShader),
          compile(GL_FRAGMENT_SHADER, fragmentShader(textures, cutting_))}) {
        glAttachShader(program.name, shader);
        // GL only marks the shader here; it lives on as long as the program it is attached to.
        glDeleteShader(shader);
    }
    glLinkProgram(program.name);
    program.stageSize = glGetUniformLocation(program.name, "stageSize");
    // `glUniform1i` writes to the program in use, so this one must be current before its samplers
    // are set.
    glUseProgram(program.name);
    for (size_t i = 0; i < textures; ++i) {
        const std::string name = "textures[" + std::to_string(i) + "]";
        glUniform1i(glGetUniformLocation(program.name, name.c_str()), static_cast<GLint>(i));
    }
    return program;
}
