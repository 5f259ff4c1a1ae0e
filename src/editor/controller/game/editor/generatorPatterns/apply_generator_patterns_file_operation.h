#pragma once

#include "editor/notify/editor/editor_signals.h"
#include "editor/notify/editor/generatorPatterns/generator_patterns_signals.h"
#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "platform/system/file_dialogs.h"
#include "services/model/settings/local_settings.h"

namespace controller {

/// Finds, reads, creates and saves the file of generator patterns. What fails is shown as a
/// warning.
class ApplyGeneratorPatternsFileOperation final : public Command {
public:
    explicit ApplyGeneratorPatternsFileOperation(Inject in);
    void execute() override;

private:
    using Type = notify::GeneratorPatternsFileOperationType;
    using Result = notify::GeneratorPatternsFileOperationResultType;

    void loadPrevious();
    void askForFolder();
    void loadOrCreate(const std::string& folder);
    void load();
    void take(std::future<Bytes> content);
    /// Tells whether the file holds the text now.
    bool write(const std::string& text);
    void failToLoad(const std::exception& error);
    void finishLoading(Result result);
    File file() const;

    const Type type_;
    Ref<view::match3Editor::IEditorGeneratorPatternsInfo> patterns_;
    Ref<model::settings::ILocalSettings> settings_;
    Later<IFileDialogs> dialogs_;
    Ref<ILogger> logger_;
    Ref<notify::NtfGeneratorPatternsAssetLoadComplete> loaded_;
    Ref<notify::NtfGeneratorPatternsFileOperationRequestResult> result_;
    Ref<notify::NtfRequestWarningMessage> warn_;
};

}  // namespace controller
