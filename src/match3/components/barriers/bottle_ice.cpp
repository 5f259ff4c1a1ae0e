#include "match3/components/barriers/bottle_ice.h"

#include <algorithm>

#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/field/game_cell.h"
#include "match3/level/level_scope.h"

namespace match3 {

void BottleIce::applyDestroy(const DestroyNode& node, const DestroyTarget& target) {
    GameComponent::applyDestroy(node, target);
    if (activated() && scope()) {
        scope()->get<ComponentsCreatorComponentsManager>().register_(*this);
    }
}

void BottleIce::release() {
    auto* manager = scope() ? scope()->find<ComponentsCreatorComponentsManager>() : nullptr;
    if (manager) manager->unregister(*this);
    GameComponent::release();
}

Ref<DestroyPlan> BottleIce::getDefaultDestroyPlan(DestroyerType type) {
    GameComponentParams ice(*specification().creatingComponentType);
    ice.level = params().innerLevel;

    GameComponentCreationPlan circle = GameComponentCreationPlan::getCircle(
        GameObjectCreatorType::BOTTLE_ICE, *cell(), size() + 1);
    for (GameComponentCreationWave& ring : circle.waves) {
        for (GameComponentCreationNode& node : ring.nodes) {
            node.creationParams = GameComponentCreationParams(*node.cell, ice);
        }
    }
    circle.waves.front().nodes.emplace_back(
        *cell(), GameObjectCreatorType::BOTTLE_ICE,
        GameComponentCreationParams(*cell(), GameComponentParams(GameComponentType::BLENDER)));

    Ref<DestroyPlan> plan = make<DestroyPlan>(type);
    DestroyWave& wave = plan->addWave();
    wave.nodes.emplace_back(*cell(), type);
    wave.componentCreationPlan = std::move(circle);
    return plan;
}

namespace {

/// How the ice of several bottles spreads: in each wave by the next ring of every broken one. It is
/// worked out on copies of the cells.
class Frost {
public:
    explicit Frost(LevelScope& scope) : scope_(scope) {}

    void breakBottle(BottleIce& bottle, DestroyerType by) {
        const Ref<DestroyPlan> plan = bottle.getDefaultDestroyPlan(by);
        DestroyWave& wave = plan->waves.front();
        broken_.push_back(&bottle);
        hits_.push_back(std::move(wave.nodes.front()));
        spreading_.emplace_back(std::move(wave.componentCreationPlan.waves));
    }

    Ref<DestroyPlan> spread() {
        Ref<DestroyPlan> plan =
            make<DestroyPlan>(DestroyerType::COMPONENTS_CREATOR_COMPONENTS_MANAGER);
        while (!spreading_.empty()) {
            std::vector<GameComponentCreationWave> rings = nextRings();
            DestroyWave& wave = plan->addWave();
            wave.nodes = takeHits();
            GameComponentCreationWave created =
                create(GameComponentCreationPlan::mergeWaves(std::move(rings)));
            if (!created.nodes.empty()) {
                wave.componentCreationPlan.waves.push_back(std::move(created));
            }
        }
        return plan;
    }

private:
    using Rings = std::vector<GameComponentCreationWave>;

    Rings nextRings() {
        Rings rings;
        const auto take = [this](size_t bottle) {
            GameComponentCreationWave ring = std::move(spreading_[bottle].front());
            spreading_[bottle].erase(spreading_[bottle].begin());
            return ring;
        };
        const size_t before = spreading_.size();
        for (size_t i = 0; i < before; ++i) {
            GameComponentCreationWave ring = take(i);
            std::erase_if(ring.nodes, [this](const GameComponentCreationNode& node) {
                BottleIce* reached = wholeBottleOn(*node.cell);
                if (reached) breakBottle(*reached, DestroyerType::BOTTLE_ICE);
                return reached != nullptr;
            });
            rings.push_back(std::move(ring));
        }
        // Bottles that the ice has just broken leave something in their own cells at once.
        for (size_t i = before; i < spreading_.size(); ++i) rings.push_back(take(i));
        std::erase_if(spreading_, [](const Rings& left) { return left.empty(); });
        return rings;
    }

    BottleIce* wholeBottleOn(GameCell& cell) {
        GameComponent* top = stacks_.get(cell).getCurrentTopComponent();
        if (!top || top->type() != GameComponentType::BOTTLE_ICE) return nullptr;
        const bool broken = std::find(broken_.begin(), broken_.end(), top) != broken_.end();
        return broken ? nullptr : static_cast<BottleIce*>(top);
    }

    std::vector<DestroyNode> takeHits() {
        for (DestroyNode& each : hits_) {
            GameCellOperationsVirtualStack& stack = stacks_.get(*each.cell);
            if (stack.canApplyDestroy(each)) each.destroyTargets = stack.applyDestroy(each);
        }
        return std::exchange(hits_, {});
    }

    /// What fits on the cells as the hits have left them.
    GameComponentCreationWave create(GameComponentCreationWave wanted) {
        GameComponentCreationWave created;
        for (GameComponentCreationNode& each : wanted.nodes) {
            GameCellOperationsVirtualStack& stack = stacks_.get(*each.cell);
            if (!stack.canApplyCreationNode(each)) continue;
            stack.applyCreationNode(each, scope_);
            created.nodes.push_back(std::move(each));
        }
        return created;
    }

    LevelScope& scope_;
    GameCellOperationsVirtualStackList stacks_;
    std::vector<const GameComponent*> broken_;
    std::vector<DestroyNode> hits_;
    /// The rings still to come, for each broken bottle.
    std::vector<Rings> spreading_;
};

}  // namespace

void ComponentsCreatorComponentsManager::register_(BottleIce& bottle) {
    activated_.add(bottle);
    scope_.get<PrestepCompleteGameObjectCreatorManager>().register_(*this);
}

void ComponentsCreatorComponentsManager::checkGameObjectsToCreate() {
    if (activated_.empty()) return;
    Frost frost(scope_);
    for (const Ref<BottleIce>& each : activated_) {
        frost.breakBottle(*each, DestroyerType::COMPONENTS_CREATOR_COMPONENTS_MANAGER);
    }
    activated_.clear();
    scope_.signal<NtfDestroyPlanCreated>().dispatch(frost.spread().get());
}

}  // namespace match3
