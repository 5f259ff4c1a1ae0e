#pragma once

#include "pet/model/character/character_animation_factory.h"
#include "pet/model/character/character_present.h"
#include "pet/model/character/character_signals.h"
#include "pet/model/characterState/forced_states.h"
#include "pet/view/pomki/pomki_view.h"
#include "platform/core/context.h"
#include "player/model/flags/flags.h"
#include "screens/model/display/clounds.h"
#include "screens/model/sound/sound_system.h"
#include "screens/view/application/clocks.h"
#include "services/model/events/game_events.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/trigger/viewed_trigger.h"

namespace view::pomki {

/// Puts the pet on its place. When it is to look different, that happens behind the clouds.
class CharacterPlaceMediator final : public Mediator {
public:
    explicit CharacterPlaceMediator(Inject in) : view_(in), pets_(in), clouds_(in) {}
    void init() override;

protected:
    void onDestroy() override;

private:
    void changeLook();
    void show();
    void takeAway();

    Ref<ICharacterPlaceView> view_;
    Ref<model::character::ICharacterAnimationFactory> pets_;
    Ref<model::display::IClounds> clouds_;

    Ref<OnTriggered> loading_;
    Ref<PomkiView> pet_;
    /// There while a change waits for the clouds to close.
    Ref<ISuspended> closing_;
};

/// Lets the pet live: it does what its states say, and is heard doing it.
class PomkiMediator final : public Mediator,
                            public model::characterState::ICharacterStatesReciever {
public:
    explicit PomkiMediator(Inject in);
    void init() override;

    void playDirectionalAnimation(const model::characterState::CharacterAct& act,
                                  const Ref<ISuspended>& done) override;

protected:
    void onDestroy() override;

private:
    Ref<PomkiView> view_;
    Ref<IActiveClock> clock_;
    Ref<model::characterState::ICharacterStatesFactory> states_;
    Ref<model::characterState::ICharacterForcedStates> forces_;
    Ref<model::character::NtfCharacterCreated> created_;
    Ref<model::character::ICharacterPresent> present_;
    Ref<model::sound::ISoundSystem> sounds_;
    /// The pet must be able to eat even if no data file asks what it does then.
    Ref<model::events::IGameEventSignal> eating_;

    Ref<ISuspended> sound_;
    Ref<ISuspended> done_;
};

/// Tells apart taps, strokes, and food that is held before its nose.
class PomkiTouchingMediator final : public Mediator {
public:
    explicit PomkiTouchingMediator(Inject in)
        : view_(in),
          clicked_(in),
          stroked_(in),
          strokeEnded_(in),
          dropEntered_(in),
          sleeping_(in.named("character_sleeping")) {}
    void init() override;

private:
    void touched(TouchEvent& event);
    void moved(const Touch& touch);
    void tapped(const Touch& touch);

    Ref<PomkiView> view_;
    Ref<model::character::NtfCharacterClicked> clicked_;
    Ref<model::character::NtfStrokedPhase> stroked_;
    Ref<model::character::NtfCharacterStrokeEnded> strokeEnded_;
    Ref<model::character::NtfCharacterDropEnter> dropEntered_;
    Ref<model::flags::IFlag> sleeping_;

    /// How far the finger has come since the last phase.
    double path_ = 0;
    /// False while it is stroked.
    const Ref<FinalCountdownTrigger> quiet_ = make<FinalCountdownTrigger>(1000, false);
    TriggerHandler* strokeEnd_ = nullptr;
};

}  // namespace view::pomki
