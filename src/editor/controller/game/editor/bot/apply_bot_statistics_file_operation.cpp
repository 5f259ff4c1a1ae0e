/*
 * Stores bot statistics as a file, or only makes sure that a folder for them is known. For a path
 * request nothing is written; otherwise execute puts the XML into text_ first, and write takes it
 * from there, either at once or after the user has named a file. The folder is kept in the
 * settings under a key that depends on the type of operation. The outcome goes out through answer,
 * as success or cancel.
 */
#include "editor/controller/game/editor/bot/apply_bot_statistics_file_operation.h"

#include "platform/system/file.h"

namespace controller {

using notify::BotStatisticsFileOperationType;

void ApplyBotStatisticsFileOperation::execute() {
    const bool knowsFolder = settings_->hasKey(folderKey());
    if (operation_.type == BotStatisticsFileOperationType::SAVE_PATH_REQUEST) {
        return knowsFolder ? answer(true) : askForFolder();
    }
    text_ = operation_.statistics->getStatisticsXML()->toString();
    if (operation_.type == BotStatisticsFileOperationType::SAVE_SUB_STATISTICS && knowsFolder) {
        const std::filesystem::path folder = settings_->readString(folderKey());
        return write(folder / operation_.statistics->getFileName());
    }
    askForFile();
}

void ApplyBotStatisticsFileOperation::askForFolder() {
    const FileQuestion question{
        .title = "Выберите каталог для сохранения промежуточной статистики:",
        .folder = view::match3Editor::shippedLevelsFolder()};
    // The reference to the command keeps it alive until the dialog is answered, which may be after
    // execute has returned.
    dialogs_->ask(result_.get(), question, [self = Ref(this)](const auto& folder) {
        if (folder) self->settings_->writeString(self->folderKey(), *folder);
        self->answer(folder.has_value());
    });
}

void ApplyBotStatisticsFileOperation::askForFile() {
    const FileQuestion question{
        .kind = FileQuestion::Kind::NewFile,
        .title = "Сохранить статистику",
        .folder = settings_->readStringDef(folderKey(), view::match3Editor::shippedLevelsFolder()),
        .ending = ".xml",
        .name = operation_.statistics->getFileName()};
    dialogs_->ask(result_.get(), question, [self = Ref(this)](const auto& file) {
        if (!file) return self->answer(false);
        self->write(*file);
    });
}

void ApplyBotStatisticsFileOperation::write(const std::filesystem::path& file) {
    try {
        File(file.parent_path()).at(file.filename()).write(text_);
    } catch (const FileError& error) {
        // Forgets the folder: otherwise there would be no way to choose a better one.
        settings_->deleteKey(folderKey());
        warn_->call(
            {format("Ошибка при сохранении статистики %s: %s", file.string(), error.what())});
        // A failed write counts as a cancel for the listeners; only the warning tells the reason.
        return answer(false);
    }
    // Stored only after a write that worked, and also for a file the user has picked, so the next
    // single run goes to the same folder without a question.
    settings_->writeString(folderKey(), file.parent_path().string());
    answer(true);
}

void ApplyBotStatisticsFileOperation::answer(bool done) {
    using Result = notify::FileOperationResultType;
    result_->call(done ? Result::SUCCESS : Result::CANCEL);
}

// A path request shares its key with the single runs. That is why a folder chosen in advance lets
// those be written without a dialog, while summaries keep a folder of their own.
std::string ApplyBotStatisticsFileOperation::folderKey() const {
    const bool summary = operation_.type == BotStatisticsFileOperationType::SAVE_SUMMARY_STATISTICS;
    return summary ? "summary_statistics_file_path" : "sub_statistics_file_path";
}

}  // namespace controller
