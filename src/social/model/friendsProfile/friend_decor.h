/*
 * Answers the decor interface for a piece in a friend's home, from values fixed at construction.
 * Name, image, power and reaction come from the inventory asset, and the animation comes from the
 * factory by that asset's name. The methods that would move or remove a piece are empty, so calls
 * through them leave it as it is.
 */
#pragma once

#include "home/model/decor/decor.h"
#include "screens/model/displayAnimation/display_animations_factory.h"

namespace model::friendsProfile {

/// What stands at a friend's. The player can only look at it, and tap it.
class FriendDecor final : public decor::IDecor, public ObservableObject {
public:
    FriendDecor(Ref<location::LocationAsset> location, Ref<inventory::DecorInventoryItemAsset> item,
                double x, double y, Ref<displayAnimation::IDisplayAnimationsFactory> animations)
        : location_(std::move(location)),
          item_(std::move(item)),
          x_(x),
          y_(y),
          animations_(std::move(animations)) {}

    std::string name() const override { return item_->name(); }
    Ref<inventory::InventoryItemAsset> inventoryItemAsset() const override { return item_; }
    Ref<location::LocationAsset> locationAsset() const override { return location_; }

    Ref<displayImage::IImage> image() const override { return item_->image(); }
    Ref<displayAnimation::IDisplayAnimation> produceAnimation(const Ref<Clock>& clock) override {
        // The caller's clock is passed on, so the animation follows the time of whoever shows it.
        return animations_->getDecor(name(), clock);
    }

    bool movable() const override { return false; }
    bool isVirtual() const override { return false; }
    double x() const override { return x_; }
    // The interface asks for a setter, but a write is dropped without a notice: after setX(50) a
    // piece at 10 still reports 10.
    void setX(double) override {}
    double y() const override { return y_; }
    void setY(double) override {}

    double power() const override { return item_->power(); }
    inventory::DecorInventoryReactionType* reaction() const override { return item_->reaction(); }
    void remove() override {}

    const PropertyTable* properties() const override {
        // One table serves all pieces. It names the empty setters too, so a write through it
        // changes nothing either.
        static const PropertyTable table = PropertyTable()
                                               .add<&FriendDecor::x, &FriendDecor::setX>("x")
                                               .add<&FriendDecor::y, &FriendDecor::setY>("y");
        return &table;
    }

private:
    const Ref<location::LocationAsset> location_;
    const Ref<inventory::DecorInventoryItemAsset> item_;
    const double x_;
    const double y_;
    const Ref<displayAnimation::IDisplayAnimationsFactory> animations_;
};

}  // namespace model::friendsProfile
