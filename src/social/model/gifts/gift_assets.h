#pragma once

#include <string>

#include "datafiles/assets/xml/interval_asset.h"
#include "datafiles/model/text/text_storage.h"
#include "services/model/assets/game_assets.h"

namespace model::gifts {

/// A `GiftType` of gifts.xml: how gifts of that type look, and how many may be sent. The limits are
/// the game server's business.
class GiftTypeAsset final : public assets::AssetItem {
public:
    GiftTypeAsset(assets::IAssetsContainer& container, XmlElement& element);

    const int limit;
    const int friendLimit;
    const Ref<assets::IntervalAsset> interval;

    /// The path of its picture; empty without one.
    std::string picture() const;
    Ref<text::ITextItem> title() const;

private:
    const std::string picture_;
};

class GiftTypeAssetsList final : public assets::AssetStorage<GiftTypeAsset> {
public:
    GiftTypeAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "GiftType") {}
};

}  // namespace model::gifts
