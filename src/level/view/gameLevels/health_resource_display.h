#pragma once

#include "board/model/gameLevels/level_enter_resource.h"
#include "platform/controls/button.h"
#include "platform/core/injector.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/model/displayImage/display_image_handle.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "services/model/timers/timer.h"

namespace view::gameLevels {

/// The heart in the top panel of a screen: how many lives the player has or, while they are
/// unlimited, for how much longer. A tap offers more, and lives that are won fly here.
class HealthResourceDisplay final : public ISuspended,
                                    public module::display::flyaway::IFlyAwayTarget {
public:
    HealthResourceDisplay(Inject in, Ref<model::gameLevels::ILevelEnterResource> lives,
                          Button& button, Container& container,
                          assets::LocalizableTextField& textField);
    void init() override;
    void release() override { destroy(); }

    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override {
        return container_.get();
    }
    void flyAwayItemReceived(const std::string&) override {}

protected:
    void onDestroy() override;

private:
    void show(bool unlimited);

    Injector& injector_;
    Ref<model::gameLevels::ILevelEnterResource> lives_;
    Ref<model::timers::ITimerView> unlimited_;
    Ref<Button> button_;
    Ref<Container> container_;
    Ref<assets::LocalizableTextField> text_;
    Ref<model::displayImage::IImage> heart_;
    Ref<model::displayImage::IImage> endlessHeart_;
    Ref<model::displayImage::DisplayImageHandle> shown_;
};

}  // namespace view::gameLevels
