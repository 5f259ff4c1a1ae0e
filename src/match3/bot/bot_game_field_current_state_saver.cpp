#include "match3/bot/bot_game_field_current_state_saver.h"

#include "match3/components/barriers/spider.h"
#include "match3/components/moving_down/moving_down_game_components_counter.h"
#include "match3/components/trails/frog_trail.h"
#include "match3/energy/energy_accumulator.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"

namespace match3 {
namespace {

/// A manager is there only once somebody has asked for it.
template <class... Manager>
struct Managers {
    static void save(const LevelScope& level, ProgressWriter& out) {
        const auto write = [&out](const IInLevelProgress* manager) {
            out.write(manager != nullptr);
            if (manager) manager->saveProgress(out);
        };
        (write(level.find<Manager>()), ...);
    }
    static void load(LevelScope& level, ProgressReader& in) {
        ((in.read() ? level.get<Manager>().loadProgress(in) : void()), ...);
    }
};

/// Only these managers have state that can't be rebuilt from the cells.
using WithProgress =
    Managers<MovingDownGameComponentsCounter, EnergyAccumulator, SpiderManager, FrogTrailManager>;

}  // namespace

BotGameFieldCurrentStateSaver::BotGameFieldCurrentStateSaver(LevelScope& level)
    : cells_(level.field().save()) {
    ProgressWriter out;
    out.write(level.stepsCounter().maxStepsCount());
    out.write(level.stepsCounter().stepsComleted());
    for (const Ref<GameTask>& each : level.tasks().tasks()) each->saveProgress(out);
    WithProgress::save(level, out);
    progress_ = out.numbers();
}

void BotGameFieldCurrentStateSaver::loadFieldState(LevelScope& level) const {
    const Turn turn;
    level.field().updateCellsFromLevelAsset(cells_);
    ProgressReader in(progress_);
    GameStepsCounter& steps = level.stepsCounter();
    steps.addSteps(in.read() - steps.maxStepsCount(), false);
    steps.spendSteps(in.read() - steps.stepsComleted());
    for (const Ref<GameTask>& each : level.tasks().tasks()) each->loadProgress(in);
    WithProgress::load(level, in);
    level.tasks().reset();
}

}  // namespace match3
