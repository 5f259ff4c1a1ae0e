#pragma once

#include <string>

#include "pet/model/characterWishes/character_wishes.h"
#include "pet/view/pomki/pomki_view.h"
#include "platform/core/context.h"
#include "screens/model/displayImage/image_proxy.h"
#include "screens/utils/tween/smooth_value.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/clocks.h"
#include "services/model/assets/game_assets.h"
#include "ui/character_bubble.h"

namespace view::pomki {

using model::characterWishes::IWish;

/// What the pet wants, in a bubble over its head, while no window or dialog is open. A tap on it
/// helps the player to grant the wish that is shown.
class PomkiWishMediator final : public Mediator, public IAnimatable {
public:
    explicit PomkiWishMediator(Inject in);
    void init() override;
    void advanceTime(double seconds) override;

protected:
    void onDestroy() override;

private:
    /// A small picture flies off: the wish has ended.
    void tellEnd(const std::string& picture, bool fulfilled);

    Ref<PomkiView> view_;
    Ref<model::characterWishes::ICharacterWishes> wishes_;
    Ref<IApplicationView> application_;
    Ref<IActiveClock> clock_;
    Ref<model::IGameAssets> loader_;

    const Ref<ui::character_bubble> clip_;
    const Point smallHome_, bigHome_;
    const Ref<model::displayImage::SlideShowImage> pictures_;
    /// How much of the bubble is there.
    const Ref<SmoothValue> presence_ = make<SmoothValue>(false, 0.8);
    double time_ = 0;
};

}  // namespace view::pomki
