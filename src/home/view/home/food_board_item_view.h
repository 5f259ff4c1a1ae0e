#pragma once

#include "home/model/foodBoard/food_board.h"
#include "platform/controls/list.h"
#include "screens/assets/ui/atlas_image_loader.h"
#include "screens/assets/ui/binding_buttons.h"
#include "screens/module/display/dragndrop/drag_n_drop.h"
#include "screens/utils/tween/act.h"
#include "screens/view/application/clocks.h"
#include "screens/view/effects/track_effects.h"

namespace view {

/// Food that drops onto the table: it flies up large, and bounces into its place. Until then it
/// can't be picked up.
class FoodPlacedAnimation final : public TrackEffect {
public:
    explicit FoodPlacedAnimation(DisplayObject* food);

private:
    void show(DisplayObject& food, double height) override;

    const Ref<const ITrackAnimation> aside_;
    const Ref<const ITrackAnimation> turn_;
    const Ref<const ITrackAnimation> size_;
};

/// A piece of food on the table, which can be dragged to the pet or into the basket.
class FoodBoardItemView final : public assets::TutorialView<ListRow>,
                                public module::display::dragndrop::IDragItem {
public:
    void init() override;
    void setData(const Value& data) override;

    model::foodBoard::IFoodSlot* slot() const {
        return data().object<model::foodBoard::IFoodSlot>();
    }
    /// Of the food; what flies to the basket.
    assets::AtlasImageLoader& picture() const { return *picture_; }
    /// Lands anew with each food that the place shows.
    const Ref<FoodPlacedAnimation>& landing() const { return landing_; }

    DisplayObject* dragDisplayObject() override { return this; }
    Object* dragModel() override { return slot(); }
    bool canStartDrag() override { return !isLockedByTutorial()->triggerValue(); }
    void dragStart() override;
    void dragComplete(module::display::dragndrop::IDragNDropResult&) override;

private:
    const Ref<assets::AtlasImageLoader> picture_ = make<assets::AtlasImageLoader>();
    const Ref<FoodPlacedAnimation> landing_ = make<FoodPlacedAnimation>(picture_.get());
    Ref<ISuspended> dragged_ = NoSuspended::INSTANCE;
};

/// Gives the food the clock on which it lands.
class FoodBoardItemMediator final : public Mediator {
public:
    explicit FoodBoardItemMediator(Inject in) : view_(in), clock_(in.named(MAIN_CLOCK)) {}
    void init() override { hold(make<SuspendedAnimatable>(clock_, view_->landing())); }

private:
    Ref<FoodBoardItemView> view_;
    Ref<Clock> clock_;
};

}  // namespace view
