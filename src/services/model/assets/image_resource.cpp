#include "services/model/assets/image_resource.h"

#include <algorithm>
#include <regex>

#include "platform/core/time.h"
#include "platform/display/compressed_texture.h"
#include "platform/display/texture.h"
#include "platform/system/file.h"
#include "services/model/assets/asset_tasks.h"

namespace model {
namespace {

/// Pictures of the folder "2x", or with a name like "atlas_x2.png", have a pixel for every two
/// design units.
double pixelsPerUnit(const AssetUrl& url) {
    static const std::regex folder(R"(/([1-9])x/)");
    static const std::regex suffix(R"(_x([1-9])\.)");
    std::smatch scale;
    const bool found = !url.extended() && (std::regex_search(url.url(), scale, folder) ||
                                           std::regex_search(url.url(), scale, suffix));
    return found ? 1.0 / std::stoi(scale.str(1)) : 1;
}

/// A friend's photo may come from anybody.
void refuseLargePhoto(const Picture& photo, const std::string& name) {
    constexpr int mostSide = 2048;
    if (std::max(photo.width, photo.height) > mostSide) {
        throw DataError(name + ": the photo is too large");
    }
}

}  // namespace

void ImageResourceItem::taskCompleted() {
    const bool missing = !dynamicData() && task().params().optional();
    if (removed() || missing) {
        complete();
        return;
    }
    if (!dynamicData()) throw DataError("There is no picture");
    if (!url().url().ends_with(".atf")) {
        decode();
        return;
    }
    texture_ = Texture::fromGpu(CompressedTexture::create(dynamicData()->bytes, url().url()),
                                pixelsPerUnit(url()));
    GpuContext::lost().add(this, [this] { restore(); });
    complete();
}

void ImageResourceItem::decode() {
    const auto read = [bytes = dynamicData()->bytes, name = url().url(),
                       isPhoto = url().extended()] {
        if (isPhoto) refuseLargePhoto(Picture::measure(*bytes, name), name);
        return Picture::decode(*bytes, name);
    };
    const auto readNow = [read, bytes = dynamicData()->bytes, name = url().url()] {
        return decodesWhenDrawn_ ? Picture::measure(*bytes, name) : read();
    };
    const auto take = [this, read](std::future<Picture> picture) {
        try {
            // Should the graphics card lose the picture, its file is decoded anew. The file is much
            // smaller, and one that lies on this machine needn't be kept in memory at all.
            const std::string& file = dynamicData()->nativePath;
            PictureTexture::Restore again = read;
            if (!file.empty()) {
                again = [file] { return Picture::decode(File(file).read(), file); };
                dynamicData()->bytes = nullptr;
            }
            texture_ = Texture::fromPicture(picture.get(), pixelsPerUnit(url()), std::move(again));
        } catch (...) {
            complete(std::current_exception());
            return;
        }
        complete();
    };
    const Ref<ISuspended> decoding = Jobs::start(this, readNow, take, urgencyOf(task().params()));
    removedSignal.addOnce(this, [this, decoding] {
        if (completed()) return;
        decoding->release();
        complete();
    });
}

void ImageResourceItem::restore() {
    if (!texture_ || !texture_->gpu()->isLost()) return;
    restoring_->release();
    restoring_ = lostPictures_->invalidate(this);
    const int delayMs = 100 * (lostPictures_->totalResourcesCount() + 1) + 500;
    Timers::once(this, delayMs, [this] {
        if (texture_) texture_->gpu()->bind();
        restoring_->release();
    });
}

void ImageResourceItem::dispose() {
    texture_ = nullptr;
    restoring_->release();
}

Ref<ResourceReferer> ImageResourceItem::makeReferer() {
    return make<ImageResourceReferer>(this);
}

Ref<Texture> ImageResourceReferer::texture() const {
    const auto* image = dynamic_cast<ImageResourceItem*>(item().get());
    return image ? image->texture() : nullptr;
}

}  // namespace model
