#include "match3/bot/bot_statistics.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <numeric>
#include <span>

#include "utils/date/date.h"
#include "utils/text/format.h"

namespace match3 {
namespace {

int roundedMean(std::span<const int> numbers) {
    const double sum = std::accumulate(numbers.begin(), numbers.end(), 0.0);
    return static_cast<int>(std::lround(sum / static_cast<double>(numbers.size())));
}

BotSummaryStatisticsItem summarize(const std::vector<BotOneRunStatistic>& games) {
    std::vector<int> wonIn;
    double lostProgress = 0;
    for (const BotOneRunStatistic& each : games) {
        if (each.gameResult == GameResult::WIN) {
            wonIn.push_back(each.movesCount);
        } else {
            lostProgress += each.gameProgress;
        }
    }
    std::ranges::sort(wonIn);
    const size_t lost = games.size() - wonIn.size();

    BotSummaryStatisticsItem summary{.wins = static_cast<int>(wonIn.size())};
    if (lost > 0) summary.averageFailedProggress = lostProgress / static_cast<double>(lost);
    if (wonIn.empty()) return summary;
    summary.successPercent = summary.wins * 100.0 / static_cast<double>(games.size());
    summary.averageSuccessMovesCount = roundedMean(wonIn);
    if (wonIn.size() > lost && wonIn.back() > 0) {
        summary.averageMovesCount = roundedMean(std::span(wonIn).subspan(lost));
    }
    return summary;
}

/// "01:05:07". Whole days are dropped.
std::string timeText(double ms) {
    const double seconds = std::floor(ms / 1000);
    return format("%2:0d:%2:0d:%2:0d", std::fmod(std::floor(seconds / 3600), 24),
                  std::fmod(std::floor(seconds / 60), 60), std::fmod(seconds, 60));
}

std::string timeStamp() {
    const Date::Fields now = Date::now().local();
    return format("%d_%2:0d_%2:0d_%2:0d_%2:0d_%2:0d", now.year, now.month + 1, now.day, now.hours,
                  now.minutes, now.seconds);
}

Ref<XmlElement> elementOf(std::string name,
                          std::initializer_list<std::pair<std::string_view, Value>> attributes) {
    const Ref<XmlElement> element = make<XmlElement>(std::move(name));
    for (const auto& [attribute, value] : attributes)
        element->setAttribute(attribute, value.toText());
    return element;
}

}  // namespace

void ISavingBotStatistics::save(const std::filesystem::path& folder) const {
    const std::filesystem::path file = folder / getFileName();
    const std::filesystem::path unfinished = file.string() + ".part";
    std::ofstream out(unfinished, std::ios::binary);
    out << getStatisticsXML()->toString();
    out.close();
    if (!out) throw Error("Can't write " + file.string());
    std::filesystem::rename(unfinished, file);
}

BotStatistics::BotStatistics(BotRunParameters parameters,
                             std::vector<BotOneRunStatistic> statistics, double totalTime)
    : parameters_(std::move(parameters)),
      statistics_(std::move(statistics)),
      totalTime_(totalTime),
      summary_(summarize(statistics_)) {}

Ref<XmlElement> BotStatistics::getItemXML() const {
    return elementOf("SummaryItem", {{"depth", parameters_.depth},
                                     {"movesCount", parameters_.movesCount},
                                     {"playCount", parameters_.playCount},
                                     {"totalTime", timeText(totalTime_)},
                                     {"successMovesCount", summary_.averageSuccessMovesCount},
                                     {"averageFailedProggress", summary_.averageFailedProggress},
                                     {"averageMovesCount", summary_.averageMovesCount},
                                     {"successPercent", summary_.successPercent},
                                     {"patternID", parameters_.generatorPatternID},
                                     {"levelID", parameters_.levelId}});
}

Ref<XmlElement> BotStatistics::getStatisticsXML() const {
    const Ref<XmlElement> root = make<XmlElement>("statistics");
    root->append(getItemXML());
    XmlElement& detailed = root->append("detailed");
    for (const BotOneRunStatistic& each : statistics_) {
        detailed.append(elementOf("game", {{"playIndex", each.playIndex},
                                           {"movesCount", each.movesCount},
                                           {"gameProgress", each.gameProgress},
                                           {"result", nameOf(each.gameResult)}}));
    }
    return root;
}

std::string BotStatistics::getFileName() const {
    return format("%s_g_pattern_%s_bot_statistics_%s.xml", parameters_.levelId,
                  parameters_.generatorPatternID, timeStamp());
}

Ref<XmlElement> BotSummaryStatistics::getStatisticsXML() const {
    const Ref<XmlElement> root = make<XmlElement>("statistics");
    for (const BotStatistics& each : ditailedStatistics) root->append(each.getItemXML());
    return root;
}

double BotSummaryStatistics::totalTime() const {
    double sum = 0;
    for (const BotStatistics& each : ditailedStatistics) sum += each.totalTime();
    return sum;
}

std::string BotSummaryStatistics::totalTimeFormatString() const {
    return timeText(totalTime());
}

std::string BotSummaryStatistics::getFileName() const {
    return format("bot_statistics_%s.xml", timeStamp());
}

}  // namespace match3
