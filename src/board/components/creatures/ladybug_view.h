#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

enum class LadybugState : uint8_t {
    NOTACTIVATED,  // asleep
    ACTIVATED,     // awake, waiting for the others
    DESTROYED,     // in the air
};

/// A ladybug on its leaf.
class LadybugView final : public TouchableGameComponentView {
public:
    /// Names the factory's trigger that is true while no ladybug is waking up.
    static constexpr const char* DESTROY_SUSPENDED_TRIGGER_KEY = "ladybug_destroy_suspended";

    using TouchableGameComponentView::TouchableGameComponentView;

    LadybugState currentState() const { return state_; }
    void setState(LadybugState state);

    /// The ladybug without its leaf.
    DisplayObject* displayObject() const override { return bug_.get(); }
    void release() override;

private:
    void createImage(bool centred) override;
    void wakeUp();
    void sit();
    void takeOff();
    void play(const std::string& film, bool loop, Callback onComplete = {});
    void endWakingUp();

    LadybugState state_ = LadybugState::NOTACTIVATED;
    Ref<BoardImage> stand_;
    Ref<Container> bug_;
    Ref<BaseFrameClip> clip_;
    Ref<ISuspended> wakingUp_;
};

/// A ladybug wakes up. When the last one has, all fly off together, and the move goes on under
/// them.
class LadybugDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
    void takeOff();
};

}  // namespace view::games
