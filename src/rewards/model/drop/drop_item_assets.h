#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "datafiles/assets/xml/config_assets.h"
#include "datafiles/model/rules/rule_assets.h"
#include "rewards/model/drop/drop.h"
#include "rewards/model/dropModf/drop_modf.h"
#include "social/model/social/owner.h"

namespace model::drop {

class DropItemAsset;

/// Makes the source of one record for each roll that it takes part in.
class IDropSourceFactory : public virtual Object {
public:
    virtual bool check(std::string_view targetName, const social::Owner* owner) const = 0;
    virtual Ref<IDropSource> create() = 0;
};

/// The container has one under each name that a record may give as its `provider`. The record owns
/// what it makes.
class IDropSourceFactoryFactory : public virtual Object {
public:
    virtual Ref<IDropSourceFactory> create(const DropItemAsset& dropItem) = 0;
};

/// One thing that a bush or a chest may drop: what, how likely, and where and when at all.
class DropItemAsset final : public assets::AssetItem {
public:
    DropItemAsset(assets::IAssetsContainer& container, XmlElement& element);
    void init() override;

    bool checkOwner(const social::Owner* owner) const { return owner_->equals(owner); }
    bool checkTarget(std::string_view name) const { return target_(name); }
    const rules::RuleAssetsList& rules() const { return *rules_; }

    const std::string& group() const { return group_; }
    double chance() const { return chance_; }
    dropModf::IDropModf& modifiers() const { return *modifiers_; }

    /// Can be asked once the inventory's file is read.
    Ref<inventory::InventoryItemAsset> inventoryItem() const;
    const assets::ConfigAssets& config() const { return config_; }
    IDropSourceFactory& sourceFactory() const { return *factory_; }

private:
    const std::string provider_;
    const std::string group_;
    const social::Owner* const owner_;
    const std::function<bool(std::string_view)> target_;
    const double chance_;
    const std::string inventoryItem_;
    const Ref<rules::RuleAssetsList> rules_;
    const Ref<dropModf::DropModfAssetsList> modifiers_;
    const assets::ConfigAssets config_;
    Ref<IDropSourceFactory> factory_;
};

/// The drop items of one tag. Bushes and each kind of chest have a subclass.
class DropItemAssetsList : public assets::AssetStorage<DropItemAsset> {
public:
    DropItemAssetsList(assets::IAssetsContainer& container, XmlElement& document,
                       std::string_view tag)
        : AssetStorage(container, document, tag) {}

    /// Those that fit now, in the order of the file.
    DropSources getAvaliableDropSources(std::string_view targetName,
                                        const social::Owner* owner) const;

    void applyDrop(const Ref<IDropRequestGroup>& group, std::string_view targetName,
                   const social::Owner* owner, IDrop& drop) const {
        drop.createDropResult(group, getAvaliableDropSources(targetName, owner));
    }
    Ref<IDropResult> applyDropContext(const Ref<IDropRequestGroup>& group,
                                      const EventContext& context, std::string_view targetName,
                                      const social::Owner* owner, IDrop& drop) const {
        return drop.createDropContextResult(group, context,
                                            getAvaliableDropSources(targetName, owner));
    }
};

/// Records without a provider: each gives one of its `inventoryItem`.
class SimpleDropSourceFactoryFactory final : public IDropSourceFactoryFactory {
public:
    Ref<IDropSourceFactory> create(const DropItemAsset& dropItem) override;
};

/// "rich_drop": gives "size" different items out of its values "drop", each a weight and an item:
/// "4 items_ignis_fatuus". It doesn't ask whose the target is.
class RichDropFactoryFactory final : public IDropSourceFactoryFactory {
public:
    Ref<IDropSourceFactory> create(const DropItemAsset& dropItem) override;
};

}  // namespace model::drop
