#pragma once

#include "editor/view/match3Editor/helpers/generatorPatterns/editor_generator_patterns_info.h"
#include "platform/core/signal.h"

namespace notify {

// ---- The file.

enum class GeneratorPatternsFileOperationType : uint8_t {
    /// In a folder that the user chooses.
    LOAD_OR_CREATE,
    /// From the folder that was chosen last. If the file isn't there, nothing answers.
    LOAD_PREVIOUS,
    /// Answers within the request.
    SAVE,
};

enum class GeneratorPatternsFileOperationResultType : uint8_t {
    CREATED,
    LOAD_COMPLETE,
    LOAD_ERROR,
    LOAD_CANCAL,
    SAVED,
    SAVE_ERROR,
};

class NtfGeneratorPatternsFileOperationRequest final
    : public Notice<GeneratorPatternsFileOperationType> {};
class NtfGeneratorPatternsFileOperationRequestResult final
    : public Notice<GeneratorPatternsFileOperationResultType> {};
class NtfGeneratorPatternsAssetLoadComplete final
    : public Notice<view::match3Editor::IEditorGeneratorPatternsInfo&> {};

// ---- The window, and what its rows tell it.

class NtfRequestGeneratorPatternsWindow final
    : public Notice<view::match3Editor::IEditorGeneratorPatternsInfo&> {};
class NtfGeneratorPatternDeleted final : public Notice<XmlElement&> {};
class NtfGeneratorStepDeleted final : public StoppableNotice<XmlElement&> {};
/// A change may follow: the window notes how the patterns are now.
class NtfPreSaveCurrentGeneratorPattersStateRequest final : public Notice<> {};
/// The change has followed: what was noted is what undoing brings back.
class NtfSaveCurrentGeneratorPattersStateRequest final : public Notice<> {};

}  // namespace notify
