#pragma once

#include "datafiles/assets/xml/asset_item.h"
#include "match3/energy/energy_asset.h"

namespace match3 {

/// energy.xml. What it says holds for every level.
class EnergyFile final : public assets::AssetItem {
public:
    EnergyFile(assets::IAssetsContainer& container, XmlElement& document);

    const EnergyAsset& energy() const { return energy_; }

private:
    EnergyAsset energy_;
};

}  // namespace match3
