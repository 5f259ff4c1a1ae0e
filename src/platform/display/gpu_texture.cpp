/*
 * Creates textures on the card at the first `bind()` and again after the context has changed, and
 * sends pixels when they are missing or outdated. All of it needs a current GL context.
 */
#include "platform/display/gpu_texture.h"

#include <epoxy/gl.h>

GpuTexture::~GpuTexture() {
    // A name from a lost context must not be deleted, since the new one may have given it to
    // another texture.
    if (onCard()) glDeleteTextures(1, &name_);
}

unsigned GpuTexture::bind() {
    const bool whole = !onCard();
    if (whole) {
        glGenTextures(1, &name_);
        context_ = GpuContext::number();
    }
    glBindTexture(GL_TEXTURE_2D, name_);
    if (whole) {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    if (whole || !upToDate_) send(whole);
    upToDate_ = true;
    return name_;
}

PictureTexture::PictureTexture(Picture picture, Restore restore)
    : GpuTexture(picture.width, picture.height),
      picture_(std::move(picture)),
      restore_(std::move(restore)) {}

void PictureTexture::send(bool) {
    if (picture_.pixels.empty()) picture_ = restore_();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, picture_.width, picture_.height, 0, GL_RGBA,
                 GL_UNSIGNED_BYTE, picture_.pixels.data());
    // The pixels are dropped once sent if `restore_` can supply them again; the next `send` finds
    // them empty and fetches them.
    if (restore_) picture_ = {};
}
