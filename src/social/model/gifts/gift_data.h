#pragma once

#include "platform/core/injector.h"
#include "social/model/gifts/gift_assets.h"
#include "social/model/gifts/gift_type.h"

namespace model::gifts {

/// What a gift is, by its type: how its card looks, and what the player gets.
class IData : public virtual Object {
public:
    explicit IData(Ref<GiftTypeAsset> asset) : asset_(std::move(asset)) {}

    std::string imageSource() const { return asset_->picture(); }
    Ref<text::ITextItem> title() const { return asset_->title(); }

    /// Whether it is of use to the player now.
    virtual bool canExecute() const { return true; }
    virtual void execute() = 0;

private:
    const Ref<GiftTypeAsset> asset_;
};

/// `data` is what the game server sends along with a gift that is taken: a record as JSON. Some
/// types have none, and don't look at it.
Ref<IData> createGiftData(Injector& injector, const GiftType& type, const Value& data = {});

}  // namespace model::gifts
