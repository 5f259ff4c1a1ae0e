#pragma once

#include <string>
#include <vector>

#include "match3/core/named.h"

namespace match3 {

/// From when on a block of probabilities applies.
enum class GeneratorStepType : uint8_t {
    PROGRESS,      // from a progress of the goals, between 0 and 1
    STEP,          // from a move; negative ones count back from the limit
    STEP_PERCENT,  // from a percentage of the moves
};

template <>
struct Names<GeneratorStepType> {
    using enum GeneratorStepType;
    static constexpr std::string_view title = "GeneratorStepType";
    static constexpr Named<GeneratorStepType> all[] = {
        {PROGRESS, "progress"}, {STEP, "step"}, {STEP_PERCENT, "step_pecent"}};
};

struct ItemProbabilityAsset {
    std::string item;
    double prob = 0;
};

struct CountProbabilityAsset {
    int count = 0;
    double prob = 0;
};

/// How likely each colour is, and how likely a new item is to join 1, 2, 3 or more of its colour.
struct ProbabilitiesAsset {
    double step = 0;
    GeneratorStepType stepType = GeneratorStepType::STEP;
    std::vector<ItemProbabilityAsset> itemProbabilities;
    std::vector<CountProbabilityAsset> countProbabilities;
};

/// One way to draw new items.
struct GeneratorPatternAsset {
    int id = 0;
    std::vector<ProbabilitiesAsset> probabilities;
};

}  // namespace match3
