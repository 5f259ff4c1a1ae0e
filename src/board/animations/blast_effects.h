#pragma once

#include <deque>

#include "board/animations/animation_factory.h"

// What makes a blast felt. Nobody waits for any of it.

namespace view::games {

class BoardImage;

/// A ring of light spreads over so many cells around its own and fades; in reverse it closes in to
/// a point and brightens.
class BlowWaveAnimation final : public SerialAnimation {
public:
    BlowWaveAnimation(const Ref<DisplayObject>& wave, int level, bool reverse,
                      IAnimationFactory& factory, double seconds = 0.5,
                      Easing curve = easing::easeIn);

    /// The ring, in the middle of a cell. Whoever takes it releases it.
    static Ref<BoardImage> getWave(IAnimationFactory& factory);
};

/// A cell lights up under what a powerup clears. It is complete at once and shines on by itself;
/// another one on the same cell takes over from where the light is.
class ShowGameCellBlowShineAnimation final : public CommandAnimation {
public:
    ShowGameCellBlowShineAnimation(GameCellView& cellView, IAnimationFactory& factory);

private:
    void execute() override;

    Ref<GameCellView> cellView_;
    IAnimationFactory& factory_;
};

/// Jolts the board and the layers above it whenever a blast asks for it, one jolt a tick. A blast
/// during a shake makes that one longer and, if it is the stronger, harder.
class GameFieldBlowShakeAnimation final : public IAnimatable, public IReleasable {
public:
    GameFieldBlowShakeAnimation(GameFieldView& board, IAnimationFactory& factory);
    void init() override;

    /// A shake that is under way runs out.
    void release() override { requests_.remove(); }
    void advanceTime(double seconds) override;

private:
    void shake(int power);
    void moveTo(const Point& offset);

    Ref<Container> board_;
    IAnimationFactory& factory_;
    Slot requests_;
    /// How far each of the jolts to come goes, and where the first of them stands in the pattern.
    std::deque<double> jolts_;
    size_t next_ = 0;
    Point offset_;
};

}  // namespace view::games
