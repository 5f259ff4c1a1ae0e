#pragma once

#include "board/notify/game/game_signals.h"
#include "home/model/decor/decor.h"
#include "home/model/interior/interior.h"
#include "home/model/location/current_location.h"
#include "pet/model/character/character_present.h"
#include "pet/model/character/character_signals.h"
#include "pet/model/character/food_eaten.h"
#include "pet/model/characterState/character_states.h"
#include "pet/model/profile/feeding.h"
#include "platform/core/context.h"
#include "player/model/profile/game_results.h"
#include "screens/model/display/clounds.h"
#include "screens/module/display/dragndrop/drag_n_drop.h"
#include "screens/view/application/application_view.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "services/model/events/game_events.h"
#include "services/model/settings/typed_settings.h"

// What happens around the pet, as the events that its states know.

namespace model::character {

using events::IGameEventSignal;
using flags::IFlag;
using profile::IProfilePropertyScale;

/// It isn't to be disturbed: it sleeps, or rests in its own way.
class Rest {
public:
    explicit Rest(Inject in)
        : sleeping_(in.named("character_sleeping")), chilling_(in.named("character_chillin")) {}
    operator bool() const { return sleeping_->triggerValue() || chilling_->triggerValue(); }

private:
    Ref<IFlag> sleeping_, chilling_;
};

/// Food comes near, and is eaten.
class CharacterFeedingEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {
        "FeedingDragStarted",     "FeedingDragStartedForced",
        "FeedingGiveToCharacter", "FeedingGiveToCharacterForced",
        "FeedingRejecting",       "FeedingDragCompleted",
        "TrashDropToGround"};

    explicit CharacterFeedingEvents(Inject in);
    void init() override;

private:
    using Food = inventory::FoodInventoryItemAsset;

    /// A quest has made it want this, however full it is.
    bool isForced(const Food& food) const;
    void dropped(module::display::dragndrop::IDragNDropResult& result);
    void eat(const Ref<Food>& food);

    Ref<IGameEventSignal> dragStarted_, dragStartedForced_, give_, giveForced_, rejecting_,
        dragCompleted_;
    Ref<module::display::dragndrop::NtfDragStarted> started_;
    Ref<module::display::dragndrop::NtfDragCompleted> completed_;
    Ref<NtfCharacterDropEnter> entered_;
    Ref<NtfFoodEaten> eaten_;
    Ref<profile::IFoodPreferences> tastes_;
    const Rest rests_;
    Ref<IFlag> boardActive_, full_, undisturbed_;
};

/// It is tapped and stroked.
class CharacterTouchingEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {"CharacterStrokeStarted", "CharacterStrokeEnded",
                                             "CharacterClicked", "CharacterBecameHappy"};

    explicit CharacterTouchingEvents(Inject in);
    void init() override;

private:
    void stroke();
    void endStroke();

    Ref<IGameEventSignal> started_, ended_, clicked_, becameHappy_;
    Ref<NtfCharacterClicked> tapped_;
    Ref<NtfStrokedPhase> stroked_;
    Ref<NtfCharacterStrokeEnded> strokeEnded_;
    const Rest rests_;
    Ref<IFlag> weary_, hungry_, happy_, undisturbed_;
    Ref<IProfilePropertyScale> mood_;
    /// Holds "character_stroked" while it is.
    const Ref<Suspender> stroking_;
};

/// It falls asleep and wakes.
class CharacterSleepingEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {"SofaClicked", "CharacterForceWakedUp",
                                             "CharacterForceSleep"};

    explicit CharacterSleepingEvents(Inject in);
    void init() override;

private:
    void found();
    /// On its sofa, if it has one here, else on the "ground".
    void sleep();

    Ref<IGameEventSignal> sofaClicked_, wakedUp_, sleep_;
    Ref<interior::NtfInteriorClicked> interiorClicked_;
    Ref<interior::ILocationInterior> interiors_;
    Ref<location::ICurrentLocation> location_;
    Ref<NtfCharacterCreated> created_;
    Ref<characterState::NtfCharacterStateDispatched> dispatched_;
    Ref<time::ITime> clock_;
    Ref<IFlag> weary_;
    Ref<flags::IStorageFlag> sleeping_;
    Ref<IProfilePropertyScale> energy_;
    /// When it was last seen weary, in milliseconds. Only this device knows.
    const Ref<settings::NumberIO> lastSeenWeary_;
};

/// It hears how a level has ended, once the player is back with it.
class CharacterJumpingEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {"CharacterForceJump", "CharacterFaultTongue"};

    explicit CharacterJumpingEvents(Inject in);
    void init() override;

private:
    void waitToTell(const Ref<IGameEventSignal>& event);

    Ref<IGameEventSignal> jump_, tongue_;
    Ref<profile::NtfGameWinned> won_;
    Ref<profile::NtfGameFaulted> lost_;
    Ref<view::IActiveScreenTriggerFabric> screens_;
    Later<view::IApplicationView> view_;
    Ref<display::IClounds> clouds_;
    Ref<ICharacterPresent> present_;
    const Rest rests_;
    Ref<ISuspended> waiting_ = NoSuspended::INSTANCE;
};

/// Something new stands near it.
class CharacterDecorEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {"NewDecorAdded"};

    explicit CharacterDecorEvents(Inject in);
    void init() override;

private:
    Ref<IGameEventSignal> added_;
    Ref<decor::NtfDecorViewPlaced> placed_;
    const Rest rests_;
    Ref<IFlag> undisturbed_;
};

class RegisterCharacterEvents final : public Command {
public:
    explicit RegisterCharacterEvents(Inject in) : request_(in) {}
    void execute() override;

private:
    Ref<events::IGameEventsRequest> request_;
};

}  // namespace model::character
