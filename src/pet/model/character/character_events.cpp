/*
 * Turns what happens to the pet into named game events. Each observer gets its signals and
 * triggers from the injector, adds its listeners in init() and calls an event when its conditions
 * hold at that moment. Feeding, strokes, finished levels and new decor go unreported while rests_
 * holds. The sleep observer also sets the pet's energy and the flag that it sleeps.
 */
#include "pet/model/character/character_events.h"

#include "home/model/foodBoard/food_board.h"
#include "services/model/time/time.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"

namespace model::character {
namespace {

/// The food that lies in what is dragged, or null.
Ref<inventory::FoodInventoryItemAsset> foodIn(const Object* model) {
    // A null model stays null through the cast, so a drag without a model counts as one without
    // food.
    const auto* slot = dynamic_cast<const foodBoard::IFoodSlot*>(model);
    return slot ? cast<inventory::FoodInventoryItemAsset>(slot->item()) : nullptr;
}

}  // namespace

// ---- Food.

CharacterFeedingEvents::CharacterFeedingEvents(Inject in)
    : dragStarted_(in.named("FeedingDragStarted")),
      dragStartedForced_(in.named("FeedingDragStartedForced")),
      give_(in.named("FeedingGiveToCharacter")),
      giveForced_(in.named("FeedingGiveToCharacterForced")),
      rejecting_(in.named("FeedingRejecting")),
      dragCompleted_(in.named("FeedingDragCompleted")),
      started_(in),
      completed_(in),
      entered_(in),
      eaten_(in),
      tastes_(in),
      rests_(in),
      boardActive_(in.named("food_board_active")),
      full_(in.named("character_full_of_food")),
      undisturbed_(in.named("unbreakable_animation")) {}

void CharacterFeedingEvents::init() {
    // Evaluated at each signal, so it sees the board and the pet as they are then. It serves the
    // start of a drag and the hover; dropped() has conditions of its own.
    const auto interests = [this](const Ref<Food>& food) {
        return food && boardActive_->triggerValue() && !rests_;
    };
    started_->add(this, [this, interests](const Ref<Object>& model) {
        const Ref<Food> food = foodIn(model.get());
        if (interests(food)) (isForced(*food) ? dragStartedForced_ : dragStarted_)->call();
    });
    entered_->add(this, [this, interests](const Ref<Object>& model) {
        const Ref<Food> food = foodIn(model.get());
        // The counterpart of isForced(): a full pet refuses food that it doesn't prefer and
        // accepts food that it does.
        if (interests(food) && full_->triggerValue() && !tastes_->isPreferred(*food)) {
            rejecting_->call();
        }
    });
    completed_->add(
        this, [this](module::display::dragndrop::IDragNDropResult& result) { dropped(result); });
}

// Both have to hold. A hungry pet given its favourite food still gets the plain event.
bool CharacterFeedingEvents::isForced(const Food& food) const {
    return full_->triggerValue() && tastes_->isPreferred(food);
}

void CharacterFeedingEvents::dropped(module::display::dragndrop::IDragNDropResult& result) {
    const Ref<Food> food = foodIn(result.dragModel());
    if (!food || rests_ || undisturbed_->triggerValue()) return;
    // Food let go anywhere but on the pet ends the drag and isn't spent.
    if (!dynamic_cast<view::pomki::IPomkiView*>(result.dropTarget())) {
        dragCompleted_->call();
        return;
    }
    eat(food);
    // The cast to a reference can't fail, because foodIn() has found the food in this very slot.
    // The item is spent last, when the events about it have gone out.
    dynamic_cast<foodBoard::IFoodSlot&>(*result.dragModel()).spend();
}

// The event is chosen and sent before eaten_, whose listeners may change how full the pet is and
// with it the answer of isForced().
void CharacterFeedingEvents::eat(const Ref<Food>& food) {
    (isForced(*food) ? giveForced_ : give_)->call(tastes_->preferredFoodPower(*food)->name());
    eaten_->call(*food);
}

// ---- Touches.

CharacterTouchingEvents::CharacterTouchingEvents(Inject in)
    : started_(in.named("CharacterStrokeStarted")),
      ended_(in.named("CharacterStrokeEnded")),
      clicked_(in.named("CharacterClicked")),
      becameHappy_(in.named("CharacterBecameHappy")),
      tapped_(in),
      stroked_(in),
      strokeEnded_(in),
      rests_(in),
      weary_(in.named("character_weary")),
      hungry_(in.named("character_hungry")),
      happy_(in.named("character_happy")),
      undisturbed_(in.named("unbreakable_animation")),
      mood_(in.named("mood")),
      stroking_(make<Suspender>(
          [flag = in.named("character_stroked").get<flags::IDirectionalFlag>()](Object* owner) {
              return flag->activate(owner);
          },
          this)) {}

void CharacterTouchingEvents::init() {
    tapped_->add(this, [this](const std::string& place) { clicked_->call(place); });
    stroked_->add(this, [this] { stroke(); });
    strokeEnded_->add(this, [this] { endStroke(); });
    // Becoming happy lowers the stroked flag even if the finger is still moving. The next stroke
    // signal then counts as a new start.
    hold(make<TriggerHandler>(happy_, [this](bool happy) {
             if (!happy) return;
             becameHappy_->call();
             stroking_->setSuspend(false);
         })->keepValueOnRelease());
}

// Called again and again during one stroke. The first call raises the flag and reports the start;
// later ones find it raised and go straight to the mood.
void CharacterTouchingEvents::stroke() {
    if (rests_) return;
    if (!stroking_->suspend()) {
        stroking_->setSuspend(true);
        started_->call();
    }
    // A weary or hungry pet can be stroked, but its mood doesn't change from it.
    if (!weary_->triggerValue() && !hungry_->triggerValue()) {
        mood_->setValue(mood_->mode()->getNewValue(*mood_));
    }
}

void CharacterTouchingEvents::endStroke() {
    // A stroke under which it has fallen asleep is over, too.
    stroking_->setSuspend(false);
    // Only the report depends on these conditions; the flag is down by now in any case.
    if (!rests_ && !undisturbed_->triggerValue()) ended_->call();
}

// ---- Sleep.

namespace {

/// So long a weary pet waits before it lies down by itself.
constexpr double PATIENCE_MS = 4 * 60 * 60 * 1000;

}  // namespace

CharacterSleepingEvents::CharacterSleepingEvents(Inject in)
    : sofaClicked_(in.named("SofaClicked")),
      wakedUp_(in.named("CharacterForceWakedUp")),
      sleep_(in.named("CharacterForceSleep")),
      interiorClicked_(in),
      interiors_(in),
      location_(in),
      created_(in),
      dispatched_(in),
      clock_(in),
      weary_(in.named("character_weary")),
      sleeping_(in.named("character_sleeping")),
      energy_(in.named("energy")),
      lastSeenWeary_(
          make<settings::NumberIO>(in.get<settings::ILocalSettings>(), "wearyWaitingTime", 0)) {}

void CharacterSleepingEvents::init() {
    interiorClicked_->add(this, [this](const Ref<interior::IInterior>& interior) {
        if (interior->place() == interior::InteriorPlace::SOFA) sofaClicked_->call();
    });
    // Other states are ignored. The flag is raised and lowered with the same owner, here and in
    // found().
    dispatched_->add(this, [this](const std::string& told) {
        if (told == "asleep") sleeping_->update(this, true);
        if (told == "awake") sleeping_->update(this, false);
    });
    // The check waits until the pet has been created, so its events don't go out before there is a
    // pet.
    created_->add(this, [this] { found(); });
}

// Decides what the pet did while it was away. A pet that isn't weary, or sleeps, stores a time
// four hours ahead. Seen rested at 12:00, it stores 16:00; found weary at 19:00, three hours have
// passed, so 19:00 is stored; found weary again at 23:30, it is past the four hours and has slept.
void CharacterSleepingEvents::found() {
    const double now = clock_->ms();
    if (!weary_->triggerValue() || sleeping_->triggerValue()) {
        // The stored time may lie in the future. The difference below is then negative and counts
        // as still waiting.
        lastSeenWeary_->setValue(now + PATIENCE_MS);
    } else if (now - lastSeenWeary_->value() <= PATIENCE_MS) {
        lastSeenWeary_->setValue(now);
    } else {
        // It has slept while nobody looked, and wakes before the player's eyes.
        energy_->setValue(energy_->min());
        // The flag isn't lowered here; that happens when the state "awake" is told. Energy is at
        // its minimum while both events go out and full afterwards.
        sleeping_->update(this, true);
        sleep();
        wakedUp_->call();
        energy_->setValue(energy_->max());
        lastSeenWeary_->setValue(now + PATIENCE_MS);
        return;
    }
    if (!sleeping_->triggerValue()) return;
    sleep();
    // A pet found asleep gets the sleep event again and wakes at once if nearly rested: with a
    // maximum of 100, anything above 99 will do.
    if (energy_->value() > energy_->max() - 1) wakedUp_->call();
}

// The event carries the place: "sofa" if one is selected at the current location, otherwise
// "ground".
void CharacterSleepingEvents::sleep() {
    const bool hasSofa =
        interiors_->interiorList(location_->location(), interior::InteriorPlace::SOFA)
            ->selectedInterior() != nullptr;
    sleep_->call(std::string(hasSofa ? "sofa" : "ground"));
}

// ---- Levels.

CharacterJumpingEvents::CharacterJumpingEvents(Inject in)
    : jump_(in.named("CharacterForceJump")),
      tongue_(in.named("CharacterFaultTongue")),
      won_(in),
      lost_(in),
      screens_(in),
      view_(in),
      clouds_(in),
      present_(in),
      rests_(in) {}

void CharacterJumpingEvents::init() {
    won_->add(this, [this] { waitToTell(jump_); });
    lost_->add(this, [this] { waitToTell(tongue_); });
}

// Holds the event back until the home screen is shown without windows, the clouds are gone and
// present_ agrees. Releasing the previous wait first means that, of several levels in a row, the
// latest result is told.
void CharacterJumpingEvents::waitToTell(const Ref<IGameEventSignal>& event) {
    waiting_->release();
    waiting_ = onTriggered(
        this,
        allTrue(screens_->getTrigger("home"), notTrue(view_->windowsQueue().hasWindows()),
                clouds_->clearStatus(), present_->status()),
        [this, event] {
            // Asked when the waiting ends, since the pet may have fallen asleep after the level.
            if (!rests_) event->call();
        });
}

// ---- Decor.

CharacterDecorEvents::CharacterDecorEvents(Inject in)
    : added_(in.named("NewDecorAdded")),
      placed_(in),
      rests_(in),
      undisturbed_(in.named("unbreakable_animation")) {}

void CharacterDecorEvents::init() {
    placed_->add(this, [this](decor::IDecor& decor) {
        // The event carries the name of the decor's reaction, not that of the decor.
        if (!rests_ && !undisturbed_->triggerValue()) added_->call(decor.reaction()->name());
    });
}

// A further observer of the pet's events has to be registered here, too.
void RegisterCharacterEvents::execute() {
    request_->registerObserver<CharacterFeedingEvents>();
    request_->registerObserver<CharacterTouchingEvents>();
    request_->registerObserver<CharacterSleepingEvents>();
    request_->registerObserver<CharacterJumpingEvents>();
    request_->registerObserver<CharacterDecorEvents>();
}

}  // namespace model::character
