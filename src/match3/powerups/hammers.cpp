/*
 * Carries out an aimed hammer blow. The factory picks the hit type from the first powerup of the
 * bonus; applyToCell then builds a plan of one cell or of a cross, extends it to a progressive
 * plan, sends it out and reports the bonus as complete.
 */
#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/level/level_scope.h"
#include "match3/powerups/powerup_activator.h"

namespace match3 {
namespace {

/// Both hammers. They are the destroyers of their own hits, so that a chest feels each blow once.
class Hammer final : public IPowerupActivator, public IDestroyer {
public:
    Hammer(DestroyerType type, IGameBonus& bonus, LevelScope& scope)
        : type_(type), bonus_(&bonus), scope_(scope) {}

    DestroyerType destroyerType() const override { return type_; }

    bool canApplyToCell(GameCell& cell) override {
        // A fresh list of stacks makes the test look at the cell as it is, with no planned hits
        // counted in.
        GameCellOperationsVirtualStackList stacks;
        return stacks.get(cell).canApplyDestroy(DestroyNode(cell, type_));
    }

    void applyToCell(GameCell& cell) override {
        Ref<DestroyPlan> plan;
        // The cross goes ahead without a test of its centre, as its row and column may hold
        // something to destroy even if that cell doesn't.
        if (type_ == DestroyerType::SUPER_HAMMER) {
            plan = DestroyPlan::getSingleCross(type_, type_, cell, this);
        } else {
            // Leaving here sends neither signal, so a blow at nothing doesn't report the bonus as
            // complete.
            if (!canApplyToCell(cell)) return;
            plan = make<DestroyPlan>(type_);
            plan->addWave().nodes.emplace_back(cell, type_, Ref<IDestroyer>(this));
        }
        plan = DestroyPlan::createProgressiveDestroyPlan(type_, std::move(plan), {this});
        scope_.signal<NtfDestroyPlanCreated>().dispatch(plan.get());
        scope_.signal<NtfPowerupActivateComplete>().dispatch(bonus_.get());
    }

private:
    DestroyerType type_;
    Ref<IGameBonus> bonus_;
    LevelScope& scope_;
};

}  // namespace

Ref<IPowerupActivator> createPowerupActivator(IGameBonus& bonus, LevelScope& scope) {
    switch (powerups(bonus.type()).front()) {
        case PowerupType::HAMMER:
            return make<Hammer>(DestroyerType::HAMMER, bonus, scope);
        case PowerupType::SUPER_HAMMER:
            return make<Hammer>(DestroyerType::SUPER_HAMMER, bonus, scope);
        default:
            return nullptr;
    }
}

}  // namespace match3
