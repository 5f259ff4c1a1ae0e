#pragma once

#include "editor/notify/editor/editor_signals.h"
#include "editor/view/match3Editor/core/subject_window.h"
#include "editor/view/match3Editor/core/undo_redo.h"
#include "editor/view/match3Editor/generatorPatternsWindow/generator_step_editors.h"
#include "ui/match3_editor_window_generator_patterns.h"
#include "ui/match3_editor_window_generator_patterns_item.h"

namespace view::match3Editor {

using GeneratorPatternView = LayoutRow<ui::match3_editor_window_generator_patterns_item>;

/// One pattern, with its steps side by side.
class GeneratorPatternMediator final : public RowMediator<GeneratorPatternView, XmlElement> {
public:
    explicit GeneratorPatternMediator(Inject in)
        : RowMediator(in), injector_(in.injector()), edits_(in), deleted_(in), stepDeleted_(in) {}

private:
    void bind() override;
    void show(XmlElement& pattern) override;
    void addStep();
    void deleteStep(XmlElement& step);

    Injector& injector_;
    PatternEdits edits_;
    Ref<notify::NtfGeneratorPatternDeleted> deleted_;
    Ref<notify::NtfGeneratorStepDeleted> stepDeleted_;
    Ref<ArrayList> steps_;
};

class GeneratorPatternsWindowView final
    : public SubjectWindow<ui::match3_editor_window_generator_patterns,
                           Ref<IEditorGeneratorPatternsInfo>>,
      public IWindowWithButtonBack {
public:
    using SubjectWindow::SubjectWindow;
    void init() override;
    bool backButtonClicked() override;

    /// The window doesn't close by itself, as there may be something to save.
    Signal<WindowResult*> closeAsked;
};

/// Edits copies of all patterns. The model and the file change only when they are saved.
class GeneratorPatternsWindowMediator final : public Mediator, public AbstractUndoRedoSupported {
public:
    explicit GeneratorPatternsWindowMediator(Inject in);
    void init() override;

private:
    void showPatterns(const XmlElement& document);
    void showButtons();
    XmlElement::List patterns() const;
    /// -1 when no pattern has it.
    int indexOfId(int id) const;

    void addPattern();
    void deletePattern(XmlElement& pattern);
    void goToPattern(int id);
    /// Tells whether the file holds the patterns now.
    bool save();
    /// Asks first what shall become of changes that aren't saved.
    void afterSaving(const std::function<void()>& next);

    void takeSnapshot();
    std::string getObjectStateToSave() override { return snapshot_; }
    void setObjectState(const std::string& state) override;
    void preUndoRedoOperationUpdate() override { takeSnapshot(); }

    auto& clip() const { return view_->clip(); }

    Injector& injector_;
    Ref<GeneratorPatternsWindowView> view_;
    PatternEdits edits_;
    Ref<notify::NtfPreSaveCurrentGeneratorPattersStateRequest> preSave_;
    Ref<notify::NtfSaveCurrentGeneratorPattersStateRequest> changed_;
    Ref<notify::NtfGeneratorPatternDeleted> deleted_;
    Ref<notify::NtfGeneratorPatternsFileOperationRequest> fileRequest_;
    Ref<notify::NtfGeneratorPatternsFileOperationRequestResult> fileResult_;
    Ref<notify::NtfRequestWarningMessage> warn_;
    Ref<notify::NtfWarningMessageClosed> answered_;

    const Ref<ArrayList> patterns_ = make<ArrayList>();
    /// That question, while it stands.
    Slot question_;
    std::string snapshot_;
};

using ShowGeneratorPatternsWindow = ShowSubjectWindow<GeneratorPatternsWindowView>;

}  // namespace view::match3Editor
