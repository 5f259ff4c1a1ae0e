#pragma once

#include "datafiles/model/rules/rule_assets.h"
#include "utils/enum.h"

namespace model::flags {

/// What decides whether a flag is on: its rules, those who hold it, or what was last stored.
class FlagType final : public Enum<FlagType> {
public:
    static Constant AUTO, DIRECTIONAL, STORAGE;
    using Enum::Enum;
};
inline FlagType::Constant FlagType::AUTO = define("auto");
inline FlagType::Constant FlagType::DIRECTIONAL = define("directional");
inline FlagType::Constant FlagType::STORAGE = define("storage");

class FlagAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    FlagType* const type = FlagType::parse(getAttrubute("type", ""), FlagType::AUTO);
    const Ref<rules::RuleAssetsList> rules = make<rules::RuleAssetsList>(*this, element());
};

class FlagAssetsList final : public assets::AssetStorage<FlagAsset> {
public:
    FlagAssetsList(assets::IAssetsContainer& container, XmlElement& profile)
        : AssetStorage(container, profile, "flag") {}
};

}  // namespace model::flags
