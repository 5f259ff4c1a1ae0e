#pragma once

#include "board/powerups/powerup_view.h"

namespace match3 {
class LevelScope;
}

namespace view::games {

class GameView;

/// The column of boosters beside the board. The chosen one is armed, and the next cell that the
/// player taps receives it. When the moves run out and one blow would win, it points that out.
///
/// While the game screen is shown, the container gives it.
class GamePowerupsMediator final : public Mediator {
public:
    explicit GamePowerupsMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override { injector_.unmap<GamePowerupsMediator>(); }

private:
    void addTabs();
    assets::TabsGroup& bar() const;
    PowerupView* tabOf(BonusType type) const;

    void onIndexChanged(int index);
    void onPowerupActivateComplete(IGameBonus& used);
    void offerBooster();

    Injector& injector_;
    Ref<GameView> view_;
    Ref<LevelScope> level_;
    std::vector<Ref<PowerupView>> tabs_;
};
using IGamePowerupViewList = GamePowerupsMediator;

}  // namespace view::games
