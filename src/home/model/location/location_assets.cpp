#include "home/model/location/location_assets.h"

#include "datafiles/model/text/live_texts.h"
#include "datafiles/model/text/text_storage.h"
#include "home/model/location/current_location.h"
#include "platform/controls/clip_binding.h"
#include "platform/controls/layout_builder.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/displayImage/no_image.h"
#include "story/model/questsGoals/goal_assets.h"

namespace model::location {
// sourceClass is declared ahead of scene_ and is therefore filled first; declared below it, the
// layout path would be built from an unset string.
LocationAsset::LocationAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      goal(assetFromStorage<questsGoals::QuestsGoalsAssetsList>("requestGoal", nullptr)),
      scene_(env().injector().get<LayoutBuilder>()->description("layout_home/" + sourceClass)) {}

Ref<ClipBinding> LocationAsset::produceView() const {
    return make<ClipBinding>(env().injector().get<LayoutBuilder>()->build(*scene_, sourceClass));
}

Ref<inventory::InventoryItemAsset> LocationAsset::resetTimerItem() const {
    if (!resetTimerItem_) return nullptr;
    return env().injector().get<inventory::InventoryItemAssetsList>()->getAsset(*resetTimerItem_);
}

Ref<displayImage::IImage> LocationAsset::picture(const Text& file) const {
    if (!file) return displayImage::NoImage::INSTANCE;
    // The data names the picture without its ending: "map" is loaded as "map.png".
    return make<displayImage::JustImage>(env().injector().get<IGameAssets>(), *file + ".png");
}

Ref<text::ITextItem> LocationAsset::unlockTitle() const {
    if (!unlockTitle_) return text::NoText::INSTANCE;
    return env().injector().get<text::ITextStorage>()->getText("text", {*unlockTitle_, "title"});
}

Ref<ILocation> LocationAsset::instance() const {
    return env().injector().get<ICurrentLocation>()->getLocation(
        Ref(const_cast<LocationAsset*>(this)));
}

Ref<ILocationStatus> LocationAsset::statusInstance() const {
    return env().injector().get<ICurrentLocation>()->getStatus(
        Ref(const_cast<LocationAsset*>(this)));
}

}  // namespace model::location
