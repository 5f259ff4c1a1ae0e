#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "match3/bot/bot_parameters.h"
#include "match3/core/named.h"
#include "platform/core/encoding/xml.h"

namespace match3 {

enum class GameResult : uint8_t { WIN, FAIL };

template <>
struct Names<GameResult> {
    using enum GameResult;
    static constexpr std::string_view title = "GameResult";
    static constexpr Named<GameResult> all[] = {{WIN, "win"}, {FAIL, "fail"}};
};

/// What the editor calls it.
constexpr std::string_view captionOf(GameResult result) {
    return result == GameResult::WIN ? "Победа" : "Проигрыш";
}

/// One game.
struct BotOneRunStatistic {
    /// From 1.
    int playIndex = 0;
    int movesCount = 0;
    /// How far the goals got; 1 is all the way.
    double gameProgress = 0;
    GameResult gameResult = GameResult::FAIL;

    bool operator==(const BotOneRunStatistic&) const = default;
};

/// The figures of a run.
struct BotSummaryStatisticsItem {
    int wins = 0;
    double successPercent = 0;
    /// The mean of the won games, without as many of the fastest as there were lost ones; -1 when
    /// that leaves none.
    int averageMovesCount = -1;
    /// The mean of all won games.
    int averageSuccessMovesCount = 0;
    /// How far the lost games got.
    double averageFailedProggress = 0;
};

/// What can be written to a file.
class ISavingBotStatistics {
public:
    virtual Ref<XmlElement> getStatisticsXML() const = 0;
    /// Has the present time in it.
    virtual std::string getFileName() const = 0;

    /// Writes the file into that folder, whole or not at all. What hinders that is an error.
    void save(const std::filesystem::path& folder) const;

protected:
    ~ISavingBotStatistics() = default;
};

/// A run with all its games.
class BotStatistics final : public ISavingBotStatistics {
public:
    BotStatistics(BotRunParameters parameters, std::vector<BotOneRunStatistic> statistics,
                  double totalTime);

    const BotRunParameters& parameters() const { return parameters_; }
    const std::vector<BotOneRunStatistic>& statistics() const { return statistics_; }
    const BotSummaryStatisticsItem& summaryStatistics() const { return summary_; }
    /// Milliseconds.
    double totalTime() const { return totalTime_; }

    /// The `SummaryItem` element.
    Ref<XmlElement> getItemXML() const;
    Ref<XmlElement> getStatisticsXML() const override;
    std::string getFileName() const override;

private:
    BotRunParameters parameters_;
    std::vector<BotOneRunStatistic> statistics_;
    double totalTime_;
    BotSummaryStatisticsItem summary_;
};

/// A batch: its runs in their order, without those that were refused.
struct BotSummaryStatistics final : ISavingBotStatistics {
    Ref<XmlElement> getStatisticsXML() const override;
    std::string getFileName() const override;

    /// Of all runs together, in milliseconds.
    double totalTime() const;
    /// The same as "01:05:07".
    std::string totalTimeFormatString() const;

    BotRequestParameters parameters;
    std::vector<BotStatistics> ditailedStatistics;
};

}  // namespace match3
