/*
 * Sets up the board for the game and the editor, and what only playing needs. The base
 * configuration shares one set of signals, makes the board's random source and binds the loading
 * of static data. The game's configuration runs the base first, then adds the status, the commands
 * that carry a level from opening to its end, and the mediators of its views.
 */
#include "app/config/games/match3_game_config.h"

#include "board/controller/game/final_game_field_animation.h"
#include "board/controller/game/game_start_animations.h"
#include "board/field/game_field_mediator.h"
#include "board/powerups/powerup_bar.h"
#include "board/screen/counter_flights.h"
#include "board/screen/energy_gauge.h"
#include "board/screen/game_mediators.h"
#include "board/screen/goals_panel.h"
#include "board/screen/moves_counter.h"
#include "level/controller/game/open_game.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameStatistic/game_statistic_config.h"
#include "level/model/gameWindows/game_screen_commands.h"
#include "match3/assets/xml/games/energy_file.h"
#include "match3/assets/xml/games/generator_patterns.h"
#include "match3/tasks/game_status.h"
#include "platform/core/random.h"
#include "player/model/profile/game_results.h"
#include "screens/view/application/notify.h"
#include "services/model/data/load_static_data_abstract.h"

namespace config {
namespace {

using namespace controller;
using namespace match3;
using namespace notify;
using namespace view::games;

/// What all levels share.
class LoadMatch3StaticData final : public model::LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    // Both files are the same for each level, so they are loaded with the static data and not when
    // a level opens.
    void prepareGroup(model::AssetsGroup&) override {
        appendXMLStorage<GeneratorPatternAssetList>(
            assets().xmlDataFile("games/Match3Game/generator_patterns.xml"));
        appendXMLStorage<EnergyFile>(assets().xmlDataFile("games/Match3Game/energy.xml"));
    }
};

}  // namespace

// The board's random source is seeded with one draw from the shared one, scaled by 2 to the power
// of 53 and cut to a whole number: a draw of 0.5 gives the seed 4503599627370496.
void Match3Config::configure() {
    const auto signals = make<Match3Signals>();
    map<Match3Signals>().toValue(signals);
    // Maps each signal under its own type too. Whoever injects a single signal gets the very
    // object that the whole set holds, so both ways reach the same listeners.
    signals->each([this]<class Ntf>(const Ref<Ntf>& signal) { map<Ntf>().toValue(signal); });
    // The board has a source of chance of its own, apart from that of sparks and clouds, so that a
    // seed gives the same game however it looks.
    map<Random>("board").toValue(make<Random>(uint64_t(Random::shared().next() * 0x1p53)));
    command<model::NtfRequestStaticData, LoadMatch3StaticData>();
}

void Match3GameConfig::configure() {
    // The base comes first, since the status created further down may need the board's signals.
    Match3Config::configure();
    injector().ensure<NtfGameEnterFault>();
    injector().ensure<NtfGameFieldTutorialItemRequest>();
    map<NtfRequestTaskView>().toSingleton();
    map<NtfResponseTaskView>().toSingleton();
    map<NtfTaskCompletedViewUpdated>().toSingleton();
    // Made now rather than when somebody first asks: the status must have heard of a level's start
    // by then.
    map<tasks::IGameStatus>().toValue(injector().create<tasks::GameStatus>());

    command<view::NtfActiveScreenAdded, KeepBoardAtlases>();
    // Every way into a level goes through this signal; StartLevelConfig calls it as well.
    command<NtfRequestGameScreen, OpenGame>();
    command<NtfGameFieldShowComplete, ShowGameStartAnimations>();
    // Two commands answer this request: one shows the line of tasks, the other goes on with the
    // board.
    command<NtfGameStartAnimationsRequest, model::gameWindows::ShowTasksLineWindow>();
    command<NtfGameStartAnimationsRequest, OnGameFieldShowComplete>();
    command<NtfRequestUpdateTaskView, UpdateTaskView, HasTaskWithID>();
    command<NtfGameCompleteCoinsRewardUpdateRequest, UpdateGameCompleteCoinsReward>();
    // The end of a level also has several commands on one signal. GameWindowConfig adds the reward
    // screen to these two.
    command<NtfRequestGameCompleteAnimations, model::gameWindows::ShowGameWinnerWindow>();
    command<NtfRequestGameCompleteAnimations, FinalGameFieldAnimation>();

    // The first one starts the board, which the others read.
    mediator<GameView, GameMediator>();
    // One view has six mediators, so each part of the screen can change without the others.
    mediator<GameView, GameViewMediator>();
    mediator<GameView, GameTasksMediator>();
    mediator<GameView, GamePowerupsMediator>();
    mediator<GameView, GameStepsMediator>();
    mediator<GameView, EnergyMediator>();
    mediator<GameFieldView, GameFieldMediator>();
    mediator<TaskView, TaskMediator>();
    mediator<PowerupView, PowerupMediator>();

    Config::configure<model::gameStatistic::GameStatisticConfig,
                      model::gameLevels::GameLevelsConfig>();
}

}  // namespace config
