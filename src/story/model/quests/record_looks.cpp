#include "story/model/quests/record_looks.h"

#include <sstream>

#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayImage/just_image.h"

namespace model::quests {

Ref<displayImage::IImage> pictureNamed(const assets::IAssetsContainer& record,
                                       const std::string& names) {
    std::vector<std::string> files;
    std::istringstream list(names);
    for (std::string name; std::getline(list, name, ',');) files.push_back(name + ".png");
    if (files.empty()) return displayImage::NoImage::INSTANCE;

    const auto loader = record.env().injector().get<IGameAssets>();
    if (files.size() == 1) return make<displayImage::JustImage>(loader, files.front());
    return make<displayImage::JustImageLasagna>(loader, std::move(files));
}

Ref<text::ITextItem> textNamed(const assets::IAssetsContainer& record, std::string_view key,
                               const std::vector<std::string>& parts) {
    return record.env().injector().get<text::ITextStorage>()->getText(key, parts);
}

}  // namespace model::quests
