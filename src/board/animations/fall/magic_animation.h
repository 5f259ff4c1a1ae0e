#pragma once

#include "board/animations/fall/magic_moves.h"

namespace view::games {

/// Replays a refill: everything falls, slides, comes through portals and comes in from the top,
/// each object on its own path. It is complete when the last one has landed.
///
/// The plan is read only while this is made. The views are handed from cell view to cell view right
/// then; on the screen they move when it plays.
class MAGicAnimation final : public CommandAnimation, public IAnimatable {
public:
    MAGicAnimation(const MAGic& magic, IAnimationFactory& factory);

    void stop() override;
    void advanceTime(double seconds) override;

private:
    /// What happens to an object between two times: its views move, or it leaves the board.
    struct Stretch {
        double startTime;
        double completeTime;
        std::vector<Ref<MAGicLeg>> legs = {};
        Ref<IAnimation> destruction = nullptr;
        bool started = false;
    };
    struct Path {
        std::vector<Stretch> stretches;
        size_t next = 0;
        /// The views that have set off.
        std::vector<const GameObjectView*> moved;
    };

    Ref<MAGicLeg> bringIn(const MAGicAnimationSparkCalculator& timed, const GameCell& finalCell);
    std::vector<Ref<MAGicLeg>> move(const MAGicAnimationSparkCalculator& timed, Path& path);
    Ref<IAnimation> takeAway(const DestroyPlan& plan);

    void execute() override;
    void advance(Path& path);
    void pathCompleted();

    IAnimationFactory& factory_;
    std::vector<Path> paths_;
    size_t pathsLeft_ = 0;
    double time_ = 0;
};

}  // namespace view::games
