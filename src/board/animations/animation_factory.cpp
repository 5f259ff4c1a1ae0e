/*
 * Makes, lends and takes back the animations of a level's board. The get methods either build a
 * new command or lend a clip, skeleton, default animation or tween from a pool, and the release
 * methods put these back for the next caller. Groups and skeletons are made with the level's own
 * clock_, while the factory itself sits on the screen's clock from setGameFieldView() with a
 * mediator until a call with null. createPoolOfAnimations() fills pools ahead; onDestroy() empties
 * them, and a destroyed factory keeps nothing that comes back.
 */
#include "board/animations/animation_factory.h"

#include <algorithm>

#include "board/animations/blast_effects.h"
#include "board/animations/component_default_animation.h"
#include "board/animations/creation_animations.h"
#include "board/animations/destroy/destroy_plan_animation.h"
#include "board/animations/destroy/item_destroy_animation.h"
#include "board/animations/fall/magic_animation.h"
#include "board/animations/hint/hint_animations.h"
#include "board/animations/move_animations.h"
#include "board/animations/show_animations.h"
#include "board/components/creatures/spider_view.h"
#include "board/components/game_component_view_type.h"
#include "board/components/multicell/barbaris_view.h"
#include "board/components/powerups/blender_plan_animations.h"
#include "board/components/powerups/powerup_combinations.h"
#include "board/field/game_field_mediator.h"
#include "board/screen/task_views.h"
#include "match3/components/barriers/spider.h"
#include "match3/creators/game_item_creator_manager.h"
#include "match3/level/level_asset.h"
#include "screens/model/displayAnimation/display_animations_factory.h"

namespace view::games {
namespace {

using model::displayAnimation::IDisplayAnimation;

// Put before a name to ask for its skeleton; the pool itself goes by the bare name.
const std::string DISPLAY_OBJECT_COMMON_PART_KEY = "match3_";
const std::string FILMS = "game_m3anim_";

/// Enough for a board of one colour.
constexpr int BURSTS_OF_A_COLOUR = 90;

/// The clock of a level. It takes nothing more once the level is over: nobody would ever take it
/// off again.
class BoardClock final : public Clock {
public:
    void add(const Ref<IAnimatable>& animatable) override {
        if (!destroyed()) Clock::add(animatable);
    }
};

// Hands out the object kept last and takes it off the pool, so that no two callers hold the same
// one. An empty pool gives null, and the caller then makes a new object.
template <class T>
Ref<T> takeLast(std::vector<Ref<T>>& pool) {
    if (pool.empty()) return nullptr;
    const Ref<T> last = std::move(pool.back());
    pool.pop_back();
    return last;
}

// An object released twice must not be in the pool twice, or takeLast() would lend it to two
// callers at once. The search may go through the whole pool.
template <class T>
void keepOnce(std::vector<Ref<T>>& pool, T& object) {
    if (std::ranges::find(pool, &object, &Ref<T>::get) == pool.end()) pool.emplace_back(&object);
}

/// What a spider makes appears when its web gets there.
Ref<IAnimation> afterWeb(const GameComponentCreationNode* node, GameComponentView& view,
                         Ref<IAnimation> appearance, IAnimationFactory& factory) {
    const Ref<Spider> spider = node ? cast<Spider>(node->creator) : nullptr;
    if (!spider) return appearance;
    return make<CreateChainBySpiderAnimation>(view, std::move(appearance), *spider, factory);
}

}  // namespace

CommandAnimationFactory::CommandAnimationFactory(Inject in)
    : injector_(in.injector()),
      screenClock_(in),
      clock_(make<BoardClock>()),
      resources_(in),
      queue_(in),
      signals_(in),
      level_(in),
      figures_(in),
      goals_(in),
      goalRequests_(in) {}

// Makes skeletons and bursts ahead of their use. Each list is made in full and only then stored:
// the getters look in the pool first, and would take out again what had just been put there.
void CommandAnimationFactory::createPoolOfAnimations() {
    using enum GameComponentType;
    std::map<GameComponentType, int> figures = {{BLENDER, 10}, {BOMB, 20}};
    // Creatures are counted from the cells of the level: three spiders give SPIDER a pool of
    // three, and a level without frogs gets no pool for FROG.
    for (const GameCellAsset& cell : level_->cells) {
        for (const GameComponentParams& each : cell.gameComponents) {
            constexpr GameComponentTypes creatures = {SPIDER, FROG, DUCK};
            if (creatures.has(each.componentType)) ++figures[each.componentType];
        }
    }
    for (const auto& [type, count] : figures) {
        const std::string name(nameOf(type));
        std::vector<Ref<IDisplayAnimation>> made(static_cast<size_t>(count));
        std::ranges::generate(made, [&] { return getDisplayAnimation(name); });
        skeletons_[name] = std::move(made);
    }

    for (const auto& [itemType, name] : Names<GameItemType>::all) {
        if (!isRealItem(itemType)) continue;
        std::vector<Ref<BaseFrameClip>> made(BURSTS_OF_A_COLOUR);
        std::ranges::generate(made, [&] { return getItemDestroyFrameClip(itemType); });
        clips_[std::string(name)] = std::move(made);
    }
}

// The factory leaves the screen's clock first, so that the clock doesn't advance it while it is
// taken apart. Then clock_ is destroyed, after which it takes nothing on, and only then do the
// pools go.
void CommandAnimationFactory::onDestroy() {
    screenClock_->remove(this);
    clock_->destroy();
    // The map is emptied before the loop, so that a release which reaches back into the factory
    // can't change what is being walked.
    for (const auto& [name, pool] : std::exchange(skeletons_, {})) {
        for (const Ref<IDisplayAnimation>& each : pool) each->release();
    }
    defaultAnimations_.clear();
    clips_.clear();
    tweens_.clear();
    triggers_.clear();
}

// ---- The course of a move.

Ref<IAnimation> CommandAnimationFactory::getSwapAnimation(const SwapingViews& views1,
                                                          const Point& place1,
                                                          const SwapingViews& views2,
                                                          const Point& place2, double seconds) {
    return make<SwapCommand>(*this, views1, place1, views2, place2, seconds, GameEventType::SWAP);
}

Ref<IAnimation> CommandAnimationFactory::getFakeSwapAnimation(
    const SwapingViews& views1, const Point& place1, const SwapingViews& views2,
    const Point& place2, double secondsThere, double secondsBack) {
    // The places keep their order while the views change theirs, for after the first swap each
    // stands where the other was. Only the way back goes out as FAKE_SWAP.
    return getSerialAnimation({getSwapAnimation(views1, place1, views2, place2, secondsThere),
                               make<SwapCommand>(*this, views2, place1, views1, place2, secondsBack,
                                                 GameEventType::FAKE_SWAP)});
}

Ref<IAnimation> CommandAnimationFactory::getDestroyAppliedAnimation(const DestroyPlan& plan) {
    // Three destroyers have a course of their own; any other type, a new one included, ends in the
    // default.
    switch (plan.destroyerType) {
        case DestroyerType::BLENDER_ITEM:
            return make<BlenderItemDestroyAnimation>(plan, *this);
        case DestroyerType::BLENDER_THUNDERBOLT_SWAP:
            return make<BlenderThunderboltDestroyAnimation>(plan, *this);
        case DestroyerType::FROG:
            return make<FrogDestroyPlanAnimation>(plan, *this);
        default:
            return getDefaultDestroyAnimation(plan);
    }
}

Ref<IAnimation> CommandAnimationFactory::getDefaultDestroyAnimation(const DestroyPlan& plan) {
    return make<DefaultDestroyPlanAnimation>(plan, *this);
}

Ref<IAnimation> CommandAnimationFactory::getMAGicAnimation(const MAGic& magic) {
    return make<MAGicAnimation>(magic, *this);
}

Ref<IAnimation> CommandAnimationFactory::getShuffleAnimation(const CycledSwapPlan& plan) {
    const Ref<ParallelAnimation> moves = getParallelAnimation();
    // The moves run side by side, half a second each, so the shuffle takes as long with two views
    // as with fifty.
    for (const auto& [view, to] : handViewsOn(plan, board())) {
        moves->addAnimation(getMoveAnimation(*view, to, 0.5, layers_.top));
    }
    return moves;
}

Ref<IAnimation> CommandAnimationFactory::getDefaultComponentCreationPlanAnimation(
    const GameComponentCreationPlan& plan) {
    return make<DefaultComponentCreationPlanAnimation>(plan, *this);
}

Ref<IAnimation> CommandAnimationFactory::getGameItemCteationAnimation(
    const GameItemCreationPlan& plan) {
    // Null for every creator but BARBARIS, so the caller has to do without an animation for the
    // rest.
    if (plan.gameItemCreator->creatorType() != GameObjectCreatorType::BARBARIS) return nullptr;
    return make<BarbarisGameItemCreationAnimation>(plan, *this);
}

Ref<IAnimation> CommandAnimationFactory::getStartShowCellsAnimation(
    std::span<const Ref<GameCellView>> cells, double seconds) {
    const Ref<ParallelAnimation> shows = getParallelAnimation();
    for (const Ref<GameCellView>& cell : cells) {
        if (cell->itemView()) shows->addAnimation(getShowAnimation(cell->itemView(), seconds));
        for (const Ref<GameComponentView>& each : cell->componentsViews()) {
            shows->addAnimation(getShowAnimation(each, seconds));
        }
    }
    return shows;
}

Ref<IAnimation> CommandAnimationFactory::getTutorialGameFieldBlockerAnimation(
    std::span<GameCellView* const> cells, bool dark) {
    const Ref<ParallelAnimation> all = getParallelAnimation();
    for (GameCellView* each : cells) {
        const Ref<Image> veil = &each->tutorialBlockerView();
        // Darkening starts from nothing. Lifting starts from the alpha that the veil has, so that
        // one cut short doesn't jump.
        if (dark) veil->setAlpha(0);
        veil->setVisible(true);
        all->addAnimation(&getTweenAnimation(veil, 0.5)->animate(Tween::Alpha, dark ? 1 : 0));
    }
    return all;
}

Ref<IReleasable> CommandAnimationFactory::getGameFieldBlowShakeAnimation(GameFieldView& board) {
    return make<GameFieldBlowShakeAnimation>(board, *this);
}

// ---- One board object.

Ref<IAnimation> CommandAnimationFactory::getComponentDestroyAnimation(const DestroyNode& node,
                                                                      const DestroyTarget& target,
                                                                      GameCellView& cellView) {
    // Goes from the most special to the plainest: first a combination, then the animation of the
    // component's own kind, at last the destroying of a picture. Null comes back when the cell has
    // no view of that name, or the view has no picture.
    GameComponentView* view = cellView.getComponentViewByName(target.targetComponent->name());
    if (!view) return nullptr;
    if (auto both = getCombinationDestroyAnimation(node, target, cellView, *this)) return both;
    const GameComponentViewType& kind = GameComponentViewType::of(view->componentType());
    if (kind.componentDestroyAnimationClass) {
        return kind.componentDestroyAnimationClass(node, target, cellView, *this);
    }
    // The picture for the level being destroyed is preferred to the whole view.
    DisplayObject* picture = view->getImageForLevel(target.targetComponentLevel);
    if (!picture) picture = view->displayObject();
    return picture ? getDestroyAnimation(picture) : nullptr;
}

Ref<IAnimation> CommandAnimationFactory::getComponentCreateAnimation(
    GameComponentView& view, GameObjectCreatorType creatorType,
    const GameComponentCreationNode* node) {
    if (creatorType == GameObjectCreatorType::GAME_BONUS) {
        return make<PowerupShowAnimation>(*this, view);
    }
    const GameComponent& component = view.component();
    // Without a node the params are made from the component itself, which must then already lie in
    // a cell.
    const GameComponentCreationParams params =
        node ? *node->creationParams
             : GameComponentCreationParams(*component.cell(), component.params());
    const auto create = GameComponentViewType::of(component.type()).componentCreationAnimationClass;
    return afterWeb(node, view, create ? create(params, view, *this) : getShowAnimation(&view),
                    *this);
}

Ref<IAnimation> CommandAnimationFactory::getComponentIncreaseLevelAnimation(
    const GameComponentCreationNode& node, GameComponentView& view) {
    const GameComponentViewType& kind = GameComponentViewType::of(view.componentType());
    // A kind's own animation goes out as it is; only the layered default passes through afterWeb()
    // to wait for a spider. A view with neither gives null.
    if (kind.componentIncreaseLevelAnimation) {
        return kind.componentIncreaseLevelAnimation(*node.creationParams, view, *this);
    }
    auto* layered = dynamic_cast<MultilevelGameComponentView*>(&view);
    if (!layered) return nullptr;
    return afterWeb(&node, view, make<ComponentIncreaseLevelAnimation>(node, *layered, *this),
                    *this);
}

Ref<IComponentDefaultAnimation> CommandAnimationFactory::getComponentDefaultAnimation(
    const GameComponentParams& params, bool centred) {
    const auto create =
        GameComponentViewType::of(params.componentType).componentDefaultAnimatonClass;
    if (!create) return nullptr;
    // An animation is kept under the name of its display object. That may be the bare type or the
    // id made from the params, so both are tried before a new one is made.
    Ref<IComponentDefaultAnimation> animation =
        takeLast(defaultAnimations_[std::string(nameOf(params.componentType))]);
    if (!animation) animation = takeLast(defaultAnimations_[idOf(params)]);
    if (!animation) animation = create(params, *this, centred);
    // Done for a kept one too, which still shows the params of its last use.
    animation->updateFromComponentParams(params);
    if (centred) animation->displayObject().setPosition(cellCentre());
    return animation;
}

void CommandAnimationFactory::releaseComponentDefaultAnimation(
    IComponentDefaultAnimation& animation) {
    // Held through the release, which may drop the last Ref to it.
    const Ref<IComponentDefaultAnimation> kept = &animation;
    animation.release();
    const std::string& name = animation.displayObject().name();
    if (!destroyed() && !name.empty()) keepOnce(defaultAnimations_[name], animation);
}

// ---- Small things.

Ref<TweenCommandAnimation> CommandAnimationFactory::getTweenAnimation(Ref<DisplayObject> target,
                                                                      double seconds, Easing curve,
                                                                      int repeatCount,
                                                                      bool reverse) {
    return make<TweenCommandAnimation>(std::move(target), seconds, std::move(curve), clock_, this,
                                       repeatCount, reverse);
}

Ref<IAnimation> CommandAnimationFactory::getShowAnimation(Ref<DisplayObject> object, double seconds,
                                                          bool scale, bool fade) {
    return make<ShowCommand>(*this, std::move(object), seconds, scale, fade);
}

Ref<IAnimation> CommandAnimationFactory::getDestroyAnimation(Ref<DisplayObject> object,
                                                             double seconds) {
    return make<FitterDestroyCommand>(*this, std::move(object), seconds);
}

Ref<IAnimation> CommandAnimationFactory::getMoveAnimation(GameObjectView& view, const Point& to,
                                                          double seconds, Container* layer,
                                                          bool actionBefore, bool actionAfter) {
    return make<MoveCommand>(*this, view, to, seconds, layer, actionBefore, actionAfter);
}

Ref<IAnimation> CommandAnimationFactory::getMoveAndShowAnimation(Ref<DisplayObject> object,
                                                                 const Point& to, double seconds,
                                                                 bool bounce) {
    return make<MoveAndShowCommand>(*this, std::move(object), to, seconds, bounce);
}

Ref<IAnimation> CommandAnimationFactory::getExpandAndRotateAnimation(Ref<DisplayObject> object,
                                                                     double scale, double angle) {
    return make<ExpandAndRotateAnimation>(*this, std::move(object), scale, angle);
}

Ref<ParallelAnimation> CommandAnimationFactory::getParallelAnimation(
    const std::vector<Ref<ICommand>>& animations) {
    const auto group = make<ParallelAnimation>(clock_);
    for (const Ref<ICommand>& each : animations) group->addAnimation(each);
    return group;
}

Ref<SerialAnimation> CommandAnimationFactory::getSerialAnimation(
    const std::vector<Ref<ICommand>>& animations) {
    const auto series = make<SerialAnimation>(clock_);
    for (const Ref<ICommand>& each : animations) series->addAnimation(each);
    return series;
}

// An object has one effect at a time, found by its address. The old one is stopped first, as
// emplace() would leave it in place. The entry is made before start(), so that an effect which
// ends at once finds it to erase. Since only the address is kept, the effect has to be over or
// stopped before the object goes.
void CommandAnimationFactory::playEffect(const DisplayObject& object,
                                         const Ref<IAnimation>& effect) {
    stopEffect(object);
    effects_.emplace(&object, effect);
    effect->start([this, &object](ICommand&) { effects_.erase(&object); });
}

void CommandAnimationFactory::stopEffect(const DisplayObject& object) {
    // Taken out of the map before the stop, so that a finish handler run by stop() finds nothing
    // more to erase.
    const auto playing = effects_.extract(&object);
    if (playing && playing.mapped()) Ref<IAnimation>(playing.mapped().get())->stop();
}

// ---- Films.

Point CommandAnimationFactory::cellCentre() const {
    return {resources_->cellWidth() / 2, resources_->cellHeight() / 2};
}

void CommandAnimationFactory::centre(BaseFrameClip& clip) const {
    clip.alignPivot();
    clip.setInitialPosition(cellCentre());
}

Ref<BaseFrameClip> CommandAnimationFactory::getAnimation(const std::string& key, bool loop,
                                                         double fps, bool centred) {
    // A kept clip still has the loop, speed and pivot of its last user, so they are set anew
    // below, whether centred or not.
    Ref<BaseFrameClip> clip = takeLast(clips_[key]);
    if (!clip) {
        clip = make<BaseFrameClip>(clock_, resources_->getTextures(key));
        // The name is the key by which releaseAnimation() finds the pool; a clip that is renamed
        // goes back to another one.
        clip->setName(key);
    }
    clip->setLoop(loop);
    clip->setFps(fps);
    if (centred) {
        centre(*clip);
    } else {
        clip->setPivot(0, 0);
        clip->setInitialPosition({});
    }
    return clip;
}

// Bursts are kept under the bare item name, apart from the films of getAnimation(), whose keys
// carry a prefix. The speed is 18 plus 7 times a draw, so 0.5 gives 21.5, and a burst from the
// pool keeps the speed it was made with.
Ref<BaseFrameClip> CommandAnimationFactory::getItemDestroyFrameClip(GameItemType itemType) {
    const std::string name(nameOf(itemType));
    if (Ref<BaseFrameClip> waiting = takeLast(clips_[name])) return waiting;
    // Each has a speed of its own, so that a row doesn't burst like one thing.
    const auto clip = make<BaseItemDestroyAnimation>(
        itemType, *this, resources_->getTextures(FILMS + name + "_"), 18 + random_->next() * 7);
    clip->setName(name);
    centre(*clip);
    return clip;
}

// A level of 0 or less adds nothing to the name. For a type named stone, level 2 asks for
// game_m3anim_stone2_ and level 0 for game_m3anim_stone_.
Ref<BaseFrameClip> CommandAnimationFactory::getComponentDestroyFrameClipAnimation(
    GameComponentType type, int level) {
    return getComponentDestroyFrameClipAnimationByComponentID(
        std::string(nameOf(type)) + (level > 0 ? std::to_string(level) : ""));
}

Ref<BaseFrameClip> CommandAnimationFactory::getComponentDestroyFrameClipAnimationByComponentID(
    const std::string& id) {
    return getAnimation(FILMS + id + "_", false, 12, true);
}

Ref<BaseFrameClip> CommandAnimationFactory::getGrowingUpComponentAnimation(
    GameComponentType type, DirectionType direction) {
    // The direction stands before the type, and unlike in the destroy films the key has no closing
    // underscore.
    return getAnimation(FILMS + format("grow_%s_%s", nameOf(direction), nameOf(type)), false, 12,
                        true);
}

void CommandAnimationFactory::releaseAnimation(BaseFrameClip& clip) {
    if (!destroyed()) keepOnce(clips_[clip.name()], clip);
    // getAnimation() doesn't set rotation and blend mode, so they are put back here.
    clip.setRotation(0);
    clip.setBlendMode(BlendMode::Auto);
    clip.release();
}

// ---- Skeletons.

Ref<IDisplayAnimation> CommandAnimationFactory::getDisplayAnimation(const std::string& name) {
    // The figure comes out paused either way, a kept one since it was given back, so the caller
    // has to start it.
    if (Ref<IDisplayAnimation> waiting = takeLast(skeletons_[name])) return waiting;
    const Ref<IDisplayAnimation> figure =
        figures_->getCharacterWithClock(DISPLAY_OBJECT_COMMON_PART_KEY + name, clock_);
    figure->pause();
    return figure;
}

// The name must be the one it was taken by, or the figure lands in the pool of another. Scale,
// rotation, alpha and visibility are put back; the position is not, so the next user has to set
// it.
void CommandAnimationFactory::releaseDisplayAnimation(const std::string& name,
                                                      Ref<IDisplayAnimation> animation) {
    if (destroyed()) return animation->release();
    animation->pause();
    DisplayObject& shown = *animation->displayObject();
    shown.removeFromParent();
    shown.setVisible(true);
    shown.setScale(1);
    shown.setRotation(0);
    shown.setAlpha(1);
    keepOnce(skeletons_[name], *animation);
}

// One trigger for each key, made on the first call, so that all who name the key share it.
Ref<SuspendedTrigger> CommandAnimationFactory::getAnimationsSuspendedTrigger(
    const std::string& key) {
    Ref<SuspendedTrigger>& trigger = triggers_[key];
    if (!trigger) trigger = make<SuspendedTrigger>();
    return trigger;
}

// ---- The goals.

bool CommandAnimationFactory::hasGoal(std::string_view id) const {
    return goals_.mapped() && goals_->getTaskView(id);
}

bool CommandAnimationFactory::goalWants(std::string_view id) const {
    return goals_.mapped() && goals_->wants(id);
}

bool CommandAnimationFactory::goalCountsLayers(std::string_view id) const {
    const ITaskView* goal = goals_.mapped() ? goals_->getTaskView(id) : nullptr;
    return goal && goal->taskAsset().byLevel;
}

// A request for a goal that the level doesn't have still runs its onComplete, at once, so that a
// caller waiting for it goes on. Otherwise that is left to whoever takes the request.
void CommandAnimationFactory::updateGoal(const UpdateTaskViewParameters& request) const {
    if (hasGoal(request.taskID)) {
        goalRequests_->call(request);
    } else if (request.onComplete) {
        request.onComplete();
    }
}

// ---- The board.

void CommandAnimationFactory::setGameFieldView(GameFieldMediator* controller) {
    // board() follows this pointer unchecked, so it may be called only between a call with a
    // mediator and the one with null.
    gameFieldView_ = controller;
    if (controller) {
        screenClock_->add(this);
    } else {
        screenClock_->remove(this);
    }
}

GameFieldView& CommandAnimationFactory::board() const {
    return gameFieldView_->view();
}

GameEventDispatcher& CommandAnimationFactory::eventDispatcher() const {
    return signals_->get<NtfGameEvent>();
}

Ref<Tween> CommandAnimationFactory::getTween(Object* target, double seconds, Easing curve) {
    const Ref<Tween> tween = takeLast(tweens_);
    if (!tween) return make<Tween>(target, seconds, std::move(curve));
    tween->reset(target, seconds, std::move(curve));
    return tween;
}

void CommandAnimationFactory::releaseTween(Ref<Tween> tween) {
    // The target is dropped first, so that a tween waiting in the pool doesn't point to an object
    // of its last use. getTween() gives it a new one.
    tween->reset(nullptr, 0);
    if (!destroyed()) tweens_.push_back(std::move(tween));
}

}  // namespace view::games
