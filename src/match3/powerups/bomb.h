#pragma once

#include "match3/powerups/powerup.h"
#include "platform/core/signal.h"

namespace match3 {

/// Blasts a circle around itself, the larger the higher its level: after two taps, in exchange for
/// whatever it is swapped with, or when it is hit.
class Bomb final : public Powerup {
public:
    using Powerup::Powerup;

    bool canActivateByDoubleClick() const override { return true; }
    bool onDoubleTouch() override;

    /// Whether it lies selected in the player's hands.
    Signal<bool>& selectionChanged() { return selectionChanged_; }
    void onCellSelected(bool selected) override { selectionChanged_.dispatch(selected); }

    DestroyerType destroyerType() const override { return DestroyerType::BOMB; }
    Ref<DestroyPlan> getDefaultDestroyPlan(DestroyerType type) override;
    Ref<DestroyPlan> getDestroyPlan(DestroyerType type,
                                    GameCellOperationsVirtualStackList&) override {
        return getDefaultDestroyPlan(type);
    }
    Ref<DestroyPlan> getDestroyPlanOnSwap(GameCell& first, GameCell& second,
                                          bool progressive = true) override;
    std::optional<DestroyerType> getDestroyerTypeOnSwap(GameCell& first, GameCell& second) override;

protected:
    bool goesOffInExchangeFor(const GameCell& other) const override;
    /// The energy that it sets free depends on the level that it had.
    void release() override { setLevel(params().level); }

private:
    Signal<bool> selectionChanged_;
};

}  // namespace match3
