#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/display/geometry.h"
#include "platform/display/gpu_texture.h"

class XmlElement;

/// A picture as display objects show it: the whole of one on the graphics card, or a part. `width`
/// and `height` are those of the frame, in design units; a packed picture was trimmed and covers
/// only `content` of its frame.
class Texture final : public virtual Object {
public:
    /// `scale` is how many pixels a design unit has. `restore` decodes the picture anew should the
    /// graphics card lose it; without it the pixels stay in memory.
    static Ref<Texture> fromPicture(Picture picture, double scale = 1,
                                    PictureTexture::Restore restore = nullptr);
    static Ref<Texture> fromGpu(Ref<GpuTexture> picture, double scale);
    /// Fully transparent.
    static Ref<Texture> empty(double width, double height);
    /// A part of another one, in its design units. `frame` is the part's place in a larger empty
    /// frame. A `rotated` part lies there turned clockwise by a quarter.
    static Ref<Texture> part(const Ref<Texture>& whole, const Rectangle& region,
                             const Rectangle* frame = nullptr, bool rotated = false);
    /// What stands in for a texture that the content lacks; says so, too.
    static Ref<Texture> missing(const std::string& name);

    double width() const { return width_; }
    double height() const { return height_; }
    /// What the picture covers of its frame, in design units.
    const Rectangle& content() const { return content_; }
    /// From the frame to the picture on the graphics card, 0 to 1 both.
    const Matrix& toPicture() const { return toPicture_; }
    /// Null for an empty one.
    GpuTexture* gpu() const { return gpu_.get(); }
    double scale() const { return scale_; }

    /// The name under which an atlas gave it; empty for others.
    const std::string& name() const { return name_; }

private:
    friend class TextureAtlas;
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);

    Texture(double width, double height) : width_(width), height_(height) {}

    Ref<GpuTexture> gpu_;
    double width_;
    double height_;
    double scale_ = 1;
    Rectangle content_;
    Matrix toPicture_;
    std::string name_;
};

/// Many pictures packed into one.
class TextureAtlas final : public virtual Object {
public:
    /// `regions` is the region file (docs/formats.md). Errors name `source`.
    TextureAtlas(Ref<Texture> picture, const XmlElement& regions, const std::string& source);
    TextureAtlas(Ref<Texture> picture, std::string_view regions, const std::string& source);

    /// Null when there is none of that name.
    Ref<Texture> texture(const std::string& name) const;
    /// All whose names begin with `prefix`, sorted by name.
    std::vector<Ref<Texture>> textures(const std::string& prefix) const;
    std::vector<std::string> names(const std::string& prefix = {}) const;
    const Ref<Texture>& picture() const { return picture_; }

private:
    void read(const XmlElement& regions, const std::string& source);

    Ref<Texture> picture_;
    std::map<std::string, Ref<Texture>> textures_;
};
