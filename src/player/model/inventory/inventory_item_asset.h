#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "datafiles/assets/xml/config_assets.h"
#include "datafiles/model/script/script_assets.h"
#include "match3/powerups/bonus_type.h"
#include "services/model/price/price.h"

namespace model::displayImage {
class IImage;
}
namespace model::rewards {
class DisplayRewardType;
}
namespace model::text {
class ITextItem;
}

namespace model::inventory {

class IInventoryItem;

/// The shelves of the inventory. Each has its kind of record and of live item.
class InventoryCategory final : public Enum<InventoryCategory> {
public:
    static Constant FOOD, PLANT, PREMIUM, DECOR, OTHER, GAME_BONUS, BANK;
    using Enum::Enum;

    /// The offer whose first item heads the category's tab in the store.
    std::string inventoryOfferName() const { return "inventory_" + name(); }
    /// The name of the `IInventoryItemFactory` for those of its items that have no provider, and of
    /// the `IBuyConfirmation` that stands before they are bought.
    std::string factoryName() const { return "category:" + name(); }
};
inline InventoryCategory::Constant InventoryCategory::FOOD = define("food", 0);
inline InventoryCategory::Constant InventoryCategory::PLANT = define("plant", 1);
inline InventoryCategory::Constant InventoryCategory::PREMIUM = define("premium", 2);
inline InventoryCategory::Constant InventoryCategory::DECOR = define("decor", 3);
inline InventoryCategory::Constant InventoryCategory::OTHER = define("other", 4);
inline InventoryCategory::Constant InventoryCategory::GAME_BONUS = define("gameBonus", 5);
inline InventoryCategory::Constant InventoryCategory::BANK = define("bank", 6);

/// An `inventoryItem` of inventory.xml: a thing that the player can own, be given, buy or use.
/// Drops, quests and offers speak of things by these records; `itemInstance` is the live side.
class InventoryItemAsset : public assets::AssetItem {
public:
    InventoryItemAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// Can be asked once the profile is there.
    Ref<IInventoryItem> itemInstance() const;

    InventoryCategory* category() const { return category_; }
    /// The name of the `IInventoryItemFactory` that makes this item in place of its category's;
    /// empty for none.
    const std::string& provider() const { return provider_; }
    const assets::ConfigAssets& config() const { return config_; }
    /// For the events "give", "use" and "buy".
    const Ref<script::ScriptAssetsList>& script() const { return script_; }

    // ---- In the store.

    /// Never null: what isn't for sale has `NoSell`.
    const Ref<price::IPrice>& price() const { return price_; }
    int unlockLevel() const { return unlockLevel_; }
    bool hidden() const { return hidden_; }
    /// It gets a "new" badge.
    virtual bool displayNotify() const { return displayNotify_; }
    /// The texture of a small sign on its card; empty for none.
    virtual std::string markerIcon() const { return {}; }

    // ---- Its looks.

    Ref<text::ITextItem> title() const;
    Ref<text::ITextItem> description() const;
    Ref<displayImage::IImage> image() const { return picture(image_); }
    Ref<displayImage::IImage> smallImage() const { return picture(smallImage_); }
    /// The large one, for windows that ask before a purchase.
    Ref<displayImage::IImage> qualityImage() const { return picture(qualityImage_); }
    /// The path of `image`, for loaders.
    std::string imageSource() const;
    /// Where its picture flies when it is won.
    const std::string& flyAwayTarget() const { return flyAwayTarget_; }

    rewards::DisplayRewardType* bankSetCategory() const { return bankSetCategory_; }
    Ref<displayImage::IImage> bankSetImage() const;
    /// A template that is told the `amount`.
    Ref<text::ITextItem> bankSetText() const;

    // ---- For others to judge by.

    bool importanForQuest() const { return importanForQuest_; }
    /// Its purchases are counted in the statistics, and under the alias too, unless that is empty.
    bool logToJournal() const { return logToJournal_; }
    const std::string& logToJournalAlias() const { return logToJournalAlias_; }

    /// For texts: "unlockLevel".
    const PropertyTable* properties() const override;

private:
    Ref<displayImage::IImage> picture(const std::string& file) const;

    InventoryCategory* const category_;
    const std::string provider_;
    const assets::ConfigAssets config_;
    const Ref<script::ScriptAssetsList> script_;
    const Ref<price::IPrice> price_;
    const int unlockLevel_;
    const bool hidden_;
    const bool displayNotify_;
    const std::string image_;
    const std::string smallImage_;
    const std::string qualityImage_;
    const std::string flyAwayTarget_;
    rewards::DisplayRewardType* const bankSetCategory_;
    const std::optional<std::string> bankSetImage_;
    const std::string bankSetText_;
    const bool importanForQuest_;
    const bool logToJournal_;
    const std::string logToJournalAlias_;
};

/// How a food tastes.
class FoodEffect final : public Enum<FoodEffect> {
public:
    static Constant NORMAL, SWEET, VEGAN;
    using Enum::Enum;

    /// The scale that says how much the pet wants this taste.
    std::string factorScaleName() const { return name() + "_food_factor"; }
};
inline FoodEffect::Constant FoodEffect::NORMAL = define("normal", 1);
inline FoodEffect::Constant FoodEffect::SWEET = define("sweet", 2);
inline FoodEffect::Constant FoodEffect::VEGAN = define("vegan", 0);

class FoodInventoryItemAsset final : public InventoryItemAsset {
public:
    FoodInventoryItemAsset(assets::IAssetsContainer& container, XmlElement& element)
        : InventoryItemAsset(container, element),
          foodEffect_(FoodEffect::parse(getAttrubute("effect"))) {}

    FoodEffect* foodEffect() const { return foodEffect_; }
    std::string markerIcon() const override { return "ui_product_icon_" + foodEffect_->name(); }

private:
    FoodEffect* const foodEffect_;
};

/// What the pet does when a piece of decor is put down.
class DecorInventoryReactionType final : public Enum<DecorInventoryReactionType> {
public:
    static Constant SNIFF, SNEEZE, WONDER, JUMP, JOY2, WRY;
    using Enum::Enum;
};
inline DecorInventoryReactionType::Constant DecorInventoryReactionType::SNIFF = define("sniff");
inline DecorInventoryReactionType::Constant DecorInventoryReactionType::SNEEZE = define("sneeze");
inline DecorInventoryReactionType::Constant DecorInventoryReactionType::WONDER = define("wonder");
inline DecorInventoryReactionType::Constant DecorInventoryReactionType::JUMP = define("jump");
inline DecorInventoryReactionType::Constant DecorInventoryReactionType::JOY2 = define("joy2");
inline DecorInventoryReactionType::Constant DecorInventoryReactionType::WRY = define("wry");

/// Decor, a plant or premium decor.
class DecorInventoryItemAsset final : public InventoryItemAsset {
public:
    DecorInventoryItemAsset(assets::IAssetsContainer& container, XmlElement& element)
        : InventoryItemAsset(container, element),
          power_(getFirstNumber("power")),
          animatable_(getFirstBool("animatable", false)),
          reaction_(getFirstEnum("reaction", DecorInventoryReactionType::SNIFF)) {}

    /// What it adds to its location.
    double power() const { return power_; }
    /// It is a skeleton rather than a picture.
    bool animatable() const { return animatable_; }
    DecorInventoryReactionType* reaction() const { return reaction_; }

private:
    const double power_;
    const bool animatable_;
    DecorInventoryReactionType* const reaction_;
};

class GameBonusInventoryItemAsset final : public InventoryItemAsset {
public:
    GameBonusInventoryItemAsset(assets::IAssetsContainer& container, XmlElement& element)
        : InventoryItemAsset(container, element),
          bonusType_(match3::parse<match3::BonusType>(getFirst("type"))),
          powerupCategory_(match3::parse<match3::PowerupCategory>(getFirst("powerupCategory"))) {}

    match3::BonusType bonusType() const { return bonusType_; }
    match3::PowerupCategory powerupCategory() const { return powerupCategory_; }

private:
    const match3::BonusType bonusType_;
    const match3::PowerupCategory powerupCategory_;
};

class OtherInventoryItemAsset final : public InventoryItemAsset {
public:
    using InventoryItemAsset::InventoryItemAsset;
    bool displayNotify() const override { return false; }
};

class BankInventoryItemAsset final : public InventoryItemAsset {
public:
    using InventoryItemAsset::InventoryItemAsset;
};

/// Makes the records that name it as their `provider`, and their live items. A module maps one
/// under that name, mostly an `InventoryItemFactory<Item, Asset>`.
class IInventoryItemFactory : public virtual Object {
public:
    virtual Ref<InventoryItemAsset> createAsset(assets::IAssetsContainer& container,
                                                XmlElement& element) = 0;
    virtual Ref<IInventoryItem> create(const Ref<InventoryItemAsset>& asset) = 0;
};

/// inventory.xml
class InventoryItemAssetsList final : public assets::AssetStorage<InventoryItemAsset> {
public:
    InventoryItemAssetsList(assets::IAssetsContainer& container, XmlElement& document);

    /// A name that no item bears is an error.
    const Ref<InventoryItemAsset>& getInventoryAsset(std::string_view name) const {
        return getAsset(name);
    }
};

}  // namespace model::inventory
