/*
 * Searches and preloads the lines of a dialog without moving the position that `next` keeps.
 */
#include "story/model/diary/replic.h"

#include "screens/model/displayImage/just_image.h"

namespace model::diary {

bool ReplicsFactory::hasLabel(const std::string& label) const {
    return std::ranges::any_of(lines_, [&](const auto& line) { return line->hasLabel(label); });
}

Ref<ISuspended> ReplicsFactory::precacheResources(Object* owner,
                                                  const Ref<IGameAssets>& loader) const {
    std::vector<Ref<ISuspended>> held;
    for (const Ref<IReplic>& line : lines_) {
        // No clock is passed, as the speaker is only loaded here and not shown. The other two are
        // null when a line names no picture, hence the check below.
        for (const auto& picture :
             {line->character()->getImage(nullptr), pictureNamed(loader, line->imageBubble()),
              pictureNamed(loader, line->imageBig())}) {
            if (picture) held.push_back(picture->preload(owner));
        }
    }
    return make<SuspendedCollection>(std::move(held));
}

Ref<displayImage::IImage> pictureNamed(const Ref<IGameAssets>& loader, const std::string& name) {
    // Without this an empty name would ask for a file called ".png".
    if (name.empty()) return nullptr;
    return make<displayImage::JustImage>(loader, name + ".png");
}

}  // namespace model::diary
