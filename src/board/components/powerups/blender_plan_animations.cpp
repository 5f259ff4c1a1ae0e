/*
 * Turns the destroy plans of a blender into bolts and bursts, for a swap with an item, a swap with
 * a thunderbolt and a blender set off by something else. For the swaps, Strikes splits the first
 * wave into the hit on the blender and the shuffled rest, Bolts makes a bolt for each, and the
 * factory's default animation plays the bursts afterwards. The third case gets a run of nodes
 * whose length nodesTaken has measured. All the views are looked up in the constructors, so the
 * order of lookups there matters.
 */
#include "board/components/powerups/blender_plan_animations.h"

#include <algorithm>

#include "board/animations/destroy/destroy_plan_animation.h"
#include "board/components/powerups/blender_lightning_animation.h"
#include "board/field/game_field_view.h"

namespace view::games {
namespace {

constexpr double LIGHTNING_TIME_INTERVAL = 0.1;
constexpr double DESTROY_DELAY_INTERVAL = 0.1;
/// For an item to turn into a thunderbolt: it happens in the flash.
constexpr double INSTANT = 0.01;

bool hitsBlender(const DestroyNode& node) {
    return node.getDestroyTargetForComponentType(GameComponentType::BLENDER) != nullptr;
}

bool isCover(const DestroyTarget& target) {
    // A target without a component is the item itself, not a cover.
    if (!target.targetComponent) return false;
    const GameComponentSpecification& kind = target.targetComponent->specification();
    return !kind.isAssociatingWithGameItem && !kind.isUnderGameItem;
}

/// The first target that isn't part of the floor, or null.
const DestroyTarget* struckTarget(const DestroyNode& node) {
    for (const DestroyTarget& each : node.destroyTargets) {
        if (!each.targetComponent || !each.targetComponent->specification().isUnderGameItem) {
            return &each;
        }
    }
    return nullptr;
}

/// The bolts of one blender.
class Bolts {
public:
    Bolts(const DestroyNode& blender, IAnimationFactory& factory)
        : factory_(factory), home_(factory.board().getCellView(*blender.cell)) {}

    /// Null where either end has no view.
    Ref<BlenderLightningAnimation> to(GameObjectView* target, bool shine = true) const {
        GameComponentView* blender =
            home_.getComponentViewByName(nameOf(GameComponentType::BLENDER));
        // Callers pass this null straight on to the animation they are filling.
        if (!blender || !target) return nullptr;
        const auto bolt = make<BlenderLightningAnimation>(factory_, *blender, *target, shine);
        // The bolt's pictures outlast its run, so the blender's cell view has to release it.
        home_.addObjectToRelease(bolt);
        return bolt;
    }

    /// To the piece that a hit meets, or meets the cover of.
    Ref<IAnimation> to(const DestroyNode& node, CompositeAnimation& series) const {
        const DestroyTarget* target = struckTarget(node);
        // A node that strikes nothing but floor gets no bolt.
        const auto bolt = to(target ? pieceOn(node) : nullptr);
        // A hit on a cover leaves the piece below in place, so its light has to go out with the
        // series; otherwise it would wait for a destruction that doesn't come. A bolt exists only
        // if there was a target, which makes the dereference valid.
        if (bolt && isCover(*target)) bolt->shineUntilEndOf(series);
        return bolt;
    }

    GameObjectView* pieceOn(const DestroyNode& node) const {
        return factory_.board().getCellView(*node.cell).pieceView();
    }

private:
    IAnimationFactory& factory_;
    GameCellView& home_;
};

/// The first wave of a swap: the hit on the blender, and the others in an order of chance.
struct Strikes {
    Strikes(const DestroyPlan& plan, Random& random) {
        // The plan needs at least one wave. The pointers kept here lead into its nodes, so the
        // plan has to outlive them.
        for (const DestroyNode& each : plan.waves.front().nodes) {
            // The first node that hits a blender counts as the swapped one; a second one is struck
            // like any other piece.
            if (!blender && hitsBlender(each)) {
                blender = &each;
            } else {
                others.push_back(&each);
            }
        }
        if (!blender) throw Error("the plan of a blender's swap doesn't hit a blender");
        random.shuffle(others);
    }

    const DestroyNode* blender = nullptr;
    std::vector<const DestroyNode*> others;
};

/// The view of the thunderbolt that a plan has put on a cell, still hidden. Null where it put none.
GameComponentView* createThunderboltView(const DestroyPlan& plan, const GameCell& cell,
                                         GameFieldView& board) {
    // Both conditions are needed: a thunderbolt that stood there before isn't in the plan's list
    // and mustn't get a second view.
    const bool created = std::ranges::any_of(plan.componentsToCreateAfterDestroy,
                                             [&](const auto& each) { return each.cell == &cell; });
    GameComponent* thunderbolt = cell.getComponentByComponentType(GameComponentType::THUNDERBOLT);
    return created && thunderbolt ? &board.createComponentView(*thunderbolt) : nullptr;
}

}  // namespace

BlenderItemDestroyAnimation::BlenderItemDestroyAnimation(const DestroyPlan& plan,
                                                         IAnimationFactory& factory)
    : SerialAnimation(&factory.clock()) {
    const Strikes strikes(plan, factory.random());
    const Bolts bolts(*strikes.blender, factory);
    const Ref<SerialAnimation> series = factory.getSerialAnimation();
    for (const DestroyNode* each : strikes.others) {
        // The interval is 0.1 seconds, so more pieces make a longer series, and the bursts come
        // after all of it.
        series->addNextAnimation(bolts.to(*each, *series), LIGHTNING_TIME_INTERVAL, false);
    }
    addAnimation(series);
    addAnimation(factory.getDefaultDestroyAnimation(plan));
}

BlenderThunderboltDestroyAnimation::BlenderThunderboltDestroyAnimation(const DestroyPlan& plan,
                                                                       IAnimationFactory& factory)
    : SerialAnimation(&factory.clock()) {
    const Strikes strikes(plan, factory.random());
    const Bolts bolts(*strikes.blender, factory);
    const Ref<SerialAnimation> series = factory.getSerialAnimation();
    // What doesn't turn into a thunderbolt bursts with the blender.
    const auto rest = make<DestroyPlan>(plan.destroyerType);
    rest->waves = plan.waves;
    // Only the copy's first wave is cut down to the blender; later waves stay as planned. The
    // strikes still point into the original plan and aren't disturbed.
    std::vector<DestroyNode>& withBlender = rest->waves.front().nodes = {*strikes.blender};

    for (const DestroyNode* node : strikes.others) {
        // Looked up before the new thunderbolt gets its view, so that this is the piece it
        // replaces.
        GameObjectView* piece = bolts.pieceOn(*node);
        const Ref<ParallelAnimation> step = factory.getParallelAnimation();
        if (GameComponentView* made = createThunderboltView(plan, *node->cell, factory.board())) {
            // If the hit takes the item, the piece vanishes within 0.01 seconds as the thunderbolt
            // appears. Otherwise the node's hit is played as it is, and the thunderbolt is shown
            // as well.
            if (node->getDestroyTargetForItem()) {
                step->addAnimation(piece ? factory.getDestroyAnimation(piece, INSTANT) : nullptr);
            } else {
                addHit(*node, *step, factory);
            }
            step->addAnimation(factory.getShowAnimation(made, INSTANT));
            step->addAnimation(bolts.to(made));
        } else if (node->skip()) {
            step->addAnimation(bolts.to(piece));  // it is a thunderbolt already
        } else {
            // Gets its bolt now but bursts after the series, together with the blender.
            withBlender.push_back(*node);
            step->addAnimation(bolts.to(*node, *series));
        }
        // An empty step would take up a place in the series with nothing to show.
        if (!step->empty()) series->addNextAnimation(step, LIGHTNING_TIME_INTERVAL, false);
    }
    addAnimation(series);
    addAnimation(factory.getDefaultDestroyAnimation(*rest));
}

size_t BlenderItemImmediateDestroyAnimation::nodesTaken(std::span<const DestroyNode> nodes) {
    using enum DestroyerType;
    constexpr DestroyerTypes swaps = {BLENDER_ITEM, BLENDER_THUNDERBOLT_SWAP, BLENDER_BLENDER};
    const DestroyTarget* hit =
        nodes[0].getDestroyTargetForComponentType(GameComponentType::BLENDER);
    // The span must not be empty. A first node that misses the blender, or belongs to one of the
    // swaps, leaves all the nodes to others.
    if (!hit || swaps.has(nodes[0].destroyerType)) return 0;
    const IDestroyer* blender = hit->targetComponent->asDestroyer();
    size_t count = 1;
    while (count < nodes.size() && nodes[count].destroyer.get() == blender) ++count;
    return count;
}

BlenderItemImmediateDestroyAnimation::BlenderItemImmediateDestroyAnimation(
    std::span<const DestroyNode> nodes, IAnimationFactory& factory)
    : ParallelAnimation(&factory.clock()) {
    const Bolts bolts(nodes.front(), factory);
    const Ref<ParallelAnimation> hits = factory.getParallelAnimation();
    for (const DestroyNode& each : nodes) addHit(each, *hits, factory);
    // The bolts below get no such delay, so they flash 0.1 seconds before everything bursts.
    addAnimation(hits, DESTROY_DELAY_INTERVAL);
    // The first node is the hit on the blender itself, where the bolts begin. No light is asked
    // for, because the burst follows so soon.
    for (const DestroyNode& each : nodes.subspan(1)) {
        if (struckTarget(each)) addAnimation(bolts.to(bolts.pieceOn(each), false));
    }
}

}  // namespace view::games
