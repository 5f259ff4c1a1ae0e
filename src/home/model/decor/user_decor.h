#pragma once

#include <functional>

#include "home/model/decor/decor.h"
#include "home/model/locationStats/location_power.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "services/model/dataStorage/tables.h"

namespace model::decor {

/// A piece of decor that the player owns: a row of his table `UserDecor`.
class Decor final : public IDecor, public ObservableObject, public location::ILocationPowerSource {
public:
    using OnRemove = std::function<void(Decor&)>;

    Decor(Inject in, Ref<inventory::DecorInventoryItemAsset> item,
          Ref<dataStorage::UserDecorRecord> row, OnRemove onRemove);
    void init() override;

    const Ref<dataStorage::UserDecorRecord>& row() const { return row_; }

    std::string name() const override { return item_->name(); }
    Ref<inventory::InventoryItemAsset> inventoryItemAsset() const override { return item_; }
    Ref<location::LocationAsset> locationAsset() const override { return location_; }
    const Ref<location::LocationAsset>& powerSourceLocation() const override { return location_; }

    Ref<displayImage::IImage> image() const override { return item_->image(); }
    Ref<displayAnimation::IDisplayAnimation> produceAnimation(const Ref<Clock>& clock) override;

    bool movable() const override { return true; }
    bool isVirtual() const override { return false; }
    double x() const override { return row_->x; }
    void setX(double x) override;
    double y() const override { return row_->y; }
    void setY(double y) override;

    double power() const override { return item_->power(); }
    inventory::DecorInventoryReactionType* reaction() const override { return item_->reaction(); }
    void remove() override { onRemove_(*this); }

    const PropertyTable* properties() const override;

private:
    const Ref<inventory::DecorInventoryItemAsset> item_;
    const Ref<dataStorage::UserDecorRecord> row_;
    const Ref<location::LocationAsset> location_;
    const Ref<displayAnimation::IDisplayAnimationsFactory> animations_;
    const Ref<ILogger> logger_;
    const OnRemove onRemove_;
};

}  // namespace model::decor
