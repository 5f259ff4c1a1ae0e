#include "model/assets/image_resource.h"

#include <regex>

#include "platform/display/texture.h"
#include "platform/system/jobs.h"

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

}  // namespace

void ImageResourceItem::taskCompleted() {
    const bool missing = !dynamicData() && task().params().optional();
    if (removed() || missing) {
        complete();
        return;
    }
    if (!dynamicData()) throw DataError("There is no picture");
    const auto decode = [bytes = dynamicData()->bytes, name = url().url()] {
        return Picture::decode(*bytes, name);
    };
    Jobs::start(this, decode, [this, decode](std::future<Picture> picture) {
        try {
            if (!removed()) {
                // Should the graphics card lose it, the file is decoded anew: it is much smaller.
                texture_ = Texture::fromPicture(picture.get(), pixelsPerUnit(url()), decode);
            }
        } catch (...) {
            complete(std::current_exception());
            return;
        }
        complete();
    });
}

Ref<ResourceReferer> ImageResourceItem::makeReferer() {
    return make<ImageResourceReferer>(this);
}

Ref<Texture> ImageResourceReferer::texture() const {
    const auto* image = dynamic_cast<ImageResourceItem*>(item().get());
    return image ? image->texture() : nullptr;
}

}  // namespace model
