#include "board/animations/fall/magic_timing.h"

#include <algorithm>
#include <numbers>
#include <optional>

#include "match3/field/game_cell.h"

namespace view::games {
namespace {

using enum MAGicSparkActionType;

/// Who has to wait at all waits at least this long.
constexpr double MAX_ADVANCE_TIME = 1.0 / 30;
/// Objects set off up to this much later than they could, so that a row doesn't fall like a plank.
constexpr double START_SPREAD = 0.1;
/// How much faster or slower than its row an object is on some columns.
constexpr double SPEED_SPREAD = 0.25;

bool comesIn(const MAGicSpark& spark) {
    return spark.actionType == ITEM_GENERATE || spark.actionType == COMPONENT_CREATE;
}

}  // namespace

MAGicAnimationParametersCalculator MAGicAnimationParameters::getDefaultCalculator(int row) const {
    if (row < -1 || row >= rowCount) {
        throw RangeError(format(
            "%s:: Некорректный индекс строки. Ожидался в диапазоне [%s; %s], а получен '%s'.",
            "MAGicAnimationParameters", -1, rowCount - 1, row));
    }
    const MAGicAnimationParametersCalculator above{minSpeed, spedUpDown, (row + 1) * cellHeight};
    return {above.endSpeed(), spedUpDown, cellHeight};
}

double MAGicAnimationParameters::getStartSpeed(int row, int column) const {
    const double wave = std::sin(5 * std::numbers::pi * column / columnCount);
    return getDefaultCalculator(row).startSpeed * (1 + SPEED_SPREAD * wave);
}

MAGicAnimationHelper::MAGicAnimationHelper(const MAGic& magic,
                                           const MAGicAnimationParameters& parameters,
                                           Random& random)
    : parameters_(parameters) {
    // For each cell the stretch that brought what is there now, and the last one that led out.
    struct Traffic {
        std::optional<size_t> arrived;
        std::optional<size_t> left;
    };
    std::vector<Traffic> cells(static_cast<size_t>(parameters.rowCount * parameters.columnCount));

    for (size_t step = 0; step < magic.stepCount(); ++step) {
        for (const MAGicSpark& spark : magic.step(step)) {
            Traffic& from = cells[static_cast<size_t>(spark.from->index())];
            Traffic& to = cells[static_cast<size_t>(spark.to->index())];
            const std::optional<size_t> arrived = std::exchange(from.arrived, std::nullopt);
            Stretch* before = arrived && !comesIn(spark) ? &sparks_[*arrived] : nullptr;

            Stretch stretch{&spark, pathEnds_.size(), calculatorOf(spark, before)};
            if (before) {
                // What is destroyed on its exit has landed there.
                if (spark.actionType != DESTROY) before->last = false;
                stretch.path = before->path;
                stretch.startTime = before->completeTime();
            } else {
                pathEnds_.emplace_back();
                if (!sparks_.empty()) {
                    stretch.startTime = std::max(START_SPREAD * random.next(), MAX_ADVANCE_TIME);
                }
            }
            if (to.left) giveWay(stretch, sparks_[*to.left], !before);

            const size_t index = sparks_.size();
            pathEnds_[stretch.path] = index;
            if (spark.from != spark.to) from.left = index;
            if (spark.actionType != DESTROY) to.arrived = index;
            sparks_.push_back(stretch);
        }
    }
}

MAGicAnimationParametersCalculator MAGicAnimationHelper::calculatorOf(const MAGicSpark& spark,
                                                                      const Stretch* before) const {
    if (spark.actionType == DESTROY) return {};
    const int column = spark.from->columnIndex();
    const int row = spark.from->rowIndex() - (comesIn(spark) ? 1 : 0);
    MAGicAnimationParametersCalculator move{parameters_.getStartSpeed(row, column),
                                            parameters_.spedUpDown, parameters_.cellHeight};
    if (spark.actionType != MOVE) return move;
    // What comes out of a portal starts anew.
    if (before && before->spark->actionType != PORTAL_MOVE) {
        move.startSpeed = before->calculator.endSpeed();
    }
    if (spark.to->columnIndex() != column) {
        move.speedUp = parameters_.speedUpLeftRight;
        move.distance = std::hypot(parameters_.cellWidth, parameters_.cellHeight);
    }
    return move;
}

void MAGicAnimationHelper::giveWay(Stretch& stretch, const Stretch& leaving, bool first) const {
    const int stepsLater = stretch.spark->step - leaving.spark->step;
    if (first && stepsLater > 0) {
        const double rowTime =
            parameters_.getDefaultCalculator(leaving.spark->from->rowIndex()).totalTime();
        stretch.startTime += leaving.completeTime() + (stepsLater - 1) * rowTime;
        return;
    }
    if (first) stretch.startTime += leaving.startTime;
    const double early = std::max(leaving.completeTime() - stretch.completeTime(),
                                  leaving.startTime - stretch.startTime);
    if (early > 0) stretch.startTime += std::max(early, MAX_ADVANCE_TIME);
}

}  // namespace view::games
