#pragma once

#include <array>
#include <vector>

#include "match3/core/fixed_list.h"
#include "match3/field/kinds.h"
#include "match3/generators/generator_pattern.h"
#include "platform/core/object.h"

namespace match3 {

class GameCell;
class LevelScope;

/// The weight of each size of a group, from 1, when a pattern gives that of some sizes. Those
/// between lie on a straight line, which ends in 0 at 8 or behind the largest size given.
std::vector<double> countWeights(std::vector<CountProbabilityAsset> given);

/// Draws the colours of new items by the level's pattern. The pattern says how likely a new item is
/// to stand alone, to join one of its colour, or to make a match, and changes as moves are spent
/// and goals come closer.
class ProbabilitiesGenerator final : public virtual Object {
public:
    explicit ProbabilitiesGenerator(LevelScope& scope) : scope_(scope) {}
    /// Works the pattern out. One that can't be played is an error.
    void init() override;

    /// Draws all items of the new board that are still to be drawn.
    void generateOnStart() { generate(0); }
    /// Draws the items that came in during the present move.
    void generateNext();

private:
    /// The block of the pattern that applies from a move, or from a progress of the goals, on.
    struct Probabilities {
        double from;
        /// For each colour.
        std::array<double, realItems.size()> items{};
        /// For each number of equal items in line that the new one makes, itself included, from 1.
        std::vector<double> counts = {};
    };
    using Weights = FixedList<double, realItems.size()>;

    Probabilities read(const ProbabilitiesAsset& block, double from) const;
    int moveOf(const ProbabilitiesAsset& block) const;
    void generate(int move);
    const Probabilities& probabilitiesFor(int move) const;
    GameItemType generateItemType(const GameCell& cell, const Probabilities& probabilities) const;
    size_t draw(const Weights& weights) const;

    LevelScope& scope_;
    int maxStepsCount_ = 0;
    /// Ascending.
    std::vector<Probabilities> byMove_;
    std::vector<Probabilities> byProgress_;
};

using IGameGenerator = ProbabilitiesGenerator;

}  // namespace match3
