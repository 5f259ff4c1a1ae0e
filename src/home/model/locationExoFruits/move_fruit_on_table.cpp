/*
 * Flies a picked fruit from its twig out of the bottom of the screen, in the application's effects
 * layer, and puts it into the inventory once it has landed.
 */
#include "home/model/locationExoFruits/move_fruit_on_table.h"

#include "platform/display/tween.h"
#include "player/model/inventory/inventory_item.h"

namespace model::locationExoFruits {

void MoveFruitOnTable::execute() {
    Container& air = application_->effectsContainer();
    const Matrix there = twig_->transformTo(&air);
    flying_->setPosition(there.apply({0, 0}));
    flying_->setTouchable(false);
    constexpr double size = IFruitPlace::FRUIT_SIZE;
    fruit_->image()
        ->display(flying_.get())
        ->fit({0, 0, size, size}, RectangleFitStragegy::FIT)
        ->pivot(PointByRatio::CENTER);
    air.addChild(flying_);

    // The application's clock goes on when the screen changes, so no fruit is lost on its way.
    const Rectangle room = air.ownBounds();
    // Held by the last callback, so the command lives until the fruit is handed over.
    const Ref self(this);
    const auto swell = make<Tween>(flying_.get(), 0.18, easing::easeOut);
    swell->scaleTo(1.35).animate(Tween::Rotation, -0.2);
    const auto fall = make<Tween>(flying_.get(), 0.55, easing::easeInBack);
    // The picture is at most 130 wide and high, so at scale 4 it reaches no more than about 368
    // from its centre at any angle. The extra 400 takes it wholly below the edge.
    fall->animate(Tween::Y, room.height + 400)
        .scaleTo(4)
        .animate(Tween::Rotation, 0.9)
        .onComplete(this, [self] { self->land(); });
    swell->setNext(fall);
    // Only the first tween is added; the fall follows it, and the landing comes after about 0.73
    // seconds.
    application_->clock()->add(swell);
}

void MoveFruitOnTable::land() {
    flying_->removeFromParent(true);
    fruit_->fruitItem->itemInstance()->give(1, make<PickFruitContext>(*fruit_));
}

}  // namespace model::locationExoFruits
