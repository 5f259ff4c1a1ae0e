#include "match3/generators/probabilities_generator.h"

#include <algorithm>
#include <numeric>

#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"

namespace match3 {
namespace {

constexpr int largestGroup = 8;
/// No cell has more in line.
constexpr int mostInLine = 2 * maxBoardSide;

}  // namespace

std::vector<double> countWeights(std::vector<CountProbabilityAsset> given) {
    std::stable_sort(given.begin(), given.end(),
                     [](const auto& a, const auto& b) { return a.count < b.count; });
    if (given.back().count < largestGroup) given.push_back({largestGroup, 0});
    std::vector<double> weights(static_cast<size_t>(std::clamp(given.front().count, 0, mostInLine)),
                                given.front().prob);
    for (size_t i = 1; i < given.size(); ++i) {
        const auto [a, from] = given[i - 1];
        const auto [b, to] = given[i];
        for (int count = std::max(a, 0) + 1; count <= std::min(b, mostInLine); ++count) {
            weights.push_back(from + (to - from) * (count - a) / (b - a));
        }
    }
    return weights;
}

void ProbabilitiesGenerator::init() {
    if (!scope_.asset().generator)
        throw DataError("Level " + scope_.asset().id + " draws no items");
    const GeneratorPatternAsset& pattern = *scope_.asset().generator;
    maxStepsCount_ = scope_.stepsCounter().maxStepsCount();

    // Of two blocks for the same move the one that names the move counts, not the percentage.
    for (GeneratorStepType type : {GeneratorStepType::STEP, GeneratorStepType::STEP_PERCENT}) {
        for (const ProbabilitiesAsset& each : pattern.probabilities) {
            if (each.stepType != type) continue;
            const int move = moveOf(each);
            const auto sameMove = [move](const Probabilities& other) { return other.from == move; };
            if (std::none_of(byMove_.begin(), byMove_.end(), sameMove)) {
                byMove_.push_back(read(each, move));
            }
        }
    }
    for (const ProbabilitiesAsset& each : pattern.probabilities) {
        if (each.stepType == GeneratorStepType::PROGRESS) {
            byProgress_.push_back(read(each, each.step));
        }
    }
    const auto earlier = [](const Probabilities& a, const Probabilities& b) {
        return a.from < b.from;
    };
    std::stable_sort(byMove_.begin(), byMove_.end(), earlier);
    std::stable_sort(byProgress_.begin(), byProgress_.end(), earlier);
    if (byMove_.empty() || byMove_.front().from != 0) {
        throw DataError(
            format("%s:: Не указаны стартовые вероятности (для шага 0) в шаблоне id='%s'. ",
                   "match3::ProbabilitiesGenerator", pattern.id));
    }
}

int ProbabilitiesGenerator::moveOf(const ProbabilitiesAsset& block) const {
    const int step = static_cast<int>(block.step);
    const int limit = scope_.asset().movesLimit;
    if (block.stepType == GeneratorStepType::STEP_PERCENT) return limit * step / 100;
    return step < 0 ? limit + step : step;
}

ProbabilitiesGenerator::Probabilities ProbabilitiesGenerator::read(const ProbabilitiesAsset& block,
                                                                   double from) const {
    Probabilities result{from};
    for (const ItemProbabilityAsset& each : block.itemProbabilities) {
        if (!(each.prob > 0)) continue;
        const GameItemType item = parse<GameItemType>(each.item);
        if (!isRealItem(item)) throw DataError("Items of kind " + each.item + " can't be drawn");
        result.items[static_cast<size_t>(item)] += each.prob;
    }
    if (std::accumulate(result.items.begin(), result.items.end(), 0.0) <= 0) {
        throw DataError(
            format("%s:: Проверьте настройки вероятностей типов фишек для [%s]-шага уровня [%s]. ",
                   "match3::ProbabilitiesGenerator", block.step, scope_.asset().id));
    }
    if (block.countProbabilities.empty()) {
        throw DataError("A generator pattern doesn't say how likely groups of items are");
    }
    result.counts = countWeights(block.countProbabilities);
    return result;
}

void ProbabilitiesGenerator::generateNext() {
    generate(scope_.stepsCounter().currentStep());
}

void ProbabilitiesGenerator::generate(int move) {
    GameField& field = scope_.field();
    const Probabilities& probabilities = probabilitiesFor(move);
    const size_t width = static_cast<size_t>(field.columnCount());
    for (size_t end = field.gameCells().size(); end > 0; end -= width) {
        for (GameCell& cell : field.gameCells().subspan(end - width, width)) {
            if (cell.itemType() == GameItemType::SOME) {
                cell.setItemType(generateItemType(cell, probabilities));
            }
        }
    }
}

const ProbabilitiesGenerator::Probabilities& ProbabilitiesGenerator::probabilitiesFor(
    int move) const {
    const auto lastFrom = [](const std::vector<Probabilities>& blocks, double now) {
        const Probabilities* last = nullptr;
        for (const Probabilities& each : blocks) {
            if (each.from <= now) last = &each;
        }
        return last;
    };
    // In the last move and in those that the player bought, a block made for them comes first.
    if (move > 0 && !byProgress_.empty() &&
        (move < maxStepsCount_ || byMove_.back().from < maxStepsCount_)) {
        if (const Probabilities* found = lastFrom(byProgress_, scope_.tasks().preciseProgress())) {
            return *found;
        }
    }
    return *lastFrom(byMove_, move);
}

GameItemType ProbabilitiesGenerator::generateItemType(const GameCell& cell,
                                                      const Probabilities& probabilities) const {
    // Colours that make groups of equal weight are one choice, so that their number doesn't matter.
    Weights groups;
    std::array<double, realItems.size()> weights{};
    for (GameItemType type : realItems) {
        const size_t i = static_cast<size_t>(type);
        if (probabilities.items[i] <= 0) continue;
        size_t inLine = cell.getAllNeighborCellsByType(type).size();
        if (inLine >= 2) inLine = std::max(inLine, cell.getFitNeighborCells(type).size());
        if (inLine < probabilities.counts.size()) weights[i] = probabilities.counts[inLine];
        if (weights[i] > 0 && !groups.contains(weights[i])) groups.push_back(weights[i]);
    }
    const double group = groups.empty() ? 0 : groups[draw(groups)];

    Weights items;
    for (size_t i = 0; i < realItems.size(); ++i) {
        items.push_back(groups.empty() || weights[i] == group ? probabilities.items[i] : 0);
    }
    return realItems[draw(items)];
}

size_t ProbabilitiesGenerator::draw(const Weights& weights) const {
    double left = scope_.random().next() * std::accumulate(weights.begin(), weights.end(), 0.0);
    size_t last = 0;
    for (size_t i = 0; i < weights.size(); ++i) {
        if (weights[i] <= 0) continue;
        last = i;
        left -= weights[i];
        if (left < 0) break;
    }
    return last;  // the last one also takes what rounding has left over
}

}  // namespace match3
