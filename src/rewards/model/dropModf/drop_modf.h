#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "services/model/settings/settings_io.h"

namespace model::dropModf {

/// Changes the chance of a drop by its own history, which it keeps in the drop's state.
class IDropModf : public virtual Object {
public:
    /// What the chance is multiplied by.
    virtual double calcChance(const settings::ISettingsO& state) const = 0;
    virtual void onSuccess(settings::ISettingsIO& state) = 0;
    virtual void onFault(settings::ISettingsIO&) {}
};

/// The container has one under the name of each type of modifier.
class IDropModfFactory : public virtual Object {
public:
    virtual Ref<IDropModf> fromString(const std::string& specification) = 0;
};

/// <Modf type="colldown">1 day</Modf>
class DropModfAsset final : public assets::AssetItem {
public:
    DropModfAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), type(getAttrubute("type")), value(getValue()) {}

    const std::string type;
    const std::string value;
};

/// All `Modf` elements of a record, used as one modifier: their factors are multiplied.
class DropModfAssetsList final : public assets::AssetStorage<DropModfAsset>, public IDropModf {
public:
    DropModfAssetsList(assets::IAssetsContainer& container, XmlElement& element,
                       std::string_view tag = "Modf");

    double calcChance(const settings::ISettingsO& state) const override;
    void onSuccess(settings::ISettingsIO& state) override;
    void onFault(settings::ISettingsIO& state) override;

private:
    std::vector<Ref<IDropModf>> modifiers_;
};

}  // namespace model::dropModf
