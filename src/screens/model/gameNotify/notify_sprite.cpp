/*
 * Makes a badge wobble by squeezing its width and height in turn, driven by a clock that the
 * mediator joins on init and leaves on destruction.
 */
#include "screens/model/gameNotify/notify_sprite.h"

#include <cmath>
#include <numbers>

#include "utils/errors.h"

namespace model::gameNotify {
namespace {

constexpr double PERIOD = 15;
constexpr double SQUEEZE = 0.2;

class GameNotifyMediator final : public Mediator {
public:
    explicit GameNotifyMediator(Inject in) : badge_(in), clock_(in) {}
    void init() override { clock_->add(badge_); }

protected:
    void onDestroy() override { clock_->remove(badge_.get()); }

private:
    Ref<IGameNotifyView> badge_;
    Ref<Clock> clock_;
};

}  // namespace

// Throws for true and false alike; init gets round it by calling the Container version directly.
void NotifySprite::setTouchable(bool) {
    throw utils::NotImplementsError(this, "touchable");
}

void NotifySprite::advanceTime(double seconds) {
    time_ += seconds;
    // Time has already been added, so a hidden badge keeps its place in the period.
    if (!visible()) return;
    const double depth = std::fmod(time_, PERIOD) < 1 ? SQUEEZE : 0;
    const double angle = 2 * std::numbers::pi * time_;
    // At 0 s the scales are 0.8 and 1, at 0.25 s they are 1 and 0.8. Outside the first second
    // depth is 0, which sets both back to 1.
    setScaleX(1 - std::abs(std::cos(angle)) * depth);
    setScaleY(1 - std::abs(std::sin(angle)) * depth);
}

void GameNotifyConfig::configure() {
    mediator<IGameNotifyView, GameNotifyMediator>();
}

}  // namespace model::gameNotify
