#pragma once

#include <span>
#include <string>
#include <unordered_map>

#include "model/games/creators/game_object_creator_type.h"
#include "model/games/field/kinds.h"
#include "utils/trigger.h"
#include "view/games/animations/core/base_frame_clip.h"
#include "view/games/animations/core/composite_animations.h"
#include "view/games/animations/core/tween_command_animation.h"

namespace match3 {
class CycledSwapPlan;
class DestroyPlan;
class GameComponent;
class MAGic;
struct GameComponentCreationPlan;
struct GameComponentParams;
}  // namespace match3

namespace view::games {

class AnimationQueue;
class GameCellView;
class GameComponentView;
class GameFieldMediator;
class GameFieldView;
class GameGuiResourceManager;
class GameObjectView;
class IComponentDefaultAnimation;
using SwapingViews = std::vector<Ref<GameObjectView>>;

/// Makes everything that moves on the board of a level, and keeps in pools what a cascade needs by
/// the dozen. Animations reach the board, its clock and its layers through it.
class CommandAnimationFactory final : public ITweenPool {
public:
    // ---- The course of a move: one entry of the queue each.

    /// The contents of two cells change places.
    Ref<IAnimation> getSwapAnimation(const SwapingViews& views1, const Point& place1,
                                     const SwapingViews& views2, const Point& place2,
                                     double seconds = 0.25);
    /// The same, and back again.
    Ref<IAnimation> getFakeSwapAnimation(const SwapingViews& views1, const Point& place1,
                                         const SwapingViews& views2, const Point& place2,
                                         double secondsThere = 0.25, double secondsBack = 0.1);
    /// Everything that a plan destroys. To be made before the cell views hear of the hits.
    Ref<IAnimation> getDestroyAppliedAnimation(const DestroyPlan& plan);
    /// Everything falls, slides and comes in. Hands the views from cell view to cell view while it
    /// is made, and makes those that come in.
    Ref<IAnimation> getMAGicAnimation(const MAGic& magic);
    Ref<IAnimation> getShuffleAnimation(const CycledSwapPlan& plan);
    /// A board object appears. The creator is the one that made it, if any did.
    Ref<IAnimation> getComponentCreateAnimation(GameComponentView& view,
                                                GameObjectCreatorType creatorType,
                                                GameComponent* creator = nullptr);
    Ref<IAnimation> getDefaultComponentCreationPlanAnimation(const GameComponentCreationPlan& plan);

    /// All items and board objects of the cells fade in.
    Ref<IAnimation> getStartShowCellsAnimation(std::span<const Ref<GameCellView>> cells,
                                               double seconds = 1);
    /// Shakes the board whenever a blast asks for it, until it is released.
    Ref<IReleasable> getGameFieldBlowShakeAnimation(GameFieldView& board);

    // ---- Films, by the beginning of their textures' names.

    /// One out of the pool is as it was made, whatever the loop and speed asked for.
    Ref<BaseFrameClip> getAnimation(const std::string& key, bool loop = false, double fps = 12,
                                    bool centred = false);
    void releaseAnimation(BaseFrameClip& clip);

    // ---- What moves on a board object while nothing happens.

    /// Null for kinds that only stand there.
    Ref<IComponentDefaultAnimation> getComponentDefaultAnimation(const GameComponentParams& params,
                                                                 bool centred = true);
    void releaseComponentDefaultAnimation(IComponentDefaultAnimation& animation);

    /// The skeleton "match3_" + name. It comes paused.
    Ref<model::displayAnimation::IDisplayAnimation> getDisplayAnimation(const std::string& name);
    void releaseDisplayAnimation(const std::string& name,
                                 Ref<model::displayAnimation::IDisplayAnimation> animation);

    /// True while none of the animations that hold it is on its way: the frog waits for its food.
    Ref<SuspendedTrigger> getAnimationsSuspendedTrigger(const std::string& key);

    // ---- The board. Its controller says where it is before anything moves.

    GameFieldMediator* gameFieldView() const { return gameFieldView_; }
    void setGameFieldView(GameFieldMediator* controller) { gameFieldView_ = controller; }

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

    Ref<Tween> getTween(Object* target, double seconds, Easing curve = easing::linear) override;
    void releaseTween(Ref<Tween> tween) override;

private:
    Ref<Clock> clock_;
    Ref<GameGuiResourceManager> resources_;
    Ref<AnimationQueue> queue_;
    GameFieldMediator* gameFieldView_ = nullptr;
    Layers layers_;
};

}  // namespace view::games
