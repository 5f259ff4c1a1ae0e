/*
 * Builds one destroy plan in which the open powerups of the board go off one after another.
 * planFinalBlast sorts the top components into blenders, bombs with thunderbolts, and other
 * destroyers, counts the powerups that were not made of moves, and hands the groups to a
 * FinalBlastPlanner. The planner works out one share per participant, shifts it by its place in
 * the queue and merges the shares. The blenders come first and use one common list of virtual
 * stacks, through which the hits of an earlier blender influence a later one.
 */
#include "match3/powerups/final_blast.h"

#include <algorithm>

#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"
#include "match3/powerups/game_powerups_manager.h"

namespace match3 {
namespace {

bool isIn(std::span<const Ref<GameComponent>> some, const GameComponent& one) {
    return std::ranges::any_of(some, [&](const auto& each) { return each.get() == &one; });
}

/// Works out the share of each powerup in the blast. None hits another: each goes off in its own
/// turn, and pays its coin then, if it has one.
class FinalBlastPlanner {
public:
    FinalBlastPlanner(std::vector<GameComponent*> participants, std::vector<IDestroyer*> others,
                      std::span<const Ref<GameComponent>> unpaid)
        : participants_(std::move(participants)), others_(std::move(others)), unpaid_(unpaid) {}

    Ref<DestroyPlan> plan() {
        std::vector<Ref<DestroyPlan>> shares;
        for (GameComponent* each : participants_) {
            const Ref<DestroyPlan> share =
                each->type() == GameComponentType::BLENDER
                    ? planBlender(*each)
                    : each->asDestroyer()->getDefaultDestroyPlan(hitOf(*each));
            spareOthers(*share, *each);
            // Empty waves in front delay the share: the third participant gets two of them and
            // starts in the wave with index 2.
            share->waves.insert(share->waves.begin(), shares.size(), DestroyWave());
            shares.push_back(share);
        }
        // The participants are passed as already activated, since their blasts are in the merged
        // shares; setting them off again would double them.
        return DestroyPlan::createProgressiveDestroyPlan(
            BLAST, DestroyPlan::mergePlans(std::move(shares), BLAST, false),
            destroyersBut(nullptr));
    }

private:
    static constexpr DestroyerType BLAST = DestroyerType::FINAL_ANIMATION;
    static constexpr DestroyerType PAYING = DestroyerType::FINAL_ANIMATION_WITH_COINS_REWARD;

    // The type of the hit decides about the coin. A powerup that was not made of moves is missing
    // from unpaid_ and therefore pays.
    DestroyerType hitOf(const GameComponent& each) const {
        return isIn(unpaid_, each) ? BLAST : PAYING;
    }

    /// The blender chooses its colour knowing what those before it clear.
    Ref<DestroyPlan> planBlender(GameComponent& blender) {
        const Ref<DestroyPlan> hit = make<DestroyPlan>(BLAST);
        hit->addWave().nodes.emplace_back(*blender.cell(), hitOf(blender));
        // The blender itself is left out of the list, so its own hit sets it off while the other
        // destroyers keep quiet.
        std::vector<IDestroyer*> silent = destroyersBut(&blender);
        silent.insert(silent.end(), others_.begin(), others_.end());
        return DestroyPlan::createProgressiveDestroyPlan(BLAST, hit, std::move(silent), &stacks_);
    }

    void spareOthers(DestroyPlan& share, const GameComponent& owner) {
        for (const GameComponent* other : participants_) {
            if (other == &owner) continue;
            for (DestroyWave& wave : share.waves) {
                // A wave that loses its last node stays in place, so the later waves of the share
                // keep their timing.
                std::erase_if(wave.nodes,
                              [&](const DestroyNode& node) { return node.cell == other->cell(); });
            }
            // A hit that was removed from the share must vanish from the common stacks too, or the
            // next blender would plan as if that powerup were already hit.
            if (auto* planned = stacks_.find(*other->cell())) planned->reset();
        }
    }

    std::vector<IDestroyer*> destroyersBut(const GameComponent* one) const {
        std::vector<IDestroyer*> all;
        for (GameComponent* each : participants_) {
            if (each != one) all.push_back(each->asDestroyer());
        }
        return all;
    }

    const std::vector<GameComponent*> participants_;
    const std::vector<IDestroyer*> others_;
    const std::span<const Ref<GameComponent>> unpaid_;
    GameCellOperationsVirtualStackList stacks_;
};

}  // namespace

Ref<DestroyPlan> planFinalBlast(LevelScope& level, std::span<const Ref<GameComponent>> madeOfMoves,
                                size_t paid) {
    std::vector<GameComponent*> blenders;
    std::vector<GameComponent*> explosives;
    std::vector<IDestroyer*> others;
    for (const GameCell& cell : level.field().gameCells()) {
        GameComponent* top = cell.getTopComponent();
        // A powerup that lies under another component is not on top and takes no part.
        if (!top || !top->asDestroyer()) continue;
        switch (top->type()) {
            case GameComponentType::BLENDER:
                blenders.push_back(top);
                break;
            case GameComponentType::BOMB:
            case GameComponentType::THUNDERBOLT:
                explosives.push_back(top);
                break;
            default:
                others.push_back(top->asDestroyer());
        }
    }
    // Bombs and thunderbolts go off in random order, while the blenders keep the order of the
    // board.
    level.random().shuffle(explosives);
    std::vector<GameComponent*> participants = std::move(blenders);
    participants.insert(participants.end(), explosives.begin(), explosives.end());

    for (const GameComponent* each : participants) {
        // This adds to the running amount, so planning twice for one level would count the same
        // powerups twice.
        if (!isIn(madeOfMoves, *each)) ++level.get<FinalGameBonusCounter>().amount;
    }
    // The number paid must not exceed the size of madeOfMoves. With 5 made and 3 paid, the last 2
    // are the unpaid ones.
    return FinalBlastPlanner(std::move(participants), std::move(others), madeOfMoves.subspan(paid))
        .plan();
}

}  // namespace match3
