#pragma once

#include "editor/notify/editor/generatorPatterns/generator_patterns_signals.h"
#include "editor/view/match3Editor/core/layout_row.h"
#include "editor/view/match3Editor/fieldView/match3_editor_resource_manager.h"
#include "ui/match3_editor_window_generator_item.h"
#include "ui/match3_editor_window_item_count_prob.h"
#include "ui/match3_editor_window_item_prob.h"

// The controls of one step. They write straight into the elements that they show; the window
// around them checks, saves and undoes.

namespace view::match3Editor {

/// Tells the patterns window what can be undone.
class PatternEdits {
public:
    explicit PatternEdits(Inject in) : preSave_(in), save_(in) {}

    void mayChange() const { preSave_->call(); }
    void changed() const { save_->call(); }
    void willChange() const {
        mayChange();
        changed();
    }
    /// Each visit of the field that leaves another number in it is one change.
    void watch(Object* owner, InputField& field);

private:
    Ref<notify::NtfPreSaveCurrentGeneratorPattersStateRequest> preSave_;
    Ref<notify::NtfSaveCurrentGeneratorPattersStateRequest> save_;
    double before_ = 0;
};

using GeneratorItemProbView = LayoutRow<ui::match3_editor_window_item_prob>;

/// The weight of one kind of item.
class GeneratorItemProbMediator final : public RowMediator<GeneratorItemProbView, XmlElement> {
public:
    explicit GeneratorItemProbMediator(Inject in) : RowMediator(in), edits_(in), pictures_(in) {}

private:
    void bind() override;
    void show(XmlElement& prob) override;

    PatternEdits edits_;
    Ref<IMatch3EditorResourceManager> pictures_;
};

using GeneratorItemCountProbView = LayoutRow<ui::match3_editor_window_item_count_prob>;

/// The weight of a line of so many like items.
class GeneratorItemCountProbMediator final
    : public RowMediator<GeneratorItemCountProbView, XmlElement> {
public:
    explicit GeneratorItemCountProbMediator(Inject in) : RowMediator(in), edits_(in) {}

private:
    void bind() override;
    void show(XmlElement& prob) override;

    PatternEdits edits_;
};

using GeneratorStepView = LayoutRow<ui::match3_editor_window_generator_item>;

/// From when on a step applies, and its weights. Step 0 fills the board: it stays what it is, and
/// can't be given lines that would match.
class GeneratorStepMediator final : public RowMediator<GeneratorStepView, XmlElement> {
public:
    explicit GeneratorStepMediator(Inject in)
        : RowMediator(in), injector_(in.injector()), edits_(in), deleted_(in) {}

private:
    void bind() override;
    void show(XmlElement& step) override;
    void showWeights(XmlElement& step, bool isZeroStep);
    /// Gives the step the type that is chosen, and a value that fits it.
    void applyType(XmlElement& step);

    Injector& injector_;
    PatternEdits edits_;
    Ref<notify::NtfGeneratorStepDeleted> deleted_;
};

}  // namespace view::match3Editor
