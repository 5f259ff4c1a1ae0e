#pragma once

#include "editor/notify/editor/bot/bot_signals.h"
#include "editor/view/match3Editor/core/layout_row.h"
#include "editor/view/match3Editor/core/subject_window.h"
#include "ui/match3_editor_window_bot_statistics.h"
#include "ui/match3_editor_window_bot_statistics_item.h"

namespace view::match3Editor {

/// The figures of a run, as an item of a list.
struct BotStatisticsRow final : public virtual Object {
    explicit BotStatisticsRow(const BotStatistics& played)
        : run(played.parameters()), figures(played.summaryStatistics()) {}

    const BotRunParameters run;
    const BotSummaryStatisticsItem figures;
};

using BotStatisticsItemView = LayoutRow<ui::match3_editor_window_bot_statistics_item>;

class BotStatisticsItemMediator final
    : public RowMediator<BotStatisticsItemView, BotStatisticsRow> {
public:
    using RowMediator::RowMediator;

private:
    void show(BotStatisticsRow& row) override;
};

using BotStatisticsWindowView =
    SubjectWindow<ui::match3_editor_window_bot_statistics, BotSummaryStatistics>;
using ShowBotStatisticsWindow = ShowSubjectWindow<BotStatisticsWindowView>;

/// How a batch went, a row for each run.
class BotStatisticsWindowMediator final : public Mediator {
public:
    explicit BotStatisticsWindowMediator(Inject in)
        : injector_(in.injector()), view_(in), fileRequest_(in) {}
    void init() override;

private:
    Injector& injector_;
    Ref<BotStatisticsWindowView> view_;
    Ref<notify::NtfBotStatisticsFileOperationRequest> fileRequest_;
};

}  // namespace view::match3Editor
