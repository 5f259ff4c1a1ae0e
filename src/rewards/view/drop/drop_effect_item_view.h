#pragma once

#include <utility>

#include "platform/display/images.h"
#include "rewards/view/drop/drop_effect_view.h"
#include "screens/module/display/flyaway/fly_away_item.h"

namespace view::drop {

namespace flyaway = module::display::flyaway;

/// The picture of one reward, around its own origin. It flies once, and pays as it lands.
class DropEffectItemView final : public Container, public flyaway::IFlyAwayItem {
public:
    /// `wrapped` is shown in place of a picture that is missing or takes too long.
    DropEffectItemView(DropEffectItem item, Ref<Texture> wrapped)
        : item_(std::move(item)), wrapped_(std::move(wrapped)) {}
    void init() override;

    const Ref<model::drop::IDropSourceInfo>& info() const { return item_.info; }
    /// Turns true when there is something to see.
    Ref<ITrigger> loadedStatus() const { return loaded_; }

    DisplayObject* flyAwayDisplayObject() override { return this; }
    std::string flyAwayDropTargetGroup() override { return item_.info->dropTarget(); }
    flyaway::FlyAwayPathProc* flyAwayPathProc() override;
    void flyAwayStarted(flyaway::IFlyAwayTarget&) override { setVisible(false); }
    void flyAwayDropComplete(flyaway::IFlyAwayTarget& target) override;

private:
    void show();

    const DropEffectItem item_;
    const Ref<Texture> wrapped_;
    Ref<model::displayImage::IImageHandle> picture_;
    const Ref<Trigger> loaded_ = make<Trigger>(false);
};

}  // namespace view::drop
