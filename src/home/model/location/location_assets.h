#pragma once

#include <optional>
#include <string>
#include <vector>

#include "datafiles/assets/xml/interval_asset.h"
#include "datafiles/model/rules/rule_assets.h"
#include "player/model/price/prices.h"

class ClipBinding;
class LayoutDescription;
namespace model::displayImage {
class IImage;
}
namespace model::inventory {
class InventoryItemAsset;
}
namespace model::questsGoals {
class QuestsGoalsAsset;
}
namespace model::text {
class ITextItem;
}

namespace model::location {

class Location;
class LocationStatus;

/// A place of the player's world. Tables, timers and signals know a place by this record's name.
class LocationAsset final : public assets::AssetItem {
public:
    LocationAsset(assets::IAssetsContainer& container, XmlElement& element);

    const std::string displayName = getFirst("displayName");

    // ---- Its scene.

    /// The layout in the folder "layout_home".
    const std::string sourceClass = getFirst("sourceClass");
    /// The atlases that the layout needs.
    const std::vector<std::string> atlasList = getPropertyList("atlas");
    /// Builds the scene anew. Its atlases must be loaded.
    Ref<ClipBinding> produceView() const;
    /// What is in its air: an emitter of the folder "fx", and a texture.
    const std::optional<std::string> particleEmitter = findFirst("particleEmitter");
    const std::optional<std::string> particleTexture = findFirst("particleTexture");

    // ---- What it takes to get there.

    /// The goal of the story that must be reached, or null.
    const Ref<questsGoals::QuestsGoalsAsset> goal;
    const Ref<rules::RuleAssetsList> unlockRules =
        make<rules::RuleAssetsList>(*this, element(), "UnlockRule");
    const int unlockPower = getFirstInt("unlockPower");
    /// Only shown; the rules decide.
    const int unlockLevel = getFirstInt("unlockLevel", 1);
    /// Each of these three may be missing.
    const Ref<price::PriceAsset> unlockPrice =
        getFirstAssetItem<price::PriceAsset>("unlockPrice", Ref<price::PriceAsset>());
    const Ref<assets::IntervalAsset> openTimeout =
        getFirstAssetItem<assets::IntervalAsset>("openTimeout", Ref<assets::IntervalAsset>());
    /// What can be bought instead of waiting.
    Ref<inventory::InventoryItemAsset> resetTimerItem() const;

    bool free() const { return !unlockPrice && !openTimeout && !resetTimerItem_; }

    // ---- How windows show it.

    Ref<displayImage::IImage> smallIcon() const { return picture(smallIcon_); }
    Ref<displayImage::IImage> bgImage() const { return picture(bgImage_); }
    Ref<displayImage::IImage> leftUnlockImage() const { return picture(leftUnlockImage_); }
    Ref<displayImage::IImage> rightUnlockImage() const { return picture(rightUnlockImage_); }
    Ref<text::ITextItem> unlockTitle() const;

    // ---- What it adds to each won level.

    const int coinsReward = getFirstInt("coinsReward");
    const int additionalCoinsPerStepReward = getFirstInt("additionalCoinsPerStepReward");

    // ---- The live side.

    Ref<Location> instance() const;
    Ref<LocationStatus> statusInstance() const;

private:
    using Text = std::optional<std::string>;

    Ref<displayImage::IImage> picture(const Text& file) const;

    const Ref<LayoutDescription> scene_;
    const Text resetTimerItem_ = findFirst("resetTimerItem");
    const Text smallIcon_ = findFirst("smallIcon");
    const Text bgImage_ = findFirst("bgImage");
    const Text leftUnlockImage_ = findFirst("leftUnlockImage");
    const Text rightUnlockImage_ = findFirst("rightUnlockImage");
    const Text unlockTitle_ = findFirst("unlockTitle");
};

/// location.xml: the places in the order in which they are opened.
class LocationAssetsList final : public assets::AssetStorage<LocationAsset> {
public:
    LocationAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Location") {}

    /// Null after the last.
    Ref<LocationAsset> getNextLocation(const LocationAsset* location) const {
        const int next = getAssetIndex(location) + 1;
        return next > 0 && next < size() ? list()[static_cast<size_t>(next)] : nullptr;
    }
};

/// A planet of location.xml, on which the places lie.
class PlanetAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    /// What all its places need together.
    const double power = getFirstNumber("power");
};

class PlanetsAssetsList final : public assets::AssetStorage<PlanetAsset> {
public:
    /// Where the player lives.
    static constexpr const char* HOME = "planet_01_map";

    PlanetsAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Planet") {}
};

}  // namespace model::location
