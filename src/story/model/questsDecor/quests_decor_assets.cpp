#include "story/model/questsDecor/quests_decor_assets.h"

#include <charconv>

#include "home/model/location/location_assets.h"
#include "story/model/quests/record_looks.h"

namespace model::questsDecor {

PositionAsset::Axis::Axis(const std::string& text) : percent(text.ends_with('%')), value(0) {
    const char* end = text.data() + text.size() - (percent ? 1 : 0);
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    if (error != std::errc() || stop != end) throw DataError("Not a coordinate: " + text);
}

StateMappingAsset::StateMappingAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      variable(assetFromStorage<questsGoals::QuestVariablesAssetsList>("variable")),
      states(getDictionary("state", "value")),
      transitions(getDictionary("transition", "value")),
      order(getFirstEnum<quests::QuestEventsOrder>("order")) {}

QuestsDecorAsset::QuestsDecorAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      location(assetFromStorage<location::LocationAssetsList>("location")),
      position(getFirstAssetItem<PositionAsset>("Position")),
      ZOrder(getFirstInt("zOrder", 0)),
      removeAnimation(getFirstEnum("removeAnimation", decor::RemoveAnimationType::NONE)),
      stateMapping(getFirstAssetItem<StateMappingAsset>("StateMapping", nullptr)),
      goals_(make<questsGoals::RequestGoalAssetsList>(*this, element)) {}

Ref<displayImage::IImage> QuestsDecorAsset::image() const {
    return quests::pictureNamed(*this, name());
}

}  // namespace model::questsDecor
