/*
 * Reads, orders, completes and checks the steps of a generator pattern directly on its XML. The
 * kind of a step is worked out in one place, and sorting, numbering and checking all build on it.
 * Missing or unreadable numbers count as 0 throughout, so the checks report them as ordinary wrong
 * values where 0 isn't allowed.
 */
#include "editor/view/match3Editor/helpers/generatorPatterns/generator_steps.h"

#include <algorithm>
#include <set>

#include "editor/view/match3Editor/helpers/generatorPatterns/editor_generator_patterns_info.h"
#include "editor/view/match3Editor/helpers/xml_numbers.h"

namespace view::match3Editor {
namespace {

// The sort key is a rank for the kind of step, then its number. Step 5 gives {0, 5}, 50 percent
// {1, 50}, step -3 {2, -3} and progress 0.5 {3, 0.5}. Thus -3 comes before -1, and both come after
// the percentages.
std::pair<int, double> placeOfStep(const Ref<XmlElement>& step) {
    const double value = attributeNumber(*step, "step");
    const GeneratorStepType type = stepTypeOf(*step);
    if (type == GeneratorStepType::STEP) return {value >= 0 ? 0 : 2, value};
    return {type == GeneratorStepType::STEP_PERCENT ? 1 : 3, value};
}

double countOfProb(const Ref<XmlElement>& prob) {
    return attributeNumber(*prob, "count");
}

auto countWeighted(const XmlElement& step, std::string_view name) {
    return std::ranges::count_if(
        step.all(name), [](const auto& each) { return attributeNumber(*each, "prob") > 0; });
}

}  // namespace

GeneratorStepType stepTypeOf(const XmlElement& step) {
    // The older flag wins over `stepType` when both are present.
    if (isTrue(attributeText(step, "stepPercent"))) return GeneratorStepType::STEP_PERCENT;
    return parse(attributeText(step, "stepType"), GeneratorStepType::STEP);
}

void setStepType(XmlElement& step, GeneratorStepType type) {
    step.setAttribute("stepType", std::string(nameOf(type)));
    // A flag left behind would override the type just written, because stepTypeOf() looks at it
    // first.
    std::erase_if(step.attributes, [](const auto& each) { return each.first == "stepPercent"; });
}

XmlElement::List sortedStepsOf(const XmlElement& pattern) {
    XmlElement::List steps = pattern.all("Probs");
    // This reorders the returned list and leaves the document as it is. Steps with equal keys keep
    // their document order.
    std::ranges::stable_sort(steps, {}, placeOfStep);
    return steps;
}

int nextStepOf(const XmlElement& pattern) {
    // Starting from 0 makes steps counted from the end irrelevant, and a pattern without plain
    // steps gets 1. Steps 0, 4 and -2 give 5.
    int last = 0;
    for (const Ref<XmlElement>& each : pattern.all("Probs")) {
        if (stepTypeOf(*each) != GeneratorStepType::STEP) continue;
        last = std::max(last, wholeNumberIn(attributeText(*each, "step")));
    }
    // The cap keeps the addition from overflowing when a step already holds the largest int.
    return std::min(last, INT32_MAX - 1) + 1;
}

void appendCountProb(XmlElement& step, int count, int weight) {
    step.append("CountProb").attributes = {{"count", std::to_string(count)},
                                           {"prob", std::to_string(weight)}};
}

// Looking at a step through this changes it: missing counts are appended to the element itself, so
// they will be written out with it. Counts above the maximum and repeated ones stay in the list.
XmlElement::List completeCountProbs(XmlElement& step) {
    XmlElement::List probs = step.all("CountProb");
    for (int count = 1; count <= EditorGeneratorPatternsInfo::maxItemCount; ++count) {
        if (std::ranges::count(probs, count, countOfProb) == 0) appendCountProb(step, count, 0);
    }
    // The first list doesn't hold what was appended since, so it is fetched again.
    probs = step.all("CountProb");
    std::ranges::stable_sort(probs, {}, countOfProb);
    return probs;
}

std::optional<std::string> faultOfPattern(const XmlElement& pattern) {
    const std::string id = attributeText(pattern, "id");
    std::set<std::string> keys;
    for (const Ref<XmlElement>& step : pattern.all("Probs")) {
        const std::string written = attributeText(*step, "step");
        const double value = numberIn(written);
        const GeneratorStepType type = stepTypeOf(*step);
        // The key uses the parsed number, not the text, so "1" and "1.0" clash. The same number
        // under another type is a different key and allowed.
        const std::string key = format("%s_%s", value, nameOf(type));
        if (!keys.insert(key).second) {
            return format(
                "Для шага с ключом '%s' (шаблон ID='%s') более одной группы вероятностей!", key,
                id);
        }
        // 0 is allowed here and 1 isn't; for percentages below it is the other way round, 0 is
        // refused and 100 accepted.
        if (type == GeneratorStepType::PROGRESS && (value < 0 || value >= 1)) {
            return format(
                "Прогресс должен быть больше или равен 0 и меньше 1 (шаг с ключом '%s', шаблон "
                "ID='%s')",
                key, id);
        }
        if (type == GeneratorStepType::STEP_PERCENT && (value <= 0 || value > 100)) {
            return format(
                "Проценты должны быть больше 0 и не больше 100 (шаг с ключом '%s', шаблон ID='%s')",
                key, id);
        }
        if (countWeighted(*step, "ItemProb") < 2) {
            return format(
                "Для шага '%s' (шаблон ID='%s') проверьте количество типов генерируемых фишек!",
                written, id);
        }
        if (countWeighted(*step, "CountProb") == 0) {
            return format(
                "Для шага '%s' (шаблон ID='%s') проверьте вероятности! Они не могут все равняться "
                "нулю!",
                written, id);
        }
    }
    return std::nullopt;
}

}  // namespace view::match3Editor
