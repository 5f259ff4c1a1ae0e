#pragma once

#include "datafiles/model/text/text_storage.h"
#include "player/model/profile/coins.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/model/displayImage/image.h"
#include "screens/view/windows/window_roles.h"
#include "services/model/assets/game_assets.h"
#include "services/model/time/time.h"
#include "services/model/timers/timer.h"
#include "ui/game_powerup_buy_confirm.h"

// What the player sees of the tries of a trip.

namespace view::weeklyEventsSideLevels {

/// How many he has or, when he has to wait for them, for how long.
class StepsResourceDisplay final : public ISuspended {
public:
    StepsResourceDisplay(Inject in, Ref<model::profile::ICustomCoins> counter,
                         Ref<model::timers::ITimerView> wait, Container& container,
                         ::assets::LocalizableTextField& textField);
    void init() override;
    void release() override { destroy(); }

protected:
    void onDestroy() override { text_->setLocalizableText(nullptr); }

private:
    Ref<model::time::ITime> clock_;
    Ref<model::IGameAssets> assets_;
    const Ref<model::profile::ICustomCoins> counter_;
    const Ref<model::timers::ITimerView> wait_;
    const Ref<Container> container_;
    const Ref<::assets::LocalizableTextField> text_;
};

/// Tells a player who wants more tries that he still has some.
class ResetTimeoutItemWindow final : public LayoutWindow, public ISunAnimationWindow {
public:
    using Text = Ref<model::text::ITextItem>;

    ResetTimeoutItemWindow(const Ref<ui::game_powerup_buy_confirm>& clip,
                           Ref<model::displayImage::IImage> image, Text title, Text description);
    void init() override;

    Container* sunContainer() override { return clip_->sunContainer(); }
    void destroyWindow() override { destroy(); }

private:
    const Ref<ui::game_powerup_buy_confirm> clip_;
    const Ref<model::displayImage::IImage> image_;
    const Text title_;
    const Text description_;
};

}  // namespace view::weeklyEventsSideLevels
