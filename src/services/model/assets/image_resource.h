#pragma once

#include "services/model/assets/invalidate_resources.h"
#include "services/model/assets/resource_item.h"

namespace model {

/// A picture as a texture. It is decoded while the game goes on; one that is compressed for phones
/// goes to the graphics card as it is.
class ImageResourceItem final : public ResourceItem {
public:
    ImageResourceItem(Inject in, Ref<IAssetTask> task)
        : ResourceItem(in, std::move(task)), lostPictures_(in) {}

    const Ref<Texture>& texture() const { return texture_; }

    /// For a game that hardly ever draws: each picture is decoded when it is drawn for the first
    /// time.
    static void decodeWhenDrawn() { decodesWhenDrawn_ = true; }

protected:
    void taskCompleted() override;
    void dispose() override;

private:
    Ref<ResourceReferer> makeReferer() override;
    void decode();
    /// Brings a compressed picture back to the graphics card. Each waits a bit longer than the one
    /// before it.
    void restore();

    static inline bool decodesWhenDrawn_ = false;

    Later<IInvalidateResources> lostPictures_;
    Ref<Texture> texture_;
    Ref<ISuspended> restoring_ = NoSuspended::INSTANCE;
};

class ImageResourceReferer final : public ResourceReferer, public IImageResource {
public:
    using ResourceReferer::ResourceReferer;
    Ref<Texture> texture() const override;
};

}  // namespace model
