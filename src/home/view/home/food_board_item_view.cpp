/*
 * Shows one slot of the food table as a square list row, and carries the two things that happen to
 * it: food landing, and food being dragged away. New data loads the picture and starts the landing
 * effect, which then moves, turns and scales the picture itself, not the row. A drag flattens the
 * row and suspends the slot's item, and the end of the drag undoes both.
 */
#include "home/view/home/food_board_item_view.h"

#include "screens/utils/tween/track.h"

namespace view {
namespace {

constexpr double SIZE = 200;

}  // namespace

// The first numbers of the steps add up to 0.9 for the height and the turn, 0.7 for the size and
// 1.1 for the sideways slide, so the slide is the last to end.
FoodPlacedAnimation::FoodPlacedAnimation(DisplayObject* food)
    : TrackEffect(food, track(450, {{0.4, -200, easing::easeOut},
                                    {0.1, -200},
                                    {0.2, -25, easing::easeIn},
                                    {0.1, -25},
                                    {0.1, 0, easing::easeIn}})),
      aside_(track(100, {{1.1, 0, easing::easeOut}})),
      turn_(track(0.1, {{0.2, 0.1},
                        {0.3, -0.3, easing::easeOut},
                        {0.2, 0.1, easing::easeOut},
                        {0.1, -0.1, easing::easeOut},
                        {0.1, 0, easing::easeOut}})),
      size_(track(7, {{0.2, 7}, {0.5, 1, easing::easeOut}})) {}

void FoodPlacedAnimation::show(DisplayObject& food, double height) {
    // About its centre, which is where the picture has its pivot.
    food.setPosition(SIZE / 2 + aside_->getRatio(time_), SIZE / 2 + height);
    food.setRotation(turn_->getRatio(time_));
    food.setScale(size_->getRatio(time_));
    food.setTouchable(time_ >= duration());
    // Waits for the sideways track, which outlasts the others; stopping sooner would leave the
    // picture beside its place.
    if (time_ >= aside_->overallDuration()) setEnabled(false);
}

void FoodBoardItemView::init() {
    TutorialView::init();
    setWidth(SIZE);
    setHeight(SIZE);
    picture_->setWidth(SIZE);
    picture_->setHeight(SIZE);
    picture_->setFit(RectangleFitStragegy::FIT);
    picture_->setPivot(SIZE / 2, SIZE / 2);
    picture_->setPosition(SIZE / 2, SIZE / 2);
    picture_->setIncludeInLayout(false);
    addChild(picture_);
}

void FoodBoardItemView::setData(const Value& data) {
    TutorialView::setData(data);
    if (!slot()) return;
    // Selling hides the picture of a row, so a row that gets new data has to show it again.
    picture_->setVisible(true);
    picture_->setSource(slot()->isEmpty() ? "" : slot()->item()->imageSource());
    landing_->enableOnce();
}

void FoodBoardItemView::dragStart() {
    setScaleY(0);
    if (slot()) dragged_ = slot()->suspendItem();
}

void FoodBoardItemView::dragComplete(module::display::dragndrop::IDragNDropResult&) {
    setScaleY(1);
    // The empty suspension is put in place before the release, so the same item can't be released
    // twice.
    std::exchange(dragged_, NoSuspended::INSTANCE)->release();
}

}  // namespace view
