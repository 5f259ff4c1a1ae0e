#pragma once

#include <future>

#include "model/assets/resource_item.h"
#include "platform/display/picture.h"

namespace model {

/// A picture as a texture. It is decoded while the game goes on.
class ImageResourceItem final : public ResourceItem {
public:
    using ResourceItem::ResourceItem;

    const Ref<Texture>& texture() const { return texture_; }

protected:
    void taskCompleted() override;
    void dispose() override { texture_ = nullptr; }

private:
    Ref<ResourceReferer> makeReferer() override;
    void show(Picture picture, std::function<Picture()> decode);

    Ref<Texture> texture_;
};

class ImageResourceReferer final : public ResourceReferer, public IImageResource {
public:
    using ResourceReferer::ResourceReferer;
    Ref<Texture> texture() const override;
};

}  // namespace model
