#include "match3/bot/bot_game_move_info.h"

#include <vector>

#include "match3/components/barriers/growing_up_component.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {
namespace {

/// Lines whose progress differs by no more count as equal.
constexpr double sameProgress = 0.001;

bool beats(const TotalDestructionInfo& line, const TotalDestructionInfo& leader) {
    const int growing = leader.growingUpComponentsDestructionKoef;
    if (line.growingUpComponentsDestructionKoef != growing) {
        return line.growingUpComponentsDestructionKoef > growing;
    }
    if (line.totalDestructionKoef > leader.totalDestructionKoef) return true;
    const bool onPar = growing > 0 || (line.totalDestructionKoef == leader.totalDestructionKoef &&
                                       leader.totalDestructionKoef > 0);
    return onPar && line.componentsDestructionKoef > leader.componentsDestructionKoef;
}

/// Only the first move of a line is played, so a win that may wait would be put off for ever.
bool winsSooner(const BotGameMoveInfo& line, const BotGameMoveInfo& other) {
    return line.movesToWin > 0 && (other.movesToWin == 0 || line.movesToWin < other.movesToWin);
}

}  // namespace

void BotMove::play(LevelScope& level) const {
    GameCell& first = level.field().getCell(from.rowIndex, from.columnIndex);
    if (isDoubleTouch()) {
        level.signal<NtfGameCellDoubleTouch>().dispatch(&first);
    } else {
        level.field().swap(first, level.field().getCell(to.rowIndex, to.columnIndex));
    }
}

void TotalDestructionInfo::add(DestroyPlan& plan) {
    for (const DestroyPlan* each : plan.getQueue()) {
        if (!each->ignoreCreationComponents) {
            componentsDestructionKoef +=
                static_cast<int>(each->componentsToCreateAfterDestroy.size());
        }
        for (const DestroyWave& wave : each->waves) {
            for (const GameComponentCreationWave& creations : wave.componentCreationPlan.waves) {
                for (const GameComponentCreationNode& node : creations.nodes) {
                    componentsDestructionKoef +=
                        node.creatorType == GameObjectCreatorType::ENERGY_ACCUMULATOR ||
                        node.creatorType == GameObjectCreatorType::FITTER;
                }
            }
            for (const DestroyNode& node : wave.nodes) {
                if (ignoreDestruction(node.destroyerType)) continue;
                for (const DestroyTarget& target : node.destroyTargets) {
                    const GameComponent* object = target.targetComponent.get();
                    totalDestructionKoef += !object || target.targetComponentDestroyed();
                    componentsDestructionKoef += target.targetComponentDestroyed();
                    growingUpComponentsDestructionKoef += object && growingUp.has(object->type());
                }
            }
        }
    }
}

const BotGameMoveInfo& getMaxProgressMoveInfo(std::span<const BotGameMoveInfo> lines) {
    const BotGameMoveInfo* choice = &lines.front();
    // The progress of the first of the lines that are about equal: later ones join without raising
    // it.
    double best = choice->gamePreciseProgressAfterMove;
    for (const BotGameMoveInfo& each : lines) {
        if (winsSooner(*choice, each)) continue;
        const double ahead = each.gamePreciseProgressAfterMove - best;
        if (winsSooner(each, *choice) || ahead > sameProgress) {
            best = each.gamePreciseProgressAfterMove;
            choice = &each;
        } else if (ahead >= -sameProgress &&
                   beats(each.totalDepthDestructionInfo, choice->totalDepthDestructionInfo)) {
            choice = &each;
        }
    }
    return *choice;
}

}  // namespace match3
