#pragma once

#include <functional>
#include <map>
#include <string>

#include "home/model/location/location_assets.h"
#include "platform/core/context.h"
#include "platform/display/display_object.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "services/model/settings/settings_io.h"
#include "utils/date/interval_units.h"

namespace model::settings {
class ILocalSettings;
}
namespace model::time {
class ITime;
}

// The fruit trees. Each place grows a fruit of its own, whether the player looks or not.

namespace model::locationExoFruits {

/// A `Fruit` of fruits.xml: what grows in the place of its name.
class FruitAsset final : public assets::AssetItem {
public:
    FruitAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          fruitItem(assetFromStorage<inventory::InventoryItemAssetsList>("fruitItem")),
          maxFruits(getFirstInt("maxFruits", 2)),
          fruitGenerationTime(IntervalUnits::msFromString(getFirst("fruitsTimeout"))),
          image_(getFirst("fruitImage", "")) {}

    Ref<displayImage::IImage> image() const;
    const Ref<inventory::InventoryItemAsset> fruitItem;
    /// How many hang there at most.
    const int maxFruits;
    /// In milliseconds.
    const double fruitGenerationTime;

private:
    const std::string image_;
};

class FruitAssetsList final : public assets::AssetStorage<FruitAsset> {
public:
    FruitAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Fruit") {}
};

/// A twig on which one fruit can hang.
class IFruitPlace : public virtual Object {
public:
    /// How large a fruit is, on the tree and as it falls.
    static constexpr double FRUIT_SIZE = 130;

    /// Where it hangs.
    virtual Container* placeDisplayObject() = 0;
    /// Shows a fruit, and calls `tapped` when the player picks it, until the handle is released.
    virtual Ref<ISuspended> display(const Ref<displayImage::IImage>& fruit,
                                    std::function<void()> tapped) = 0;
};

/// The ripe fruits of one place. Only this device knows them.
class LocationExoFruits final : public virtual Object {
public:
    LocationExoFruits(Inject in, Ref<FruitAsset> fruit, Ref<settings::ISettingsIO> settings,
                      std::function<void()> taken);
    /// They grow from the first look on.
    void init() override;

    /// With those that hang on the trees now.
    int fruitsCount();
    /// Hangs a fruit there, unless all that are ripe hang already.
    Ref<ISuspended> registerFruit(const Ref<IFruitPlace>& place);

private:
    void pick();

    Injector& injector_;
    Ref<time::ITime> time_;
    const Ref<FruitAsset> fruit_;
    const Ref<settings::ISettingsIO> settings_;
    const std::function<void()> taken_;
    int hanging_ = 0;
};
using ILocationExoFruits = LocationExoFruits;

/// The fruits of all places.
class ExoFruitsFacade final : public virtual Object {
public:
    using Location = Ref<location::LocationAsset>;

    explicit ExoFruitsFacade(Inject in);

    /// The player has picked a fruit in that place.
    Signal<const Location&> onFruitTaked;

    /// Lets a fruit of the place hang on that twig, if there is one, until the handle is released.
    Ref<ISuspended> registerPlace(const Location& location, const Ref<IFruitPlace>& place);
    /// Null for food that grows on no tree.
    Ref<ILocationExoFruits> getFruitsLocations(const inventory::InventoryItemAsset& food);

private:
    Ref<ILocationExoFruits> fruitsOf(const Ref<FruitAsset>& fruit);

    Injector& injector_;
    Ref<FruitAssetsList> fruits_;
    Ref<location::LocationAssetsList> locations_;
    Ref<settings::ILocalSettings> settings_;
    std::map<std::string, Ref<ILocationExoFruits>> byLocation_;
};
using IExoFruitsFacade = ExoFruitsFacade;

class LocationExoFruitsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::locationExoFruits
