#include "editor/view/match3Editor/bot/bot_statistics_window.h"

namespace view::match3Editor {
namespace {

constexpr uint32_t AVERAGE_COLOR = 0x2E8B2E;
constexpr uint32_t NO_AVERAGE_COLOR = 0xD32F2F;

}  // namespace

void BotStatisticsItemMediator::show(BotStatisticsRow& row) {
    const auto unlessZero = [](const char* form, double number) {
        return number > 0 ? format(form, number) : std::string();
    };
    const BotSummaryStatisticsItem& figures = row.figures;
    clip().level_id()->setText(row.run.levelId);
    clip().pattern_id()->setText(std::to_string(row.run.generatorPatternID));
    clip().depth()->setText(std::to_string(row.run.depth));
    clip().moves_count()->setText(std::to_string(row.run.movesCount));
    clip().success_percent()->setText(format("%.2f", figures.successPercent));
    clip().failed_middle_progress()->setText(unlessZero("%.2f", figures.averageFailedProggress));
    clip().success_average_moves_count()->setText(
        unlessZero("%d", figures.averageSuccessMovesCount));

    const bool hasAverage = figures.averageMovesCount >= 0;
    clip().average_moves_count()->setText(hasAverage ? std::to_string(figures.averageMovesCount)
                                                     : "!!!");
    clip().average_moves_count()->setColor(hasAverage ? AVERAGE_COLOR : NO_AVERAGE_COLOR);
}

void BotStatisticsWindowMediator::init() {
    auto& clip = view_->clip();
    const BotSummaryStatistics& summary = view_->subject();
    clip.total_time()->setText(summary.totalTimeFormatString());
    const auto rows = make<ArrayList>();
    for (const BotStatistics& each : summary.ditailedStatistics)
        rows->addItem(make<BotStatisticsRow>(each));
    BotStatisticsItemView::use(*clip.statistics_scroll_container(), injector_);
    clip.statistics_scroll_container()->setItems(rows);

    clip.button_ok()->clicked.add(this, CloseWindowWith(*view_, WindowResult::CLOSE));
    clip.save_button()->clicked.add(this, [this, &summary] {
        fileRequest_->call(
            {notify::BotStatisticsFileOperationType::SAVE_SUMMARY_STATISTICS, &summary});
    });
}

}  // namespace view::match3Editor
