#pragma once

#include <string>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "shop/model/billing/billing_statistic.h"

namespace model::gameStatistic {

/// A `Class` element of levels.xml: who has bought so often and paid so much belongs to it.
class PlayerClassAsset final : public assets::AssetItem {
public:
    PlayerClassAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          testCase(getFirst("testCase")),
          totalCount(getFirstInt("totalCount")),
          totalSum(getFirstInt("totalSum")) {}

    const std::string testCase;
    const int totalCount;
    const int totalSum;
};

class PlayerClassAssetsList final : public assets::AssetStorage<PlayerClassAsset> {
public:
    PlayerClassAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Class") {}
};

/// Levels may be set up apart for players by what they have bought. The player's class is the last
/// one in the file that he reaches; without any, its name is empty.
class PlayerClassFromBilling final : public virtual Object {
public:
    explicit PlayerClassFromBilling(Inject in) : billing_(in), classes_(in) {}
    void init() override;

    ObservableValue<std::string>& className() const { return *name_; }

private:
    void update();

    Ref<billing::IBillingStatistic> billing_;
    Ref<PlayerClassAssetsList> classes_;
    const Ref<ObservableValue<std::string>> name_ = make<ObservableValue<std::string>>();
};
using IPlayerClass = PlayerClassFromBilling;

}  // namespace model::gameStatistic
