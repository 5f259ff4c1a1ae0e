/*
 * Reads the `inventoryItem` elements of inventory.xml into records and answers what is asked of
 * them. `InventoryItemAssetsList` hands its elements to `ItemRecordFabric`, which finds a factory
 * by provider or category and lets that build the record. The constructor reads the settings once,
 * into const fields. The live item, the texts and the pictures aren't kept there: their getters
 * fetch the service they need from the injector at each call, so it has to be available by then.
 */
#include "player/model/inventory/inventory_item_asset.h"

#include "datafiles/model/text/text_storage.h"
#include "player/model/inventory/inventory.h"
#include "player/model/price/prices.h"
#include "player/model/rewards/display_reward_type.h"
#include "screens/model/displayImage/just_image.h"

namespace model::inventory {
namespace {

/// Reads a record as the class that its `provider` makes, or else as that of its category.
class ItemRecordFabric final
    : public assets::EnumItemFabric<InventoryItemAsset, InventoryCategory> {
public:
    ItemRecordFabric() : EnumItemFabric("category") {}

protected:
    // A provider that has no factory mapped is no error: the category's factory makes the record
    // instead. An element of category `food` without a provider goes to the factory named
    // "category:food".
    Ref<InventoryItemAsset> createAssetFromEnum(const InventoryCategory& category,
                                                assets::IAssetsContainer& container,
                                                XmlElement& element) const override {
        Injector& injector = container.env().injector();
        const XmlElement* provider = element.first("provider");
        if (provider && injector.has<IInventoryItemFactory>(provider->text)) {
            return injector.get<IInventoryItemFactory>(provider->text)
                ->createAsset(container, element);
        }
        return injector.get<IInventoryItemFactory>(category.factoryName())
            ->createAsset(container, element);
    }
};

bool hasBadgeAnyway(const InventoryCategory* category) {
    return category == InventoryCategory::FOOD || category == InventoryCategory::PLANT ||
           category == InventoryCategory::DECOR;
}

// Keeps `price()` from being null: records without a price share the one `NoSell`.
Ref<price::IPrice> priceOrNoSell(const Ref<price::PriceAsset>& price) {
    if (price) return price;
    return price::NoSell::INSTANCE;
}

}  // namespace

// Fields are set in the order of their declaration, so `category_` and `hidden_` must stay
// declared above `displayNotify_`, and `image_` above the two images that fall back on it. An item
// `apple` that names no images has "apple" for all three. A plant has `displayNotify_` set unasked
// unless it is hidden; the `displayNotfy` flag sets it even then.
InventoryItemAsset::InventoryItemAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      category_(InventoryCategory::parse(getAttrubute("category"))),
      provider_(getFirst("provider", "")),
      config_(*this, element),
      script_(make<script::ScriptAssetsList>(*this, element)),
      price_(
          priceOrNoSell(getFirstAssetItem<price::PriceAsset>("price", Ref<price::PriceAsset>()))),
      unlockLevel_(getFirstInt("unlockLevel", 0)),
      hidden_(getFirstBool("hidden", false)),
      displayNotify_(getFirstBool("displayNotfy", false) ||
                     (!hidden_ && hasBadgeAnyway(category_))),
      image_(getFirst("image", name())),
      smallImage_(getFirst("smallImage", image_)),
      qualityImage_(getFirst("qualityImage", image_)),
      flyAwayTarget_(getFirst("flyAwayTarget", "inventory")),
      bankSetCategory_(getFirstEnum("bankSetCategory", rewards::DisplayRewardType::BASIC)),
      bankSetImage_(findFirst("bankSetImage")),
      bankSetText_(getFirst("bankSetText", "")),
      importanForQuest_(getFirstBool("importanForQuest", false)),
      logToJournal_(getFirstBool("logToJournal", false)),
      logToJournalAlias_(getFirst("logToJournalAlias", "")) {}

Ref<IInventoryItem> InventoryItemAsset::itemInstance() const {
    return env().injector().get<IInventory>()->getItem(*this);
}

Ref<text::ITextItem> InventoryItemAsset::title() const {
    return env().injector().get<text::ITextStorage>()->getText("inventory_title", {name()});
}

Ref<text::ITextItem> InventoryItemAsset::description() const {
    return env().injector().get<text::ITextStorage>()->getText("inventory_description", {name()});
}

// The record itself holds this template, while `title` and `description` look theirs up by the
// item's name.
Ref<text::ITextItem> InventoryItemAsset::bankSetText() const {
    return make<text::TextItem>(env().injector().get<text::TextStorageEnv>(), "", bankSetText_);
}

// Records name images without an extension: "apple" becomes "apple.png". `imageSource` has to add
// the same ending, or loaders would fetch another file than the one shown.
Ref<displayImage::IImage> InventoryItemAsset::picture(const std::string& file) const {
    return make<displayImage::JustImage>(env().injector().get<IGameAssets>(), file + ".png");
}

Ref<displayImage::IImage> InventoryItemAsset::bankSetImage() const {
    if (bankSetImage_) return picture(*bankSetImage_);
    return displayImage::NoImage::INSTANCE;
}

std::string InventoryItemAsset::imageSource() const {
    return env().injector().get<IAssets>()->imageFileSource(image_ + ".png");
}

// The table is built at the first call and then shared by all records. The base is called by its
// qualified name, since a virtual call would come straight back here.
const PropertyTable* InventoryItemAsset::properties() const {
    static const PropertyTable table =
        PropertyTable(AssetItem::properties()).add<&InventoryItemAsset::unlockLevel>("unlockLevel");
    return &table;
}

InventoryItemAssetsList::InventoryItemAssetsList(assets::IAssetsContainer& container,
                                                 XmlElement& document)
    : AssetStorage(container, document, "inventoryItem", ItemRecordFabric()) {}

}  // namespace model::inventory
