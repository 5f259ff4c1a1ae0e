/*
 * Reads a gift type's limits, interval and picture name from its XML element, with 0 or an empty
 * text for what is absent, and looks up the picture's path and the title when asked.
 */
#include "social/model/gifts/gift_assets.h"

namespace model::gifts {

GiftTypeAsset::GiftTypeAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      limit(getFirstInt("limit", 0)),
      friendLimit(getFirstInt("friendLimit", 0)),
      interval(getFirstAssetItem<assets::IntervalAsset>("interval")),
      picture_(getFirst("picture", "")) {}

std::string GiftTypeAsset::picture() const {
    // An empty name is returned as it is, so that callers can tell that there is no picture.
    return picture_.empty() ? "" : env().injector().get<IAssets>()->imageFileSource(picture_);
}

Ref<text::ITextItem> GiftTypeAsset::title() const {
    return env().injector().get<text::ITextStorage>()->getText("gift_type_title", {name()});
}

}  // namespace model::gifts
