#include "board/animations/destroy/destroy_plan_animation.h"

#include "board/animations/blast_effects.h"
#include "board/animations/creation_animations.h"
#include "board/animations/destroy/item_destroy_animation.h"
#include "board/components/powerups/blender_plan_animations.h"
#include "board/field/game_field_view.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "utils/trigger/on_triggered.h"

namespace view::games {
namespace {

using enum DestroyerType;

/// Blasts of these kinds light the cells up.
constexpr DestroyerTypes BLASTS = {
    BOMB, THUNDERBOLT_H, THUNDERBOLT_V, BOMB_THUNDERBOLT, THUNDERBOLT_THUNDERBOLT, BLENDER_BLENDER};

/// What only makes room for something else doesn't burst: it shrinks away in these seconds.
constexpr double MAKE_ROOM_TIME = 0.25;

void addItemHit(const DestroyNode& node, const DestroyTarget& target, ParallelAnimation& group,
                IAnimationFactory& factory) {
    GameCellView& cell = factory.board().getCellView(*node.cell);
    if (!cell.itemView()) return;
    if (node.destroyerType == POWERUP_CREATOR || node.destroyerType == GROWING_UP_COMPONENT) {
        group.addAnimation(
            factory.getDestroyAnimation(cell.itemView()->displayObject(), MAKE_ROOM_TIME));
        return;
    }
    group.addAnimation(make<GameItemDestroyAnimation>(node, target, cell, factory));
    if (BLASTS.has(node.destroyerType)) {
        group.addAnimation(make<ShowGameCellBlowShineAnimation>(cell, factory));
    }
}

Ref<IAnimation> getComponentHit(const DestroyNode& node, const DestroyTarget& target,
                                IAnimationFactory& factory) {
    const MulticellGameComponent* large = target.targetComponent->asMulticell();
    GameCellView& cell = factory.board().getCellView(large ? *large->baseCell() : *node.cell);
    if (node.destroyerType != GROWING_UP_COMPONENT) {
        return factory.getComponentDestroyAnimation(node, target, cell);
    }
    const GameComponentView* view = cell.getComponentViewByName(target.targetComponent->name());
    if (!view || !view->displayObject()) return nullptr;
    return factory.getDestroyAnimation(view->displayObject(), MAKE_ROOM_TIME);
}

void addHits(std::span<const DestroyNode> nodes, ParallelAnimation& group,
             IAnimationFactory& factory) {
    while (!nodes.empty()) {
        const size_t ofBlender = BlenderItemImmediateDestroyAnimation::nodesTaken(nodes);
        if (ofBlender > 0) {
            group.addAnimation(
                make<BlenderItemImmediateDestroyAnimation>(nodes.first(ofBlender), factory));
        } else {
            addHit(nodes.front(), group, factory);
        }
        nodes = nodes.subspan(std::max<size_t>(ofBlender, 1));
    }
}

}  // namespace

void addHit(const DestroyNode& node, ParallelAnimation& group, IAnimationFactory& factory) {
    for (const DestroyTarget& target : node.destroyTargets) {
        if (target.targetComponent) {
            group.addAnimation(getComponentHit(node, target, factory));
        } else {
            addItemHit(node, target, group, factory);
        }
    }
}

DefaultDestroyPlanAnimation::DefaultDestroyPlanAnimation(const DestroyPlan& plan,
                                                         IAnimationFactory& factory)
    : WaveAnimation(factory) {
    for (const DestroyWave& wave : plan.waves) {
        const Ref<ParallelAnimation> group = factory.getParallelAnimation();
        addHits(wave.nodes, *group, factory);
        for (const GameComponentCreationWave& each : wave.componentCreationPlan.waves) {
            addCreations(each.nodes, *group, factory);
        }
        addWave(group);
    }
}

FrogDestroyPlanAnimation::FrogDestroyPlanAnimation(const DestroyPlan& plan,
                                                   IAnimationFactory& factory)
    : DefaultDestroyPlanAnimation(plan, factory),
      fed_(factory.getAnimationsSuspendedTrigger(DESTROY_SUSPENDED_TRIGGER_KEY)) {}

void FrogDestroyPlanAnimation::start(Completed onComplete) {
    onTriggered(this, fed_, [this, onComplete = std::move(onComplete)] {
        DefaultDestroyPlanAnimation::start(onComplete);
    });
}

}  // namespace view::games
