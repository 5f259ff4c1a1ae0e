/*
 * Shows a bush that is either a still picture of its stage or a clip growing into it, and the
 * berries that fly from it to their cells. A hit sets the level first, because the names of
 * picture and clip are built from it. The creation animation makes one flight for each node of the
 * plan and runs them side by side. A flight puts the new item into its cell when constructed, and
 * works out its path when started.
 */
#include "board/components/multicell/barbaris_view.h"

#include <numbers>

#include "board/animations/animation_factory.h"
#include "board/field/game_field_view.h"
#include "match3/components/multicell/barbaris.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

/// Where a berry hangs, in cells from the bush's corner, and how it is turned there.
struct Twig {
    Point at;
    double rotation;
};
constexpr Twig twigs[] = {
    {{0.5, 0}, 0.75 * std::numbers::pi}, {{0, 1}, 0}, {{1, 1}, -0.5 * std::numbers::pi}};

// One berry's flight from its twig to a cell, drawn in the top layer and ending among the board's
// items.
class BarbarisFlyAnimation final : public SerialAnimation {
public:
    BarbarisFlyAnimation(const GameItemCreationNode& node, const Point& from, double rotation,
                         IAnimationFactory& factory)
        : SerialAnimation(&factory.clock()), from_(from), rotation_(rotation), factory_(factory) {
        GameCellView& cell = factory.board().getCellView(*node.cell);
        to_ = cell.cellPos();
        // The old view has to be fetched before createItemView gives the cell its new one.
        replaced_ = cell.itemView();
        cell.addObjectToRelease(replaced_);
        berry_ = &cell.createItemView(false, node.itemType);
    }

    void start(Completed onComplete) override {
        Container& home = factory_.board().itemsContainer();
        Container& layer = *factory_.layers().top;
        // Both to_ and from_ are in the space of the items container, so they are converted for
        // the layer in which the berry flies.
        const Point to = getTargetContainerPosition(layer, to_, home);
        // The time is 0.15 for each cell width of distance: a berry that flies 4 cells takes 0.6.
        const double seconds = (to_ - from_).length() / factory_.board().cellWidth() * 0.15;
        const Ref<DisplayObject> picture = berry_->displayObject();
        berry_->setPosition(getTargetContainerPosition(layer, from_, home));
        // The picture is turned and scaled while the view around it is moved, so these tweens act
        // on different objects.
        picture->setRotation(rotation_);
        layer.addChild(berry_);

        // Two swells of half the time each, up to 1.75 and back to 1, fill the flight exactly.
        const auto swell = [&](double scale) {
            return Ref(
                &factory_.getTweenAnimation(picture, seconds / 2)->animate(Tween::Scale, scale));
        };
        const Ref<ParallelAnimation> flight = factory_.getParallelAnimation(
            {&factory_.getTweenAnimation(berry_, seconds)->animate(Tween::X, to.x),
             &factory_.getTweenAnimation(berry_, seconds, easing::easeOut)->animate(Tween::Y, to.y),
             &factory_.getTweenAnimation(picture, seconds)->animate(Tween::Rotation, 0),
             factory_.getSerialAnimation({swell(1.75), swell(1)})});
        flight->addAnimation(factory_.getDestroyAnimation(replaced_->displayObject()),
                             seconds - 0.25);
        addAnimation(factory_.getShowAnimation(berry_, 0.3));
        addAnimation(flight);
        addAnimation(make<HandledCommand>([this, &home] {
            // Back in the items container the position must be set again, as the layer's
            // coordinates do not hold there.
            home.addChild(berry_);
            berry_->setPosition(to_);
        }));
        // The steps are all added before the series itself is started.
        SerialAnimation::start(std::move(onComplete));
    }

private:
    /// In the space of the board.
    Point from_;
    Point to_;
    double rotation_;
    Ref<GameItemView> replaced_;
    Ref<GameItemView> berry_;
    IAnimationFactory& factory_;
};

}  // namespace

void BarbarisView::createImage(bool) {
    showStage();
}

DisplayObject* BarbarisView::displayObject() const {
    // During growth the still picture has been released, so the clip stands in for it.
    if (growth_) return growth_.get();
    return image();
}

void BarbarisView::updateStateAfterDestroy(DestroyerType, const DestroyTarget& target,
                                           const Callback& onComplete) {
    // A hit that leaves the stage as it was changes nothing. Stage 1 appears at once without a
    // clip, the others are grown into. The callback does not wait for the clip.
    if (const int stage = target.targetComponentLevelAfterDestroy; stage != currentLevel()) {
        setCurrentLevel(stage);
        if (stage == 1) {
            showStage();
        } else {
            grow();
        }
    }
    if (onComplete) onComplete();
}

void BarbarisView::showStage() {
    // Whatever is shown goes first, so that clip and picture never lie on top of each other.
    takeOff();
    addImage(resources().getImage(format("game_m3anim_barbaris_%s", currentLevel())));
    spanBlock(*image());
}

void BarbarisView::grow() {
    takeOff();
    // The level is already the new one here: going from 2 to 3 plays the clip "to_3_grow".
    growth_ = animationFactory()->getAnimation(
        format("game_m3anim_barbaris_to_%s_grow_", currentLevel()), false, 12, true);
    spanBlock(*growth_);
    addChild(growth_);
    // At its end the clip gives way to the still picture of the same stage.
    growth_->start(whileThere([this] { showStage(); }));
}

void BarbarisView::takeOff() {
    giveBack(growth_);
    releaseImage();
}

void BarbarisView::release() {
    // A bush may be released in the middle of its growth, so the clip is given back too.
    giveBack(growth_);
    TouchableGameComponentView::release();
}

BarbarisGameItemCreationAnimation::BarbarisGameItemCreationAnimation(
    const GameItemCreationPlan& plan, IAnimationFactory& factory)
    : ParallelAnimation(&factory.clock()) {
    addAnimation(factory.getDefaultDestroyAnimation(*plan.destroyPlanForCreator), 0.35);
    const GameFieldView& board = factory.board();
    const Point corner =
        board.getCellView(*cast<Barbaris>(plan.gameItemCreator)->baseCell()).cellPos();
    for (size_t i = 0; i < plan.nodes.size(); ++i) {
        // Berries beyond the third start from the first twig again. With cells of 80 by 80, the
        // second berry starts at the corner plus (0, 80).
        const auto& [at, rotation] = twigs[i % std::size(twigs)];
        const Point from = corner + Point{at.x * board.cellWidth(), at.y * board.cellHeight()};
        addAnimation(make<BarbarisFlyAnimation>(plan.nodes[i], from, rotation, factory));
    }
}

}  // namespace view::games
