/*
 * Draws a box with up to eight radishes in it, makes them hop from time to time and plays each hit
 * as one radish leaving. The view's list of radishes is the shared state: getRadishToDestroy takes
 * one off its end, and both the hit animation and release go through that method. Whoever takes a
 * radish must see to its release. When the last one is taken the view leaves the clock, and the
 * hit animation then drops the box too.
 */
#include "board/components/multicell/radish_view.h"

#include <numbers>

#include "board/components/carry_away.h"
#include "board/field/game_cell_view.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

struct Place {
    double degrees;
    Point at;
};
// Filled from the first place on, which is also the drawing order: level 3 gives the first three,
// and a level above eight still gives eight radishes.
constexpr Place places[] = {{9, {216, 80}},   {-9, {80, 80}},  {0, {148, 90}},   {11, {212, 130}},
                            {-11, {76, 130}}, {0, {148, 174}}, {18, {216, 192}}, {-18, {78, 192}}};

constexpr double jumpHeight = 40;

class RadishBoxDestroyAnimation final : public SerialAnimation {
public:
    RadishBoxDestroyAnimation(Ref<DisplayObject> box, IAnimationFactory& factory)
        : SerialAnimation(&factory.clock()), box_(std::move(box)), factory_(factory) {}

    void start(Completed onComplete) override {
        constexpr double scale = 1.2;
        // The box changes layers before its position is read, so that both ends of the fall are
        // measured in the same container. That is also why the steps are built here and not in the
        // constructor, which runs while the box still stands in its cell.
        changeContainer(box_, *factory_.layers().superTop);
        const double end = belowTheScreen(*box_, box_->height() * scale);
        // The fall takes 0.03 seconds for each cell of height: 10 cells make 0.3 seconds.
        const double cells = (end - box_->y()) / factory_.resourceManager().cellHeight();
        addAnimation(&factory_.getTweenAnimation(box_, 0.3)->animate(Tween::Scale, scale));
        addAnimation(&factory_.getTweenAnimation(box_, cells * 0.03, easing::easeIn)
                          ->animate(Tween::Y, end));
        SerialAnimation::start(std::move(onComplete));
    }

private:
    Ref<DisplayObject> box_;
    IAnimationFactory& factory_;
};

}  // namespace

void RadishView::createImage(bool) {
    box_ = addPicture("radish_box");
    for (const Place& each : places) {
        if (std::ssize(radishes_) == currentLevel()) break;
        radishes_.push_back(addPicture("radish_item"));
        radishes_.back()->setRotation(each.degrees * std::numbers::pi / 180);
        radishes_.back()->setPosition(each.at);
    }
    // Added after the radishes, so that it covers them.
    mask_ = addPicture("radish_box_mask");
    // Without an animation factory the box is a still picture and doesn't join the clock, so
    // getRadishToDestroy makes the same check before it touches the clock.
    if (!animationFactory()) return;
    jumpPeriod_ = 10 + 5 * animationFactory()->random().next();
    clock().add(this);
}

Ref<BoardImage> RadishView::addPicture(const std::string& id) {
    Ref<BoardImage> picture = resources().getComponentImage(id);
    spanBlock(*picture);
    addChild(picture);
    return picture;
}

void RadishView::advanceTime(double seconds) {
    sinceJump_ += seconds;
    if (sinceJump_ < jumpPeriod_) return;
    sinceJump_ = 0;
    jump();
}

void RadishView::jump() {
    std::vector<Ref<BoardImage>> inTurn = radishes_;
    animationFactory()->random().shuffle(inTurn);
    double delay = 0;
    for (const Ref<BoardImage>& each : inTurn) {
        const Ref<Tween> hop = make<Tween>(each.get(), 0.15);
        // Two passes, the second in reverse, bring the radish back to where it began.
        hop->animate(Tween::Y, each->y() - jumpHeight).setRepeatCount(2).setReverse(true);
        hop->setDelay(delay);
        clock().add(hop);
        // With eight radishes the last one starts after 0.35 seconds and is down again after 0.65.
        delay += 0.05;
    }
}

Ref<BoardImage> RadishView::getRadishToDestroy() {
    if (radishes_.empty()) return nullptr;
    Ref<BoardImage> radish = std::move(radishes_.back());
    radishes_.pop_back();
    // A hop still under way would go on moving the radish against the tweens that carry it off.
    if (animationFactory()) clock().removeTweens(radish.get());
    if (radishes_.empty()) {
        mask_->setVisible(false);
        if (animationFactory()) clock().remove(this);
    }
    return radish;
}

void RadishView::release() {
    // Keeps the view alive to the end of the method, even if leaving the clock drops another
    // reference to it.
    const Ref<RadishView> self = this;
    while (const Ref<BoardImage> radish = getRadishToDestroy()) radish->release();
    giveBack(box_);
    giveBack(mask_);
    TouchableGameComponentView::release();
}

void RadishDestroyAnimation::play() {
    auto& box = viewAs<RadishView>();
    const Ref<BoardImage> radish = box.getRadishToDestroy();
    if (!radish) return report();
    // The radish has left the view's list, so the view's own release can't reach it any more.
    cellView_->addObjectToRelease(radish);
    const bool last = box.allRadishDestroyed();

    const Ref<ParallelAnimation> away = factory_.getParallelAnimation();
    if (hitCounts()) {
        away->addAnimation(make<FlyToTaskAnimation>(factory_, componentName(), radish));
    } else {
        away->addAnimation(factory_.getDestroyAnimation(radish));
    }
    if (last) {
        away->addAnimation(make<RadishBoxDestroyAnimation>(box.radishBoxDisplayObject(), factory_));
        // Runs beside the box's fall, not after it, and so 0.5 seconds after the start, when the
        // rise and the turn are over.
        away->addAnimation(make<HandledCommand>(later([this] { report(); })));
    }
    playClip(factory_.getSerialAnimation(
        {&factory_.getTweenAnimation(radish, 0.2)->animate(Tween::Y, radish->y() - jumpHeight),
         &factory_.getTweenAnimation(radish, 0.3)
              ->animate(Tween::Rotation, 0)
              .animate(Tween::Scale, 1.5)
              .before([radish, &layer = *factory_.layers().superTop] {
                  // Not before the rise has ended: until then the radish stays in the box, behind
                  // the mask if others are left.
                  changeContainer(radish, layer);
              }),
         away}));
    if (!last) report();
}

}  // namespace view::games
