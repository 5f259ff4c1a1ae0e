#pragma once

#include "level/model/gameWindows/game_enter_window_state.h"
#include "platform/core/context.h"
#include "player/model/inventory/inventory_item.h"
#include "screens/assets/ui/binding_buttons.h"
#include "screens/view/application/clocks.h"

namespace ui {
class game_enter_window_powerup;
}

namespace view::gameWindows {

/// One booster in the start window: locked, used up, at hand, or marked to come along.
class GameEnterPowerupView final : public assets::TutorialView<LayoutGroup> {
public:
    /// Slots appear one after another, by their `position` from 0.
    GameEnterPowerupView(Inject in, Ref<model::offers::OfferItemAsset> offered, int position);
    void init() override;

    ui::game_enter_window_powerup& clip() const { return *clip_; }
    const model::offers::OfferItemAsset& asset() const { return *asset_; }
    model::inventory::IInventoryItem& item() const { return *item_; }
    int animationDelay() const { return position_; }

    DisplayObject* hitTest(const Point& point) override;

private:
    const Ref<ui::game_enter_window_powerup> clip_;
    const Ref<model::offers::OfferItemAsset> asset_;
    const Ref<model::inventory::IInventoryItem> item_;
    const int position_;
};

class SlotAnimation;

class GameEnterPowerupMediator final : public Mediator {
public:
    explicit GameEnterPowerupMediator(Inject in);
    ~GameEnterPowerupMediator() override;
    void init() override;

private:
    void update();
    void tapped();

    Injector& injector_;
    const Ref<GameEnterPowerupView> view_;
    const Ref<model::gameWindows::IGameEnterWindowState> state_;
    const Ref<model::settings::ILocalSettings> settings_;
    const Ref<Clock> clock_;
    Ref<SlotAnimation> marking_;
};

}  // namespace view::gameWindows
