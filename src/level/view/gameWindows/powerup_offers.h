#pragma once

#include <vector>

#include "level/view/gameWindows/game_enter_powerup_view.h"
#include "level/view/gameWindows/game_enter_window_view.h"

// How the start window suggests a booster.

namespace view::gameWindows {

/// For a player who has tried a level again and again: a card that recommends one booster, the
/// first that he lacks. If he has them all, one is marked for him. Who passes it over is left in
/// peace for the next level.
class PowerupAlert final : public virtual Object {
public:
    using Slots = std::vector<Ref<GameEnterPowerupView>>;

    PowerupAlert(Inject in, Ref<GameEnterWindowView> window, Slots slots,
                 Ref<model::gameLevels::ILevelId> level);
    void init() override;

private:
    bool isDue() const;
    GameEnterPowerupView& choose() const;
    void pulseUntilMarked(GameEnterPowerupView& slot);
    void windowClosed(const model::inventory::InventoryItemAsset& booster, const Value& result);

    Injector& injector_;
    const Ref<GameEnterWindowView> window_;
    Slots slots_;
    const Ref<model::gameLevels::ILevelId> level_;
    const Ref<model::gameWindows::IGameEnterWindowState> state_;
    const Ref<model::settings::ILocalSettings> settings_;
    const Ref<Clock> clock_;
};

/// The button that gives a booster for watching a film, and begins the level with it.
class PowerupAdOfferMediator final : public Mediator {
public:
    explicit PowerupAdOfferMediator(Inject in)
        : injector_(in.injector()), view_(in), state_(in), clock_(in.named(APPLICATION_CLOCK)) {}
    void init() override;

private:
    void watch(model::offers::IOfferItem& film);

    Injector& injector_;
    const Ref<GameEnterWindowView> view_;
    const Ref<model::gameWindows::IGameEnterWindowState> state_;
    const Ref<Clock> clock_;
};

}  // namespace view::gameWindows
