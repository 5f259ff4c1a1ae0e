/*
 * Hands the loaded bytes to the sound player and keeps the number it returns; without bytes
 * nothing is played in, yet the resource still completes.
 */
#include "services/model/assets/sound_resource.h"

namespace model {

void SoundResource::taskCompleted() {
    if (dynamicData()) sound_ = sounds_->load(url().url(), dynamicData()->bytes);
    complete();
}

void SoundResource::dispose() {
    sounds_->unload(sound_);
    sound_ = 0;
}

Ref<ResourceReferer> SoundResource::makeReferer() {
    return make<SoundResourceReferer>(this);
}

int SoundResourceReferer::sound() const {
    const auto* loaded = dynamic_cast<SoundResource*>(item().get());
    return loaded ? loaded->sound() : 0;
}

}  // namespace model
