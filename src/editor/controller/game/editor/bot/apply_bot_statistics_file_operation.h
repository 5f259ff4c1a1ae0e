#pragma once

#include <filesystem>

#include "editor/notify/editor/bot/bot_signals.h"
#include "platform/core/context.h"
#include "platform/system/file_dialogs.h"
#include "services/model/settings/local_settings.h"

namespace controller {

/// Writes the bot's statistics, and remembers where. The user is asked for the place of each
/// summary, but only once for that of the single runs.
class ApplyBotStatisticsFileOperation final : public Command {
public:
    explicit ApplyBotStatisticsFileOperation(Inject in)
        : operation_(in.value<notify::BotStatisticsFileOperation>()),
          settings_(in),
          dialogs_(in),
          result_(in),
          warn_(in) {}
    void execute() override;

private:
    void askForFolder();
    void askForFile();
    void write(const std::filesystem::path& file);
    void answer(bool done);
    /// The setting that holds the folder for this operation.
    std::string folderKey() const;

    const notify::BotStatisticsFileOperation operation_;
    Ref<model::settings::ILocalSettings> settings_;
    Later<IFileDialogs> dialogs_;
    Ref<notify::NtfBotStatisticsFileOperationResult> result_;
    Ref<notify::NtfRequestWarningMessage> warn_;
    std::string text_;
};

}  // namespace controller
