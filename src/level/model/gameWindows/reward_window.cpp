#include "level/model/gameWindows/reward_window.h"

#include "level/view/gameWindows/reward_window_view.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/background_drop_effect.h"
#include "ui/reward_window.h"

namespace model::gameWindows {

Ref<view::IOfferHandle> RewardWindow::display(int left, int right, int special) {
    using namespace view::gameWindows;
    const auto window = injector_.create<RewardWindowView>(ui::reward_window::create(injector_),
                                                           LevelPay{left, right, special});
    const auto sun =
        injector_.get<displayAnimation::IDisplayAnimationsFactory>()->getCharacter("ui_sun");
    view::IWindowsQueue& queue = injector_.get<view::IApplicationView>()->windowsQueue();
    queue.appendWindow(make<view::BackgroundDropEffect>(sun, true, window->windowResult()));
    return offer(queue, window);
}

}  // namespace model::gameWindows
