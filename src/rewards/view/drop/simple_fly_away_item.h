/*
 * Adapts one picture to the fly-away interface. The getters hand the flight its object, parent,
 * target group and path; starting does nothing here, and on arrival the item reports its group to
 * the target it reached.
 */
#pragma once

#include <string>
#include <utility>

#include "screens/module/display/flyaway/fly_away_item.h"

namespace view::drop {

namespace flyaway = module::display::flyaway;

/// A picture whose copy flies to a group of targets, and tells them when it is there.
class SimpleFlyAwayItem final : public flyaway::IFlyAwayItem {
public:
    SimpleFlyAwayItem(std::string group, DisplayObject* object, Container* parent = nullptr,
                      flyaway::FlyAwayPathProc* path = nullptr)
        : group_(std::move(group)), object_(object), parent_(parent), path_(path) {}

    DisplayObject* flyAwayDisplayObject() override { return object_.get(); }
    Container* flyAwayDisplayObjectParent() override { return parent_.get(); }
    std::string flyAwayDropTargetGroup() override { return group_; }
    flyaway::FlyAwayPathProc* flyAwayPathProc() override { return path_; }
    void flyAwayStarted(flyaway::IFlyAwayTarget&) override {}
    void flyAwayDropComplete(flyaway::IFlyAwayTarget& target) override {
        target.flyAwayItemReceived(group_);
    }

    std::string toString() const override {
        return "SimpleFlyAwayItem(" + group_ + "," + (object_ ? object_->toString() : "null") + ")";
    }

private:
    const std::string group_;
    const Ref<DisplayObject> object_;
    // Held weakly, so a waiting item does not keep the container alive, while it does hold a share
    // of the picture.
    const Weak<Container> parent_;
    // Not owned: whoever passes a path must keep it alive for as long as the item may be asked for
    // it.
    flyaway::FlyAwayPathProc* const path_;
};

}  // namespace view::drop
