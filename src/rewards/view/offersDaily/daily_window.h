#pragma once

#include "platform/display/clock.h"
#include "rewards/model/offersDaily/daily.h"
#include "screens/view/windows/window_roles.h"
#include "ui/window_daily.h"

namespace view::offersDaily {

/// A band with a card for each day of the run; today's is lit. Nothing closes it before the player
/// has taken his bonus, unless there is none to take.
class OfferDailyView final : public LayoutWindow, public IWindowWithPresentationEffect {
public:
    explicit OfferDailyView(Inject in)
        : OfferDailyView(in, ui::window_daily::create(in.injector())) {}
    void init() override;

    Ref<IRectangleFitFromRatio> showEffect() override;
    double getShowEffectDuration(double usual) const override { return 2 * usual; }
    void destroyWindow() override { destroy(); }

private:
    OfferDailyView(const Inject& in, const Ref<ui::window_daily>& clip);

    void addCard(const model::offersDaily::DailyBonus& day);

    Injector& injector_;
    const Ref<ui::window_daily> clip_;
    Ref<model::offersDaily::IDaily> daily_;
    Ref<Clock> clock_;
    bool canTake_ = false;
};

}  // namespace view::offersDaily
