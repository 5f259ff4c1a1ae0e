#pragma once

#include "board/animations/animation_factory.h"

namespace view::games {

/// Lines of lightning shoot to the edges of the screen and fade. They run ahead of the waves of
/// hits that they stand for.
class WithLineAnimation final : public ParallelAnimation {
public:
    WithLineAnimation(IAnimationFactory& factory, Container& layer)
        : ParallelAnimation(&factory.clock()), factory_(factory), layer_(layer) {}

    /// `from` is a point of the stage.
    void addLine(const Point& from, DirectionType direction, double delay = 0);
    /// One to each side.
    void addCross(const Point& from);

    /// Takes away the lines that still show.
    void release() override;

private:
    IAnimationFactory& factory_;
    Container& layer_;
    std::vector<Ref<BaseFrameClip>> lines_;
};

}  // namespace view::games
