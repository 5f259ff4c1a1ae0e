#pragma once

#include <vector>

#include "editor/notify/editor/editor_signals.h"
#include "editor/view/match3Editor/core/subject_window.h"
#include "editor/view/match3Editor/helpers/generatorPatterns/editor_generator_patterns_info.h"
#include "ui/match3_editor_window_generator.h"

namespace view::match3Editor {

using GeneratorWindowView =
    SubjectWindow<ui::match3_editor_window_generator, Ref<IEditorLevelInfo>>;
using ShowGeneratorWindow = ShowSubjectWindow<GeneratorWindowView>;

/// Which pattern a level has for each rank of the player, and for how many attempts.
class GeneratorWindowMediator final : public Mediator {
public:
    explicit GeneratorWindowMediator(Inject in)
        : view_(in), patterns_(in), beforeChange_(in), warn_(in) {}
    void init() override;

private:
    void confirm();
    void write(const std::vector<int>& ids, const std::vector<int>& attempts);

    Ref<GeneratorWindowView> view_;
    Ref<IEditorGeneratorPatternsInfo> patterns_;
    Ref<notify::NtfSaveCurrentLevelStateRequest> beforeChange_;
    Ref<notify::NtfRequestWarningMessage> warn_;

    // As they were shown.
    std::vector<int> ids_;
    std::vector<int> attempts_;
};

}  // namespace view::match3Editor
