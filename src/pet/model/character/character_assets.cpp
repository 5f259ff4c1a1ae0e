/*
 * Reads a form of the pet from the data file and makes atlas names and icons from its patterns.
 * The patterns stay as they were read, and the colour is filled in at each request.
 */
#include "pet/model/character/character_assets.h"

#include "screens/model/displayImage/just_image.h"
#include "utils/text/format.h"

namespace model::character {

CharacterFormAsset::CharacterFormAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      skeletonList(getPropertyList("skeleton")),
      scale(getFirstNumber("scale")),
      atlas_(getFirst("atlas")),
      bannerIcon_(getFirst("bannerIcon")),
      evenWindowIcon_(getFirst("evenWindowIcon")),
      notifyIcon_(getFirst("notifyIcon")) {}

// An atlas pattern "body_%s" with the colour "red" gives "body_red".
std::string CharacterFormAsset::getAtlas(const std::string& colour) const {
    return utils::format(atlas_, colour);
}

// The banner shows no particular colour, so an empty one is passed.
Ref<displayImage::IImage> CharacterFormAsset::bannerLogo() const {
    return picture(bannerIcon_, {});
}

Ref<displayImage::IImage> CharacterFormAsset::getEvenWindowIcon(const std::string& colour) const {
    return picture(evenWindowIcon_, colour);
}

Ref<displayImage::IImage> CharacterFormAsset::getNotifyIcon(const std::string& colour) const {
    return picture(notifyIcon_, colour);
}

// The extension is added after the colour, so the data file names pictures without ".png". Each
// call makes a new image object.
Ref<displayImage::IImage> CharacterFormAsset::picture(const std::string& pattern,
                                                      const std::string& colour) const {
    return make<displayImage::JustImage>(env().injector().get<IGameAssets>(),
                                         utils::format(pattern, colour) + ".png");
}

}  // namespace model::character
