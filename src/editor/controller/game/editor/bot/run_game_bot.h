#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "editor/notify/editor/bot/bot_signals.h"
#include "editor/view/match3Editor/helpers/generatorPatterns/editor_generator_patterns_info.h"
#include "match3/assets/xml/games/level_files.h"
#include "match3/bot/bot_run.h"
#include "platform/core/context.h"
#include "platform/core/logger.h"

namespace controller {

/// Plays a batch between the frames of the editor: each level with each pattern, and a file for
/// each of these runs. One that can't be played is left out, and told of at the end, as is whatever
/// is odd about a level.
class RunGameBot final : public Command {
public:
    explicit RunGameBot(Inject in);
    void execute() override;

protected:
    void onDestroy() override { closeRun(); }

private:
    void goOnSoon();
    void goOn();
    void startRun();
    void playForAMoment();
    void completeRun();
    void closeRun();
    void completeBatch();

    Ref<view::match3Editor::IEditorGeneratorPatternsInfo> patterns_;
    Ref<ILogger> logger_;
    Ref<notify::NtfBotProgressed> progressed_;
    Ref<notify::NtfBotCompleted> completed_;
    Ref<notify::NtfBotAllCompleted> allCompleted_;
    Ref<notify::NtfBotStatisticsFileOperationRequest> fileRequest_;
    Ref<notify::NtfBotStatisticsFileOperationResult> fileResult_;
    Ref<notify::NtfBotStopRequest> stop_;
    Ref<notify::NtfRequestWarningMessage> warn_;

    match3::BotSummaryStatistics summary_;
    /// Why runs were left out.
    std::vector<std::string> refusals_;
    /// What is odd about levels that were played.
    std::set<std::string> remarks_;
    std::optional<match3::LevelFiles> files_;
    size_t runsBegun_ = 0;
    bool stopped_ = false;
    Ref<match3::BotRun> run_;
};

}  // namespace controller
