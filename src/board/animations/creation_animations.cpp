/*
 * Turns a plan of creations into animations, with one parallel group for each wave. addCreations()
 * decides for each node whether an object appears or rises a level, and the factory supplies the
 * animation. Where a goal counts the object, the goal is updated as the animation starts, before
 * the picture changes.
 */
#include "board/animations/creation_animations.h"

#include "board/field/game_field_view.h"
#include "board/screen/task_views.h"
#include "match3/tasks/game_task_asset.h"

namespace view::games {
namespace {

constexpr double LEVEL_CHANGE_TIME = 0.5;

}  // namespace

DefaultComponentCreationPlanAnimation::DefaultComponentCreationPlanAnimation(
    const GameComponentCreationPlan& plan, IAnimationFactory& factory)
    : WaveAnimation(factory) {
    for (const GameComponentCreationWave& wave : plan.waves) {
        const Ref<ParallelAnimation> group = factory.getParallelAnimation();
        addCreations(wave.nodes, *group, factory);
        addWave(group);
    }
}

void addCreations(std::span<const GameComponentCreationNode> nodes, ParallelAnimation& group,
                  IAnimationFactory& factory) {
    for (const GameComponentCreationNode& node : nodes) {
        // Nodes that are skipped, created nothing or have no view add nothing. The group may stay
        // empty, and then completes as soon as it starts.
        if (node.skip() || !node.createdComponent) continue;
        GameComponentView* view =
            factory.board().getCellView(*node.cell).getComponentView(*node.createdComponent);
        if (!view) continue;
        group.addAnimation(node.newComponent
                               ? factory.getComponentCreateAnimation(*view, node.creatorType, &node)
                               : factory.getComponentIncreaseLevelAnimation(node, *view));
    }
}

ComponentIncreaseLevelAnimation::ComponentIncreaseLevelAnimation(
    const GameComponentCreationNode& node, MultilevelGameComponentView& view,
    IAnimationFactory& factory)
    : ParallelAnimation(&factory.clock()),
      view_(&view),
      level_(node.creatingComponentLevel()),
      factory_(factory) {}

void ComponentIncreaseLevelAnimation::start(Completed onComplete) {
    const std::string kind(view_->component().name());
    if (factory_.goalWants(kind) && factory_.goalCountsLayers(kind)) {
        // Has to precede increaseLevelTo(), as it needs the old level. A rise from 1 to 3 gives 1
        // - 3 = -2: two more layers to clear.
        factory_.updateGoal({.taskID = kind, .count = view_->currentLevel() - level_});
    }
    // Fetched before the rise, since the view may have another picture afterwards.
    const Ref<DisplayObject> old = view_->displayObject();
    view_->increaseLevelTo(level_);
    // If the old picture is hidden after the rise, it is shown once more and fades out while the
    // present one appears over the same half second.
    if (old && !old->visible()) {
        old->setVisible(true);
        const auto hide = make<HandledCommand>([old] {
            old->setVisible(false);
            // Full alpha returns once the picture is hidden, so that it isn't transparent when it
            // is next made visible.
            old->setAlpha(1);
        });
        addAnimation(factory_.getSerialAnimation(
            {&factory_.getTweenAnimation(old, LEVEL_CHANGE_TIME)->animate(Tween::Alpha, 0), hide}));
    }
    addAnimation(factory_.getShowAnimation(view_->displayObject(), LEVEL_CHANGE_TIME));
    // The base starts last: children have to be in place by then, because an empty group finishes
    // at once.
    ParallelAnimation::start(std::move(onComplete));
}

ComponentShowAnimation::ComponentShowAnimation(const GameComponentCreationParams& params,
                                               GameComponentView& view, IAnimationFactory& factory)
    : ShowCommand(factory, &view, 0.4), view_(view), level_(params.level), factory_(factory) {}

void ComponentShowAnimation::execute() {
    const std::string kind(view_.component().name());
    if (factory_.goalWants(kind)) {
        // The count is negative because the goal grows: an object of level 2 adds 2 where layers
        // count, otherwise 1.
        factory_.updateGoal(
            {.taskID = kind, .count = factory_.goalCountsLayers(kind) ? -level_ : -1});
    }
    checkViewIndexForCreatingComponent(view_);
    ShowCommand::execute();
}

void PowerupShowAnimation::execute() {
    view_->setVisible(true);
    DisplayObject* figure = view_->displayObject();
    factory_.playEffect(
        *figure, factory_.getSerialAnimation(
                     {factory_.getShowAnimation(figure, 0.5, true),
                      factory_.getExpandAndRotateAnimation(figure, 1.2, std::numbers::pi / 12)}));
    // Sent as the effect begins, not when the figure has finished rocking.
    factory_.eventDispatcher().dispatchEvent(GameEventType::CREATE, GameEventTargetType::POWERUP);
    complete();
}

void checkViewIndexForCreatingComponent(GameComponentView& view) {
    // The view must already have a parent. Adding it there again is what brings it to the top.
    view.parent()->addChild(&view);
}

}  // namespace view::games
