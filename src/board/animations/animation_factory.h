#pragma once

#include <map>
#include <span>
#include <string>
#include <unordered_map>

#include "board/animations/core/base_frame_clip.h"
#include "board/animations/core/composite_animations.h"
#include "board/animations/core/tween_command_animation.h"
#include "match3/components/game_component_type.h"
#include "match3/core/direction_type.h"
#include "match3/creators/game_object_creator_type.h"
#include "match3/field/kinds.h"
#include "match3/notify/game_event.h"
#include "platform/core/random.h"
#include "utils/trigger/trigger.h"

namespace match3 {
class CycledSwapPlan;
class DestroyPlan;
class GameComponent;
class LevelAsset;
class MAGic;
class Match3Signals;
struct DestroyNode;
struct DestroyTarget;
struct GameComponentCreationNode;
struct GameComponentCreationPlan;
struct GameComponentParams;
struct GameItemCreationPlan;
}  // namespace match3

namespace model::displayAnimation {
class DisplayAnimationsFactory;
}

namespace view::games {

class AnimationQueue;
class GameCellView;
class GameComponentView;
class GameFieldMediator;
class GameFieldView;
class GameGuiResourceManager;
class GameObjectView;
class IComponentDefaultAnimation;
class ITaskViewList;
class NtfRequestUpdateTaskView;
struct UpdateTaskViewParameters;
using SwapingViews = std::vector<Ref<GameObjectView>>;

/// Makes everything that moves on the board of a level, and keeps in pools what a cascade needs by
/// the dozen. Animations reach the board, its clock and its layers through it.
///
/// The clock is the level's own: when the factory ends, all that is still on its way ends with it,
/// without a word.
class CommandAnimationFactory final : public ITweenPool, public IAnimatable {
public:
    /// Seconds between the starts of two waves of a plan.
    static constexpr double destroysTimeInterval = 0.07;
    /// Seconds that a snail takes for each cell on its way off the board.
    static constexpr double movingDownTime = 0.1;

    explicit CommandAnimationFactory(Inject in);
    void init() override { createPoolOfAnimations(); }

    // ---- The course of a move: one entry of the queue each.

    /// The contents of two cells change places; the second ones pass above.
    Ref<IAnimation> getSwapAnimation(const SwapingViews& views1, const Point& place1,
                                     const SwapingViews& views2, const Point& place2,
                                     double seconds = 0.25);
    /// The contents of two cells change places, and go back again.
    Ref<IAnimation> getFakeSwapAnimation(const SwapingViews& views1, const Point& place1,
                                         const SwapingViews& views2, const Point& place2,
                                         double secondsThere = 0.25, double secondsBack = 0.1);
    /// Everything that a plan destroys. To be made before the cell views hear of the hits.
    Ref<IAnimation> getDestroyAppliedAnimation(const DestroyPlan& plan);
    /// The same wave by wave, whoever made the plan.
    Ref<IAnimation> getDefaultDestroyAnimation(const DestroyPlan& plan);
    /// Everything falls, slides and comes in. Hands the views from cell view to cell view while it
    /// is made, and makes those that come in.
    Ref<IAnimation> getMAGicAnimation(const MAGic& magic);
    Ref<IAnimation> getShuffleAnimation(const CycledSwapPlan& plan);
    Ref<IAnimation> getDefaultComponentCreationPlanAnimation(const GameComponentCreationPlan& plan);

    /// Items take the place of others. Null for a creator that has no way to show that.
    Ref<IAnimation> getGameItemCteationAnimation(const GameItemCreationPlan& plan);

    /// All items and board objects of the cells fade in.
    Ref<IAnimation> getStartShowCellsAnimation(std::span<const Ref<GameCellView>> cells,
                                               double seconds = 1);
    /// A tutorial darkens cells, or lights them up again.
    Ref<IAnimation> getTutorialGameFieldBlockerAnimation(std::span<GameCellView* const> cells,
                                                         bool dark);
    /// Shakes the board whenever a blast asks for it, until it is released.
    Ref<IReleasable> getGameFieldBlowShakeAnimation(GameFieldView& board);

    // ---- One board object, as the table of kinds has it.

    /// One hit on a board object. The cell view is the one that draws the object; null when it
    /// doesn't.
    Ref<IAnimation> getComponentDestroyAnimation(const DestroyNode& node,
                                                 const DestroyTarget& target,
                                                 GameCellView& cellView);
    /// A board object appears. The node says who made it and from where, if a plan did.
    Ref<IAnimation> getComponentCreateAnimation(GameComponentView& view,
                                                GameObjectCreatorType creatorType,
                                                const GameComponentCreationNode* node = nullptr);
    Ref<IAnimation> getComponentIncreaseLevelAnimation(const GameComponentCreationNode& node,
                                                       GameComponentView& view);
    /// What moves on a board object while nothing happens. Null for kinds that only stand there.
    Ref<IComponentDefaultAnimation> getComponentDefaultAnimation(const GameComponentParams& params,
                                                                 bool centred = true);
    void releaseComponentDefaultAnimation(IComponentDefaultAnimation& animation);

    // ---- Small things.

    /// One tween on the board's clock; what it shall animate is still to be said.
    Ref<TweenCommandAnimation> getTweenAnimation(Ref<DisplayObject> target, double seconds,
                                                 Easing curve = easing::linear, int repeatCount = 1,
                                                 bool reverse = false);
    /// Lets an object fade in, or grow, or both. It becomes transparent, or tiny, right away.
    Ref<IAnimation> getShowAnimation(Ref<DisplayObject> object, double seconds = 0.5,
                                     bool scale = false, bool fade = true);
    /// Lets an object shrink and fade away.
    Ref<IAnimation> getDestroyAnimation(Ref<DisplayObject> object, double seconds = 0.35);
    /// Moves a view to a place in its own layer; with `layer` it travels there through that one.
    Ref<IAnimation> getMoveAnimation(GameObjectView& view, const Point& to, double seconds = 0.5,
                                     Container* layer = nullptr, bool actionBefore = false,
                                     bool actionAfter = false);
    Ref<IAnimation> getMoveAndShowAnimation(Ref<DisplayObject> object, const Point& to,
                                            double seconds = 0.5, bool bounce = false);
    Ref<IAnimation> getExpandAndRotateAnimation(Ref<DisplayObject> object, double scale,
                                                double angle);
    Ref<ParallelAnimation> getParallelAnimation(const std::vector<Ref<ICommand>>& animations = {});
    Ref<SerialAnimation> getSerialAnimation(const std::vector<Ref<ICommand>>& animations = {});

    /// Plays an animation that nobody waits for, a squash or a flash, in place of the one that is
    /// still playing on the same object.
    void playEffect(const DisplayObject& object, const Ref<IAnimation>& effect);
    void stopEffect(const DisplayObject& object);
    bool playsEffects() const { return !effects_.empty(); }

    // ---- Films. All go back by `releaseAnimation`, which may be repeated.

    /// A film, by the beginning of its textures' names. Centred, it stands in the middle of a cell
    /// that begins at (0, 0).
    Ref<BaseFrameClip> getAnimation(const std::string& key, bool loop = false, double fps = 12,
                                    bool centred = false);
    /// The burst of an item. While a goal wants the colour, the item flies there instead.
    Ref<BaseFrameClip> getItemDestroyFrameClip(GameItemType itemType);
    /// The breaking of a board object, or of one of its levels.
    Ref<BaseFrameClip> getComponentDestroyFrameClipAnimation(GameComponentType type, int level = 0);
    Ref<BaseFrameClip> getComponentDestroyFrameClipAnimationByComponentID(const std::string& id);
    Ref<BaseFrameClip> getGrowingUpComponentAnimation(GameComponentType type,
                                                      DirectionType direction);
    void releaseAnimation(BaseFrameClip& clip);

    // ---- Skeletons.

    /// The skeleton "match3_" + name. It comes paused.
    Ref<model::displayAnimation::IDisplayAnimation> getDisplayAnimation(const std::string& name);
    void releaseDisplayAnimation(const std::string& name,
                                 Ref<model::displayAnimation::IDisplayAnimation> animation);

    /// The trigger of that name, true while no animation holds it. With one of them the frog waits
    /// for its food.
    Ref<SuspendedTrigger> getAnimationsSuspendedTrigger(const std::string& key);

    // ---- The goals, as far as the panel has counted.

    bool hasGoal(std::string_view id) const;
    /// Whether there is such a goal and it isn't reached yet.
    bool goalWants(std::string_view id) const;
    /// Whether there is such a goal and it counts each layer of an object, not the object.
    bool goalCountsLayers(std::string_view id) const;
    /// Counts something for a goal. Where there is no such goal, the request is complete at once.
    void updateGoal(const UpdateTaskViewParameters& request) const;

    // ---- The board. Time passes on it only while its mediator is set.

    GameFieldMediator* gameFieldView() const { return gameFieldView_; }
    void setGameFieldView(GameFieldMediator* controller);
    GameFieldView& board() const;

    /// Layers above the board, from the lowest: what travels, what bursts, what flies off. They lie
    /// in a container of their own, which shakes with the board.
    struct Layers {
        Container* all = nullptr;
        Container* top = nullptr;
        Container* bottom = nullptr;
        Container* superTop = nullptr;
        /// Above the whole screen.
        Container* screenTop = nullptr;
    };
    const Layers& layers() const { return layers_; }
    void setLayers(const Layers& layers) { layers_ = layers; }

    Clock& clock() const { return *clock_; }
    GameGuiResourceManager& resourceManager() const { return *resources_; }
    AnimationQueue& animationQueue() const { return *queue_; }
    Match3Signals& signals() const { return *signals_; }
    /// Turns what happens on the board into sounds.
    GameEventDispatcher& eventDispatcher() const;
    Injector& injector() const { return injector_; }
    /// Chance for the eye only: what is drawn from it changes no game.
    Random& random() const { return *random_; }

    Ref<Tween> getTween(Object* target, double seconds, Easing curve = easing::linear) override;
    void releaseTween(Ref<Tween> tween) override;

    void advanceTime(double seconds) override { clock_->advanceTime(seconds); }

protected:
    void onDestroy() override;

private:
    /// What waits to be used again, by name. The last one in is the first one out.
    template <class T>
    using Pools = std::unordered_map<std::string, std::vector<Ref<T>>>;

    void createPoolOfAnimations();
    void centre(BaseFrameClip& clip) const;
    Point cellCentre() const;

    Injector& injector_;
    Ref<Clock> screenClock_;
    Ref<Clock> clock_;
    Ref<GameGuiResourceManager> resources_;
    Ref<AnimationQueue> queue_;
    Ref<Match3Signals> signals_;
    Ref<LevelAsset> level_;
    Ref<model::displayAnimation::DisplayAnimationsFactory> figures_;
    Later<ITaskViewList> goals_;
    Later<NtfRequestUpdateTaskView> goalRequests_;
    Ref<Random> random_ = make<Random>(1);
    GameFieldMediator* gameFieldView_ = nullptr;
    Layers layers_;

    Pools<BaseFrameClip> clips_;
    Pools<IComponentDefaultAnimation> defaultAnimations_;
    Pools<model::displayAnimation::IDisplayAnimation> skeletons_;
    std::vector<Ref<Tween>> tweens_;
    std::map<std::string, Ref<SuspendedTrigger>> triggers_;
    std::unordered_map<const DisplayObject*, Weak<IAnimation>> effects_;
};

}  // namespace view::games
