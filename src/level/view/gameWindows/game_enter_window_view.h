#pragma once

#include <vector>

#include "home/view/home/play_button_decor_view.h"
#include "level/model/gameWindows/game_enter_window_state.h"
#include "match3/level/level_asset.h"
#include "platform/core/context.h"
#include "screens/view/windows/window_roles.h"
#include "services/model/assets/assets_group.h"

class Timer;
namespace ui {
class I_game_enter_window;
}

namespace view::gameWindows {

class GameEnterPowerupView;
class PowerupAlert;

/// The window before a level: its goals, and the boosters that it can begin with. It closes with a
/// `GameScreenRequest` or with "close".
class GameEnterWindowView final : public LayoutWindow,
                                  public IWindowWithFlags,
                                  public IPlayButtonDecorView {
public:
    GameEnterWindowView(const Ref<ui::I_game_enter_window>& clip,
                        Ref<model::gameLevels::ILevelsSequence> sequence);
    void init() override;

    ui::I_game_enter_window& clip() const { return *clip_; }
    const Ref<model::gameLevels::ILevelsSequence>& levelsSequence() const override {
        return sequence_;
    }
    Container* decorPlace() const override;
    /// The file of the level that it shows; null while that loads.
    Ref<match3::LevelAsset> levelAsset;

    void destroyWindow() override { destroy(); }
    Ref<ISet> windowFlags() override { return flags_; }

private:
    const Ref<ui::I_game_enter_window> clip_;
    const Ref<model::gameLevels::ILevelsSequence> sequence_;
    const Ref<ISet> flags_;
};

/// Fills it. There is no play button until the level's file has been read and has goals.
class GameEnterWindowMediator final : public Mediator {
public:
    explicit GameEnterWindowMediator(Inject in);
    ~GameEnterWindowMediator() override;
    void init() override;

protected:
    void onDestroy() override;

private:
    void addSlots();
    void levelChanged();
    void load();
    void showLevel(const model::gameLevels::ILevelId& level);

    Injector& injector_;
    const Ref<GameEnterWindowView> view_;
    const Ref<model::gameWindows::IGameEnterWindowState> state_;
    std::vector<Ref<GameEnterPowerupView>> slots_;
    Ref<model::AssetsGroup> loading_;
    bool loadWaits_ = false;
    Ref<PowerupAlert> alert_;
};

/// For developers: steps through the levels, and tells the game that one was won or lost.
class GameEnterWindowDevelopersMediator final : public Mediator {
public:
    explicit GameEnterWindowDevelopersMediator(Inject in) : injector_(in.injector()), view_(in) {}
    void init() override;

private:
    void finish(bool won);

    Injector& injector_;
    const Ref<GameEnterWindowView> view_;
};

}  // namespace view::gameWindows
