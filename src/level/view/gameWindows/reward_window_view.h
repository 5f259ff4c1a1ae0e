#pragma once

#include <string>

#include "platform/core/injector.h"
#include "screens/model/display/clounds.h"
#include "screens/model/sound/sound_system.h"
#include "screens/module/display/flyaway/fly_away.h"
#include "screens/view/windows/window_roles.h"
#include "screens/view/windows/window_with_back_key.h"

namespace ui {
class reward_window;
}

namespace view::gameWindows {

/// What a won level has paid.
struct LevelPay {
    int nuts = 0;
    int bonusNuts = 0;
    int crystals = 0;
};

/// A basket of nuts, and a casket if there are crystals. At a tap anywhere or the back key they fly
/// to their counters, and then the clouds close. Nothing ends it before that.
class RewardWindowView final : public LayoutWindow,
                               public IWindowWithFlags,
                               public IWindowFromCustomLayout,
                               public IWindowWithColoredBackground,
                               public IWindowWithBackKey,
                               public IWindowWithTouchOut,
                               public IWindowWithPresentationSound {
public:
    RewardWindowView(Inject in, const Ref<ui::reward_window>& clip, const LevelPay& pay);
    void init() override;

    void destroyWindow() override { destroy(); }
    Ref<ISet> windowFlags() override { return flags_; }
    std::string customLayoutName() const override { return "application"; }
    /// The sun behind it has darkened the screen already.
    double coloredBackgroundAlpha() const override { return 0; }
    void touchOutOfWindow() override { collect(); }
    void backKeyPressed() override { collect(); }
    std::string windowPresentationSoundName() const override { return "reward_window"; }

private:
    void showFigures();
    void showNova();
    void heapCoins();
    void collect();
    void closeBehindClouds();

    Injector& injector_;
    const Ref<ui::reward_window> clip_;
    const LevelPay pay_;
    const Ref<module::display::flyaway::IFlyAway> flyAway_;
    const Ref<model::display::IClounds> clouds_;
    const Ref<model::sound::ISoundSystem> sounds_;
    const Ref<ISet> flags_;
    bool tapped_ = false;
    bool hidden_ = false;
};

}  // namespace view::gameWindows
