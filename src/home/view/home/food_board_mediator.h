#pragma once

#include "home/model/foodBoard/food_board.h"
#include "home/view/home/food_board_item_view.h"
#include "home/view/home/home_view.h"
#include "player/model/flags/flags.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/module/display/flyaway/fly_away.h"
#include "screens/view/application/back_button_service.h"
#include "social/model/friends/friends.h"
#include "utils/trigger/trigger_listener.h"

namespace view {

class ApplicationView;

/// Brings in the table while food lies on it. The back button then sells all of it, and lessons
/// wait, as the buttons that they point at have gone. The table makes way for every window but the
/// store, where food comes from: it would lie on their buttons. It stays at home when the player
/// visits a friend.
class FoodBoardMediator final : public Mediator, public IBackButtonReciever {
public:
    explicit FoodBoardMediator(Inject in);
    void init() override;

    Ref<ITrigger> backButtonEnabled() const override { return canSell_; }
    Ref<ITrigger> backButtonVisible() const override { return StaticTrigger::TRUE; }
    void backButtonClicked() override;

protected:
    void onDestroy() override;

private:
    using Slots = std::vector<Ref<model::foodBoard::IFoodSlot>>;

    bool isLaid() const;
    void lay();
    void showTable();
    void sell(const Slots& sold);

    Ref<HomeBaseView> view_;
    Ref<ApplicationView> application_;
    Ref<model::foodBoard::IFoodBoard> board_;
    Ref<model::friends::IFriends> friends_;
    Ref<model::tutorial::ITutorial> tutorial_;
    Ref<model::flags::IDirectionalFlag> active_;
    Ref<IActiveClock> clock_;
    Ref<IBackButtonService> backButton_;
    Ref<module::display::flyaway::IFlyAway> flights_;
    Ref<model::foodBoard::NtfFoodItemsSellStarted> sellStarted_;
    Ref<model::foodBoard::NtfFoodItemSold> itemSold_;
    Ref<ILogger> logger_;

    const Ref<Trigger> canSell_ = make<Trigger>();
    IPresentation* table_ = nullptr;
    /// While it is laid.
    Ref<ISuspended> activation_ = NoSuspended::INSTANCE;
};

}  // namespace view
