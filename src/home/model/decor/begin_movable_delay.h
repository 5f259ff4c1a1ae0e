#pragma once

#include "platform/core/context.h"
#include "platform/display/clock.h"
#include "platform/display/frame_clip.h"
#include "screens/module/display/movable/movable.h"

namespace ui {
class system_delay_status;
}
namespace view::decor {
class DecorView;
}

namespace model::decor {

/// Lets the player hold a piece of decor for a moment before it comes along with his finger. A ring
/// above it shows how long. Whoever scrolls the world instead moves nothing.
class BeginMovableDelay final : public Command, public IAnimatable {
public:
    explicit BeginMovableDelay(Inject in);
    void execute() override;
    void advanceTime(double seconds) override;

private:
    static constexpr double FIRST_DELAY = 0.15;
    static constexpr double SECOND_DELAY = 0.3;
    /// How far the decor may slide with the world meanwhile, on the screen.
    static constexpr double MAX_OFFSET = 30;

    bool slidAway() const;
    void showRing();
    void begin();
    void finish();

    Injector& injector_;
    Ref<module::display::movable::IMovableHandle> move_;
    Ref<Clock> clock_;
    Ref<view::decor::DecorView> view_;
    Ref<ISuspended> held_;
    Point start_;
    double first_ = FIRST_DELAY;
    double second_ = SECOND_DELAY;
    bool started_ = false;
    Ref<ui::system_delay_status> ring_;
};

}  // namespace model::decor
