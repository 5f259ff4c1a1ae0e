#pragma once

#include <cmath>
#include <vector>

#include "board/package.h"
#include "match3/refill/magic.h"
#include "platform/core/random.h"

// When and how fast things fall. Distances are the board's own units, times are seconds.

namespace view::games {

/// One straight move with a steady acceleration.
struct MAGicAnimationParametersCalculator {
    double startSpeed = 0;
    double speedUp = 1;
    double distance = 0;

    double endSpeed() const { return std::sqrt(startSpeed * startSpeed + 2 * speedUp * distance); }
    double totalTime() const { return (endSpeed() - startSpeed) / speedUp; }
    double getDistanceMovement(double time) const {
        return (startSpeed + speedUp * time / 2) * time;
    }
};

/// How things fall on one board. What starts further down starts faster, as if it had come from the
/// top, so that nothing from above catches up with it; and each column has a pace of its own.
struct MAGicAnimationParameters {
    /// The speed of what is one row above the board.
    static constexpr double minSpeed = 1000;
    static constexpr double spedUpDown = 1500;
    static constexpr double speedUpLeftRight = 2121;

    double cellWidth;
    double cellHeight;
    int rowCount;
    int columnCount;

    /// A fall by one cell from a row; -1 is the one above the board.
    MAGicAnimationParametersCalculator getDefaultCalculator(int row) const;
    double getStartSpeed(int row, int column) const;
};

/// One stretch of an object's way, with its times from the start of the whole fall.
struct MAGicAnimationSparkCalculator {
    const MAGicSpark* spark;
    /// Which path it belongs to.
    size_t path;
    MAGicAnimationParametersCalculator calculator = {};
    double startTime = 0;
    /// It brings the object to the last cell of its way.
    bool last = true;

    double completeTime() const { return startTime + calculator.totalTime(); }
};

/// Works out the timetable of a refill. Each object has a path; none sets off into a cell before
/// the one that is there has set off, nor arrives before that one has arrived further on.
class MAGicAnimationHelper {
public:
    MAGicAnimationHelper(const MAGic& magic, const MAGicAnimationParameters& parameters,
                         Random& random);

    /// One for each spark, in the order of the plan.
    const std::vector<MAGicAnimationSparkCalculator>& sparks() const { return sparks_; }
    size_t pathCount() const { return pathEnds_.size(); }
    /// Where a path leads to.
    const GameCell& finalCell(size_t path) const { return *sparks_[pathEnds_[path]].spark->to; }

private:
    using Stretch = MAGicAnimationSparkCalculator;

    MAGicAnimationParametersCalculator calculatorOf(const MAGicSpark& spark,
                                                    const Stretch* before) const;
    void giveWay(Stretch& stretch, const Stretch& leaving, bool first) const;

    MAGicAnimationParameters parameters_;
    std::vector<Stretch> sparks_;
    /// The last stretch of each path.
    std::vector<size_t> pathEnds_;
};

}  // namespace view::games
