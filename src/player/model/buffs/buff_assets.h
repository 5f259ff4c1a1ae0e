/*
 * Describes buffs as they are read from XML: a buff has a kind and a list of modifiers, each of
 * which names a stat, a way to change it and a value. The way to change it is an enum constant
 * that carries a pointer to a method of the stat, so applying a modifier needs no switch. The
 * assets are constant once built.
 */
#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "services/model/stats/stats.h"
#include "utils/enum.h"

namespace model::buffs {

class BuffType final : public Enum<BuffType> {
public:
    static Constant UNLIMIT_HEALTH;
    using Enum::Enum;
};
inline BuffType::Constant BuffType::UNLIMIT_HEALTH = define("unlimit_health");

/// How a buff changes a stat.
class ModfType final : public Enum<ModfType> {
public:
    using Change = Ref<ISuspended> (stats::IStat::*)(double);
    static Constant ABSOLUTE, RELATIVE;
    ModfType(std::string name, Change change) : Enum(std::move(name)), change_(change) {}

    // Returns the handle of the change, which the caller must keep for as long as the change
    // should last. With "relative" and 0.5 this calls `stat.addRelative(0.5)`.
    Ref<ISuspended> apply(stats::IStat& stat, double value) const { return (stat.*change_)(value); }

private:
    const Change change_;
};
inline ModfType::Constant ModfType::ABSOLUTE = define("absolute", &stats::IStat::addAbsolute);
inline ModfType::Constant ModfType::RELATIVE = define("relative", &stats::IStat::addRelative);

class ModfAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    const std::string stat = getFirst("stat");
    ModfType* const type = getFirstEnum<ModfType>("type");
    const double value = getFirstNumber("value");
};

class BuffAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    // The kind comes from the asset's own name, not from a separate attribute.
    BuffType* const buffType = BuffType::parse(name());
    const std::vector<Ref<ModfAsset>> modfs = getAssetsList<ModfAsset>("Modf");
};

/// buffs.xml
class BuffAssetsList final : public assets::AssetStorage<BuffAsset> {
public:
    BuffAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Buff") {}
};

}  // namespace model::buffs
