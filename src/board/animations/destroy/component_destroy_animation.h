#pragma once

#include "board/animations/destroy/destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// One hit on a board object, and the base of what each kind makes of it: the object's picture
/// gives way to the film "game_m3anim_KIND_", with the kind's sound.
///
/// A kind that only differs in film or layer overrides that. One that changes its state instead
/// overrides `play()` and calls `report()` when the queue may go on.
class ComponentDestroyAnimation : public DestroyAnimation {
public:
    /// The cell view must still show the object.
    ComponentDestroyAnimation(const DestroyNode& node, const DestroyTarget& target,
                              GameCellView& cellView, IAnimationFactory& factory);

    /// Hits on one object show in the order in which they were made, whenever each is started: a
    /// blender's come later than the wave after them.
    void start(Completed onComplete = {}) override;

protected:
    void play() override;

    /// Makes what shows the hit; asked for at the start. A display object stands in the space of
    /// the view; null shows nothing.
    virtual Ref<IAnimation> createDestroyAnimation();
    virtual void beforeStart() {}
    virtual Container& animationContainer() const { return *factory_.layers().bottom; }
    /// The view hides what the film takes the place of, and takes the hit.
    virtual void addObjectsToRelease();
    /// The sound of the hit.
    virtual void dispatchEvent() { sound(GameEventType::DESTROY, componentName()); }

    /// Tells the view of the hit. The pictures that the view sheds are released after the move.
    void applyHit();
    /// The name of the kind, which is also the id of its goal.
    std::string componentName() const { return std::string(component().name()); }
    GameComponent& component() const { return *target_.targetComponent; }
    /// The film of the level that was hit: "game_m3anim_ice2_".
    Ref<BaseFrameClip> getLevelClip() const;

    /// Whether this hit is a step for the kind's goal: the last one is, and those before it where
    /// the goal counts layers.
    bool hitCounts() const {
        return target_.targetComponentDestroyed() || factory_.goalCountsLayers(componentName());
    }
    /// One step for a goal, if the level has it.
    void countForGoal(const std::string& id) const;
    /// One step for a goal, after its picture has flown there from the object.
    void flyToGoal(const std::string& id) const;
    /// Throws a coin if the object was set off by the moves that were left of a won level.
    void throwRewardCoin() const;
    /// From 1 to 3.
    void shakeBoard(int power) const;
    /// The middle of the object's cell on the stage.
    Point globalPosition() const;

    /// The view as the class that its kind has.
    template <class View>
    View& viewAs() const {
        return dynamic_cast<View&>(*componentView_);
    }

    const Ref<GameComponentView> componentView_;

private:
    Ref<ITrigger> earlierHitShown_;
    /// Turns true when this hit begins to show. Null for the hit that destroys the object: none
    /// follows it.
    Ref<ReleasebleTrigger> shown_;
};

/// Each level has its own film.
class MultilevelComponentDestroyAnimation : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

protected:
    Ref<IAnimation> createDestroyAnimation() override { return getLevelClip(); }
};

/// A hit counts for the kind's goal at once.
class ComponentDestroyWithTaskUpdateAnimation : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

protected:
    void beforeStart() override {
        if (hitCounts() && factory_.goalWants(componentName())) countForGoal(componentName());
    }
};

/// A hit counts for the kind's goal at once, and each level has its own film.
class MultilevelComponentDestroyWithTaskUpdateAnimation
    : public ComponentDestroyWithTaskUpdateAnimation {
public:
    using ComponentDestroyWithTaskUpdateAnimation::ComponentDestroyWithTaskUpdateAnimation;

protected:
    Ref<IAnimation> createDestroyAnimation() override { return getLevelClip(); }
};

/// While its goal wants it, the object flies there instead of breaking.
class ComponentDestroyWithTaskFlyUpdateAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    Ref<IAnimation> createDestroyAnimation() override;
};

}  // namespace view::games
