/*
 * Says when the pet wants to eat, to sleep or to be stroked, and what a tap on each wish does.
 * Each class builds a trigger in wanted(), and CommonWish ties the wish's place in the list to it.
 * The same object thus comes and goes with its trigger.
 */
#include "pet/model/characterWishes/common_wishes.h"

#include "player/model/inventory/inventory_item.h"
#include "screens/model/displayImage/animated_image.h"
#include "screens/model/displayImage/just_image.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/trigger/viewed_trigger.h"

namespace model::characterWishes {

void CommonWish::init() {
    // wanted() is virtual and pure here, so this can't move into the constructor, where the
    // derived part doesn't exist yet.
    hold(make<SuspendableOnTriggered>(wishes_, this, wanted()));
}

// ---- To eat.

HangerWish::HangerWish(Inject in, const Ref<settings::ISettingsIO>&, Ref<ISuspendable> wishes)
    : CommonWish(std::move(wishes)),
      hungry_(in.named("character_hungry")),
      tastes_(in),
      store_(in) {}

Ref<ITrigger> HangerWish::wanted() {
    const auto think = [this] {
        const Ref<inventory::InventoryItemAsset>& dish = tastes_->preferredFoodItem();
        image_->setImage(dish ? dish->image() : nullptr);
    };
    tastes_->propertyChangedSignal().add(this, think);
    // Called once by hand for the dish that was chosen before the listener was added.
    think();
    return hungry_;
}

void HangerWish::applyAction() {
    const Ref<inventory::InventoryItemAsset>& dish = tastes_->preferredFoodItem();
    store_->show(store::StoreTab::FOOD, dish ? dish->itemInstance() : nullptr);
}

// ---- To sleep.

SleepWish::SleepWish(Inject in, const Ref<settings::ISettingsIO>& storage, Ref<ISuspendable> wishes)
    : CommonWish(std::move(wishes)),
      weary_(in),
      sleeping_(in.named("character_sleeping")),
      location_(in),
      interiors_(in),
      interiorClicked_(in),
      tips_(in),
      texts_(in),
      image_(make<displayImage::JustImage>(in.get<IGameAssets>(), "ui_wish_sleep.png")),
      granted_(make<settings::TriggerFromIO>(storage, "granted", false)) {}

Ref<ITrigger> SleepWish::wanted() {
    const Ref<ITrigger> weary = weary_->active();
    // Lying down while weary grants the wish, and that is stored. If the pet is woken early it is
    // still weary, but granted_ keeps the wish away; only the end of weariness clears it for the
    // next time.
    hold(make<TriggerHandler>(allTrue(weary, sleeping_), [this](bool lies) {
             if (lies) granted_->setTriggerValue(true);
         })->keepValueOnRelease());
    hold(make<TriggerHandler>(weary, [this](bool isWeary) {
             if (!isWeary) granted_->setTriggerValue(false);
         })->keepValueOnRelease());
    return allTrue(weary, notTrue(granted_));
}

void SleepWish::applyAction() {
    const Ref<interior::IInterior> sofa =
        interiors_->interiorList(location_->location(), interior::InteriorPlace::SOFA)
            ->selectedInterior();
    if (!sofa) {
        tips_->tell(texts_->getText("text", {"sleeping_wish", "no_sofa"}));
    } else if (!sleeping_->triggerValue()) {
        // Passed on as a click on the sofa itself; a pet that already sleeps is left alone.
        interiorClicked_->call(sofa);
    }
}

// ---- To be stroked.

MoodWish::MoodWish(Inject in, const Ref<settings::ISettingsIO>&, Ref<ISuspendable> wishes)
    : CommonWish(std::move(wishes)),
      happy_(in.named("character_happy")),
      unhappy_(in.named("character_unhappy")),
      image_(make<displayImage::AnimatedImage>(
          in.get<displayAnimation::IDisplayAnimationsFactory>(),
          in.named(view::APPLICATION_CLOCK).get<Clock>(), "character_wish_mood")) {}

Ref<ITrigger> MoodWish::wanted() {
    // One flag begins the wish and another ends it, so a mood between the two doesn't end it.
    return make<ValveTrigger>(unhappy_, notTrue(happy_));
}

}  // namespace model::characterWishes
