#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "datafiles/assets/xml/asset_environment.h"
#include "datafiles/model/text/text_item.h"
#include "screens/model/displayImage/image.h"

namespace model::quests {

// The pictures and texts that the records of the quest file name.

/// A loose picture, by its name without ".png". Several names with "," between them lie on one
/// another; without any it is `NoImage`.
Ref<displayImage::IImage> pictureNamed(const assets::IAssetsContainer& record,
                                       const std::string& names);

Ref<text::ITextItem> textNamed(const assets::IAssetsContainer& record, std::string_view key,
                               const std::vector<std::string>& parts);

}  // namespace model::quests
