#pragma once

#include "platform/system/sounds.h"
#include "services/model/assets/resource_item.h"

namespace model {

/// A sound for `Sounds`, which decodes it while the game goes on.
class SoundResource final : public ResourceItem {
public:
    SoundResource(Inject in, Ref<IAssetTask> task)
        : ResourceItem(in, std::move(task)), sounds_(in) {}

    int sound() const { return sound_; }

protected:
    void taskCompleted() override;
    void dispose() override;

private:
    Ref<ResourceReferer> makeReferer() override;

    Ref<Sounds> sounds_;
    int sound_ = 0;
};

/// Kind `SOUND`.
class SoundResourceReferer final : public ResourceReferer {
public:
    using ResourceReferer::ResourceReferer;
    /// The sound's number for `Sounds`; 0 when there is none.
    int sound() const;
};
using ISoundResource = SoundResourceReferer;

}  // namespace model
