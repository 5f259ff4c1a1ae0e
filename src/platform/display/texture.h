#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "platform/core/object.h"
#include "platform/display/geometry.h"

class GpuTexture;

/// Decoded pixels: 8 bits each of red, green, blue and alpha, colours multiplied by alpha.
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;

    /// PNG or JPEG. Damaged data is a `DataError` that names `source`. Safe to call on a worker
    /// thread.
    static Picture decode(std::span<const uint8_t> data, const std::string& source);
    std::vector<uint8_t> toPng() const;
};

/// A picture on the graphics card, or a part of one. `width` and `height` are those of the full
/// frame in design units; a packed picture was trimmed and covers only `content` of it.
class Texture final : public virtual Object {
public:
    /// `scale` is how many pixels a design unit has.
    static Ref<Texture> fromPicture(const Picture& picture, double scale = 1);
    /// Fully transparent.
    static Ref<Texture> empty(double width, double height);
    /// A part of another one, in its design units. `frame` places the part in a larger empty frame.
    static Ref<Texture> part(const Ref<Texture>& whole, const Rectangle& region,
                             const Rectangle* frame = nullptr, bool rotated = false);

    double width() const { return width_; }
    double height() const { return height_; }
    /// What the picture covers of its frame, in design units.
    const Rectangle& content() const { return content_; }
    /// Where the four corners of `content` (left-top, right-top, left-bottom, right-bottom) lie on
    /// the graphics card's picture, 0 to 1.
    const Point (&corners() const)[4] { return corners_; }
    GpuTexture* gpu() const { return gpu_.get(); }
    double scale() const { return scale_; }

    /// The name under which an atlas gave it; empty for others.
    const std::string& name() const { return name_; }

private:
    friend class TextureAtlas;
    Texture() = default;
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);

    Ref<GpuTexture> gpu_;
    double width_ = 0;
    double height_ = 0;
    double scale_ = 1;
    Rectangle content_;
    Point corners_[4];
    std::string name_;
};

/// Many pictures packed into one.
class TextureAtlas final : public virtual Object {
public:
    /// `regions` is the text of the region file (docs/formats.md).
    TextureAtlas(Ref<Texture> picture, std::string_view regions, const std::string& source);

    /// Null when there is none of that name.
    Ref<Texture> texture(const std::string& name) const;
    /// All whose names begin with `prefix`, sorted by name.
    std::vector<Ref<Texture>> textures(const std::string& prefix) const;
    std::vector<std::string> names(const std::string& prefix = {}) const;
    const Ref<Texture>& picture() const { return picture_; }

private:
    Ref<Texture> picture_;
    std::map<std::string, Ref<Texture>> textures_;
};
