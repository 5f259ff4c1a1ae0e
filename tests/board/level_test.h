#pragma once

#include <gtest/gtest.h>

#include "game.h"
#include "level_player.h"
#include "match3/boards.h"
#include "platform/system/application.h"

namespace view::games {

/// Tests on a level in the running game, played through real touches and on virtual time. Missing
/// pictures and errors that nobody catches fail the test.
///
///     open("1 2 1 1\n 3 4 5 6");  // drawn as for `levelOf`
///     player.swap({0, 0}, {0, 1});
///     wait(0.1);
///     …
///     player.waitForBoard();
///     player.expectBoard();
class LevelTest : public testing::Test {
protected:
    struct Game {
        Scenario scenario{playGame("normal")};
        LevelPlayer player{scenario};
    };
    /// Starting the game takes longer than most tests. Those that leave no traces can share one.
    explicit LevelTest(std::shared_ptr<Game> game = std::make_shared<Game>())
        : game_(std::move(game)) {}

    void TearDown() override { scenario.rethrowUncaught(); }

    /// Without goals it is never won.
    void open(const std::string& drawing, std::vector<GameTaskAsset> goals = {}, int moves = 25) {
        const Ref<LevelAsset> level = match3::test::levelOf(drawing);
        level->tasks = std::move(goals);
        level->movesLimit = moves;
        player.open(level);
    }
    void wait(double seconds) { scenario.wait(seconds); }
    void tick() { wait(Application::tickSeconds); }

    template <class T>
    T& get() {
        return *player.injector().get<T>();
    }
    GameCell& cell(int row, int column) { return player.level().field().getCell(row, column); }
    GameCellView& cellView(int row, int column) {
        return player.board().view().getCellView(row, column);
    }

    const std::shared_ptr<Game> game_;
    Scenario& scenario = game_->scenario;
    LevelPlayer& player = game_->player;
};

}  // namespace view::games
