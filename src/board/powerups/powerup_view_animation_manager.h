#pragma once

#include "board/animations/animation_factory.h"
#include "match3/powerups/bonus_type.h"

namespace match3 {
class GameCell;
}

namespace view::games {

class PowerupView;

/// The figure of a booster that is aimed at a cell. While it is armed, a film takes the place of
/// the tab's icon; it flies from there to the cell that the player taps, and comes back.
///
/// All of it runs on the board's clock, and so ends with the level.
class PowerupViewAnimationManager : public virtual Object {
public:
    void init() override;

protected:
    struct Figure {
        const char* film;
        double fps;
        /// The film's pivot, and its place in the tab, too.
        Point pivot;
        GameEventTargetType sounds;
        double hintSeconds;
    };

    PowerupViewAnimationManager(PowerupView& tab, IAnimationFactory& factory, const Figure& figure)
        : tab_(tab), factory_(factory), figure_(figure) {}
    void onDestroy() override;

    // What differs between boosters. Null is nothing to play; places lie in the space of `sky()`.

    /// Plays until it is stopped.
    virtual Ref<IAnimation> getSelectAnimation() { return nullptr; }
    virtual Ref<IAnimation> getUnselectAnimation() { return nullptr; }
    virtual Ref<IAnimation> getFlyAnimation(const Point& target, double seconds) = 0;
    /// All that follows the blow. The board doesn't wait for it.
    virtual Ref<IAnimation> getReturnAnimation(const Point& target) = 0;

    /// Above the whole screen.
    Container& sky() const { return *factory_.layers().screenTop; }
    /// Where the film plays in the tab.
    Container& home() const;

    PowerupView& tab_;
    IAnimationFactory& factory_;
    const Figure figure_;
    Ref<BaseFrameClip> clip_;

private:
    enum class State : uint8_t { REST, HINTING, ARMED, BUSY };

    void onSelectedChanged();
    void onBonusAlertRequest(BonusType type);
    void onActivePowerupApplyRequest(IGameBonus& item, GameCell& cell);

    void wake(State state);
    void becomeBusy();
    void stopSelectAnimation();
    void restAfter(const Ref<IAnimation>& animation, double delay = 0);
    void setUnselected();
    Ref<ICommand> sound(GameEventType event) const;

    State state_ = State::REST;
    Ref<IAnimation> selectAnimation_;
    Ref<ISuspended> busy_;
};

}  // namespace view::games
