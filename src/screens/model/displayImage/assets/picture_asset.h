#pragma once

#include <map>
#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "screens/model/displayImage/image.h"

namespace model::displayImage {

/// A picture or a figure in a data file, with variants for some states:
///
///     <Image><resource>owl.png</resource><resource name="sad">owl_sad.png</resource></Image>
class PictureAsset final : public assets::AssetItem {
public:
    PictureAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// All sources, in the order of the file.
    const std::vector<std::string>& models() const { return models_; }
    /// The one without a name; empty when there is none.
    const std::string& defaultSource() const { return default_; }
    /// The default for a state that has none of its own.
    const std::string& getSourceByState(const std::string& state) const;

    Ref<IImage> createImage() const { return imageOf(default_); }
    Ref<IImage> createImageByState(const std::string& state) const {
        return imageOf(getSourceByState(state));
    }

private:
    Ref<IImage> imageOf(const std::string& source) const;

    std::string default_;
    std::map<std::string, std::string> byState_;
    std::vector<std::string> models_;
};

}  // namespace model::displayImage
