#pragma once

#include <optional>
#include <string>

#include "editor/package.h"
#include "match3/generators/generator_pattern.h"
#include "platform/core/encoding/xml.h"

// What the editor knows of the steps of a pattern, its `Probs` elements.

namespace view::match3Editor {

/// The types as they are offered, by their priority.
inline constexpr Named<GeneratorStepType> stepTypeCaptions[] = {
    {GeneratorStepType::PROGRESS, "прогресс"},
    {GeneratorStepType::STEP, "шаг"},
    {GeneratorStepType::STEP_PERCENT, "% шагов"}};

/// As the game reads it, which also knows the older `stepPercent`.
GeneratorStepType stepTypeOf(const XmlElement& step);
void setStepType(XmlElement& step, GeneratorStepType type);

/// In the order in which a level meets them: moves, percentages, moves from the end, progress.
XmlElement::List sortedStepsOf(const XmlElement& pattern);
/// The move after the last one that has a step.
int nextStepOf(const XmlElement& pattern);

void appendCountProb(XmlElement& step, int count, int weight);
/// The `CountProb`s by their counts. Those that the step lacks are added to it, without weight.
XmlElement::List completeCountProbs(XmlElement& step);

/// The first reason why the pattern can't be saved, in words for the designer.
std::optional<std::string> faultOfPattern(const XmlElement& pattern);

}  // namespace view::match3Editor
