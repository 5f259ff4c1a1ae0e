/*
 * Ties the parts of one level together: it hands them out by type, connects the rules of play to
 * signals, and ends them in order. `init` only subscribes, and most of its work runs later, when
 * the board or a step reports in.
 */
#include "match3/level/level_scope.h"

#include <algorithm>

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/components/portal/portal.h"
#include "match3/creators/game_item_creator_manager.h"
#include "match3/energy/energy_accumulator.h"
#include "match3/field/match3_game_field.h"
#include "match3/fitter/fitter.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"

namespace match3 {

LevelScope::LevelScope(Ref<LevelAsset> asset, Ref<Match3Signals> signals, Ref<Random> random)
    : asset_(std::move(asset)), signals_(std::move(signals)), random_(std::move(random)) {}

LevelScope::~LevelScope() = default;

// `building_` holds the types now under construction. If A asks for B and B asks for A, the second
// A is found here and throws, where it would otherwise recurse without end.
LevelScope::Building::Building(LevelScope& scope, Class type) : scope_(scope) {
    if (std::find(scope.building_.begin(), scope.building_.end(), type) != scope.building_.end()) {
        throw Error(type->name() + " needs itself before it is there");
    }
    scope.building_.push_back(type);
}

/// The rules that hold in every level, whoever shows or plays it.
void LevelScope::init() {
    signal<NtfGameStepCompeted>().add(this, [this] { stepsCounter().spendSteps(1); });
    signal<NtfCheckCompleteGameConditionsRequest>().add(this, [this] {
        if (tasks().isCompleted()) signal<NtfGameAllTasksCompleted>().dispatch();
    });
    // Shared by both signals below, since an updated board needs its multicell objects checked and
    // its portals linked just as a new one does.
    const auto prepareBoard = [this] {
        checkMulticellComponents(field());
        linkPortals(field());
        auto& creators = get<PrestepCompleteGameObjectCreatorManager>();
        creators.register_(get<EnergyAccumulator>());
        creators.register_(get<GameItemCreatorManager>());
    };
    signal<NtfGameFieldGenerated>().add(this, prepareBoard);
    signal<NtfGameFieldUpdated>().add(this, prepareBoard);
}

void LevelScope::onDestroy() {
    // The board lets go of its objects while their managers are still there. A part that ends may
    // ask for another one.
    field().destroy();
    // Goes by index and reads the size anew each turn: a part added while another ends could
    // invalidate iterators, and it must be destroyed too.
    for (size_t i = 0; i < parts_.size(); ++i) parts_[i].object->destroy();
}

Match3GameField& LevelScope::field() {
    return get<Match3GameField>();
}
Fitter& LevelScope::fitter() {
    return get<Fitter>();
}
GameStepsCounter& LevelScope::stepsCounter() {
    return get<GameStepsCounter>();
}
GameTasksList& LevelScope::tasks() {
    return get<GameTasksList>();
}

}  // namespace match3
