#include "platform/display/texture.h"

#include "platform/core/missing.h"

Ref<Texture> Texture::fromPicture(Picture picture, double scale, PictureTexture::Restore restore) {
    return fromGpu(make<PictureTexture>(std::move(picture), std::move(restore)), scale);
}

Ref<Texture> Texture::fromGpu(Ref<GpuTexture> picture, double scale) {
    Ref<Texture> texture = make<Texture>(picture->width() / scale, picture->height() / scale);
    texture->scale_ = scale;
    texture->content_ = {0, 0, texture->width_, texture->height_};
    // Scales the frame to 0 to 1: a picture of 200 by 100 pixels at scale 2 measures 100 by 50
    // units, and the point (50, 25) becomes (0.5, 0.5).
    texture->toPicture_ = {1 / texture->width_, 0, 0, 1 / texture->height_, 0, 0};
    texture->gpu_ = std::move(picture);
    return texture;
}

Ref<Texture> Texture::empty(double width, double height) {
    return make<Texture>(width, height);
}

Ref<Texture> Texture::part(const Ref<Texture>& whole, const Rectangle& region,
                           const Rectangle* frame, bool rotated) {
    // The region as it stands upright, and from there to the whole's frame.
    Rectangle upright{0, 0, region.width, region.height};
    Matrix toWhole{1, 0, 0, 1, region.x, region.y};
    if (rotated) {
        std::swap(upright.width, upright.height);
        // The upright part's top left corner is the top right one of the region. For a region at
        // (10, 20), 30 wide and 40 high, the upright part is 40 by 30; its (0, 0) lies at (40, 20)
        // and its (40, 30) at (10, 60).
        toWhole = {0, 1, -1, 0, region.right(), region.y};
    }

    Ref<Texture> texture =
        make<Texture>(frame ? frame->width : upright.width, frame ? frame->height : upright.height);
    const Point offset = frame ? Point{frame->x, frame->y} : Point{};
    texture->gpu_ = whole->gpu_;
    texture->scale_ = whole->scale_;
    // Where the whole is empty, so is its part.
    const Rectangle visible = toWhole.inverted().bounds(whole->content_).intersection(upright);
    texture->content_ = {visible.x + offset.x, visible.y + offset.y, visible.width, visible.height};
    // Read from left to right: frame to upright part, to the whole's frame, to the picture.
    texture->toPicture_ =
        Matrix{1, 0, 0, 1, -offset.x, -offset.y}.then(toWhole).then(whole->toPicture_);
    return texture;
}

Ref<Texture> Texture::missing(const std::string& name) {
    // Reports at every call, while the picture below is made only once and shared by all missing
    // names.
    MissingContent::report("texture", name);
    // The stand-in is a chessboard of magenta: nobody draws one on purpose.
    static const Ref<Texture> standIn = [] {
        Picture picture(100, 100);
        for (size_t i = 0; i < 100 * 100; ++i) {
            // Squares of 25 pixels, counted across and down; 2500 is 25 rows of 100. Pixel 2530 is
            // in column square 1 and row square 1, and the sum 2 makes it dark.
            const bool dark = (i % 100 / 25 + i / 2500) % 2 == 0;
            const uint8_t colours[] = {255, 0, 255, 255};
            std::copy_n(colours, 4, &picture.pixels[i * 4]);
            if (dark) picture.pixels[i * 4] = picture.pixels[i * 4 + 2] = 60;
        }
        return fromPicture(std::move(picture));
    }();
    return standIn;
}
