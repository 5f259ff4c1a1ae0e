/*
 * Shows the pet with one of several skeletons, all of them children of the view. An act sets the
 * position, picks the first skeleton that has its animation, and hides the one before. Time goes
 * to the current skeleton alone, and the end of its round is passed on as the view's own signal.
 */
#include "pet/view/pomki/pomki_view.h"

#include <algorithm>

#include "home/model/foodBoard/food_board.h"
#include "utils/text/format.h"

namespace view::pomki {
namespace {

/// Where its wishes show, above its ears.
constexpr double BUBBLE_Y = -460;

}  // namespace

PomkiView::PomkiView(const std::vector<Ref<SkeletonData>>& looks, const Point& place, double size,
                     Ref<ISuspended> hold)
    : place_(place), size_(size), hold_(std::move(hold)) {
    // At least one look is needed, because play falls back on the first figure.
    for (const Ref<SkeletonData>& each : looks) figures_.push_back(make<Skeleton>(each));
}

void PomkiView::init() {
    for (const Ref<Skeleton>& each : figures_) {
        each->setScale(size_);
        each->setVisible(false);
        each->completed.add(this, [this] { completed.dispatch(); });
        addChild(each);
    }
    // The size is applied by hand, since the skeletons are scaled and the view isn't: at size 0.5
    // the bubble sits at -230.
    bubble_->setY(BUBBLE_Y * size_);
    addChild(bubble_);
}

void PomkiView::play(const model::characterState::CharacterAct& act) {
    // Both places are in unscaled units: 100 and 20 at size 0.5 give 60.
    setPosition((place_ + act.place) * size_);
    unbreakable_ = act.unbreakable;

    const auto found = std::ranges::find_if(figures_, [&](const Ref<Skeleton>& each) {
        return each->data().animationNamed(act.animation) != nullptr;
    });
    // An animation that no skeleton has is missing content, which `play` reports.
    Skeleton* next = found == figures_.end() ? figures_.front().get() : found->get();
    if (current_ && current_ != next) current_->setVisible(false);
    current_ = next;
    current_->setVisible(true);
    current_->play(act.animation, act.loop);
    current_->advanceTime(0);
    bubbleAllowed_->setTriggerValue(act.bubbleAllowed);
}

bool PomkiView::canDrop(Object* model) {
    return dynamic_cast<model::foodBoard::IFoodSlot*>(model) != nullptr;
}

void PomkiView::advanceTime(double seconds) {
    if (current_) current_->advanceTime(seconds);
}

DisplayObject* PomkiView::hitTest(const Point& point) {
    DisplayObject* hit = Container::hitTest(point);
    // A hit on the bubble stays as it is. Before the first play current_ is null, and the test of
    // `hit` keeps a miss a miss.
    return hit && hit == current_ ? this : hit;
}

void PomkiView::dispose() {
    if (hold_) std::exchange(hold_, nullptr)->release();
    Container::dispose();
}

}  // namespace view::pomki
