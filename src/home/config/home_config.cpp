#include "home/config/home_config.h"

#include "home/view/home/food_basket_mediator.h"
#include "home/view/home/food_board_mediator.h"
#include "home/view/home/home_base_mediator.h"
#include "home/view/home/home_chest_mediator.h"
#include "home/view/home/home_location_mediator.h"
#include "home/view/home/start_logo_view.h"
#include "home/view/panelNotifies/panel_notify_group_view.h"
#include "player/model/profile/profile.h"

namespace config {
namespace {

/// Makes the food table as soon as there is a player, so that what he is given on his way home lies
/// on it, too.
class SetTable final : public Mediator {
public:
    explicit SetTable(Inject in) : board_(in) {}

private:
    Ref<model::foodBoard::IFoodBoard> board_;
};

}  // namespace

void HomeConfig::configure() {
    using namespace model::foodBoard;
    map<IFoodBoard>().toSingleton();
    mediator<model::profile::IProfileView, SetTable>();
    injector().ensure<NtfFoodItemsSellStarted>();
    injector().ensure<NtfFoodItemSold>();
    mediator<view::HomeBaseView, view::FoodBoardMediator>();
    mediator<view::HomeBaseView, view::FoodBasketMediator>();
    mediator<view::FoodBoardItemView, view::FoodBoardItemMediator>();

    mediator<view::HomeBaseView, view::HomeBaseMediator>();
    mediator<view::HomeBaseView, view::HomeLocationMediator>();
    mediator<view::HomeBaseView, view::HomeChestMediator>();
    mediator<view::HomeBaseView, view::panelNotifies::PanelNotifiesContainerMediator>();
    mediator<view::home::ILocationView, view::home::LocationViewMediator>();
    mediator<view::IIntellectualBackButton, view::IntellectualBackButtonMediator>();
    mediator<view::StartLogoView, view::StartLogoMediator>();
}

}  // namespace config
