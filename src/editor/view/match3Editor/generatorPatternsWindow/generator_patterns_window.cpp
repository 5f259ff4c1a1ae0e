#include "editor/view/match3Editor/generatorPatternsWindow/generator_patterns_window.h"

#include "editor/view/match3Editor/helpers/generatorPatterns/generator_steps.h"
#include "editor/view/match3Editor/helpers/xml_numbers.h"
#include "platform/system/quit_question.h"

namespace view::match3Editor {

// ---- A pattern.

void GeneratorPatternMediator::bind() {
    GeneratorStepView::use(*clip().items_container(), injector_);
    clip().bind(this, {{"button_add_step_clicked", [this] { addStep(); }},
                       {"button_remove_pattern_clicked", [this] { deleted_->call(*item()); }}});
    stepDeleted_->add(this, [this](XmlElement& step) { deleteStep(step); });
}

void GeneratorPatternMediator::show(XmlElement& pattern) {
    const XmlElement::List steps = sortedStepsOf(pattern);
    steps_ = make<ArrayList>(std::vector<Value>(steps.begin(), steps.end()));
    clip().items_container()->setItems(steps_);
    clip().pattern_id()->setText(attributeText(pattern, "id"));
}

void GeneratorPatternMediator::addStep() {
    edits_.willChange();
    const Ref<XmlElement> step = EditorGeneratorPatternsInfo::getDefaultGeneratorStep(false);
    step->setAttribute("step", std::to_string(nextStepOf(*item())));
    item()->append(step);
    steps_->addItem(step);
    clip().items_container()->scrollToIndex(steps_->length() - 1);
}

void GeneratorPatternMediator::deleteStep(XmlElement& step) {
    const int index = item() ? steps_->getItemIndex(&step) : -1;
    if (index < 0) return;
    stepDeleted_->stopPropagation();
    edits_.willChange();
    item()->remove(&step);
    steps_->removeItemAt(index);
}

// ---- The window.

void GeneratorPatternsWindowView::init() {
    clip().bind(
        this, {{"button_close_clicked", [this] { closeAsked.dispatch(WindowResult::CLOSE); }},
               {"button_confirm_clicked", [this] { closeAsked.dispatch(WindowResult::SUCCESS); }}});
}

bool GeneratorPatternsWindowView::backButtonClicked() {
    // A number that is still being written counts as a change only once its field is left.
    if (Stage* stage = windowRoot()->stage()) stage->setFocus(nullptr);
    closeAsked.dispatch(WindowResult::CLOSE);
    return true;
}

GeneratorPatternsWindowMediator::GeneratorPatternsWindowMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      edits_(in),
      preSave_(in),
      changed_(in),
      deleted_(in),
      fileRequest_(in),
      fileResult_(in),
      warn_(in),
      answered_(in) {}

void GeneratorPatternsWindowMediator::init() {
    clip().bind(this, {{"undo_button_clicked", [this] { undo(); }},
                       {"redo_button_clicked", [this] { redo(); }},
                       {"save_button_clicked", [this] { save(); }},
                       {"button_add_pattern_clicked", [this] { addPattern(); }}});
    clip().go_to_pattern_ID()->enterPressedSignal.add(
        this, [this](InputField& field) { goToPattern(wholeNumberIn(field.text())); });
    view_->closeAsked.add(this, [this](WindowResult* result) {
        afterSaving([this, result] { view_->close(result); });
    });
    Application& application = *injector_.get<Application>();
    quitAsked().add(this, [this, &application](bool& prevented) {
        if (prevented || !modified()) return;
        prevented = true;
        if (!question_.connected()) afterSaving([&application] { application.quit(); });
    });
    preSave_->add(this, [this] { takeSnapshot(); });
    changed_->add(this, [this] { saveUndo(); });
    deleted_->add(this, [this](XmlElement& pattern) { deletePattern(pattern); });
    propertyChangedSignal().add(this, [this] { showButtons(); });

    List& list = *clip().items_container();
    GeneratorPatternView::use(list, injector_);
    list.setPaging(true);
    list.setWheelStep(200);
    list.setItems(patterns_);
    showPatterns(view_->subject()->generatorPatternsXML());
    showButtons();
}

void GeneratorPatternsWindowMediator::showPatterns(const XmlElement& document) {
    patterns_->removeAll();
    for (const Ref<XmlElement>& each : document.all("Generator")) patterns_->addItem(each->copy());
    const XmlElement* first = document.first("Generator");
    clip().go_to_pattern_ID()->defaultValue = first ? idOf(*first) : 0;
}

void GeneratorPatternsWindowMediator::showButtons() {
    clip().save_button()->setEnabled(modified());
    clip().undo_button()->setEnabled(canUndo());
    clip().redo_button()->setEnabled(canRedo());
}

XmlElement::List GeneratorPatternsWindowMediator::patterns() const {
    XmlElement::List all;
    for (const Value& each : patterns_->toArray()) all.emplace_back(each.object<XmlElement>());
    return all;
}

int GeneratorPatternsWindowMediator::indexOfId(int id) const {
    for (int i = 0; i < patterns_->length(); ++i) {
        if (idOf(*patterns_->getItemAt(i).object<XmlElement>()) == id) return i;
    }
    return -1;
}

/// A new pattern gets the lowest id that is free, and follows the one with the id before that.
void GeneratorPatternsWindowMediator::addPattern() {
    edits_.willChange();
    int id = 1;
    while (indexOfId(id) >= 0) ++id;
    const int place = id == 1 ? 0 : indexOfId(id - 1) + 1;
    patterns_->addItemAt(EditorGeneratorPatternsInfo::getDefaultGeneratorPattern(id), place);
    clip().items_container()->scrollToIndex(place);
}

void GeneratorPatternsWindowMediator::deletePattern(XmlElement& pattern) {
    const int index = patterns_->getItemIndex(&pattern);
    if (index < 0) return;
    edits_.willChange();
    patterns_->removeItemAt(index);
}

void GeneratorPatternsWindowMediator::goToPattern(int id) {
    const int index = indexOfId(id);
    if (index < 0) return warn_->call({format("Шаблон с ID='%s' не найден!", id)});
    // Not at once: the click that ended the writing is meant for what is seen, and keeps it there.
    clip().items_container()->scrollToIndex(index, 0.01);
}

bool GeneratorPatternsWindowMediator::save() {
    for (const Ref<XmlElement>& each : patterns()) {
        if (const std::optional<std::string> fault = faultOfPattern(*each)) {
            warn_->call({*fault});
            return false;
        }
    }
    takeSnapshot();
    view_->subject()->loadFromXMLString(snapshot_);
    using Result = notify::GeneratorPatternsFileOperationResultType;
    fileResult_->addOnce(this, [this](Result result) { setModified(result != Result::SAVED); });
    fileRequest_->call(notify::GeneratorPatternsFileOperationType::SAVE);
    return !modified();
}

void GeneratorPatternsWindowMediator::afterSaving(const std::function<void()>& next) {
    if (!modified()) return next();
    question_ = answered_->addOnce(this, [this, next](WindowResult* answer) {
        if (answer == WindowResult::DISCARD || (answer == WindowResult::SUCCESS && save())) next();
    });
    warn_->call({"Сохранить изменения в файле?",
                 {WindowResult::CLOSE, WindowResult::SUCCESS, WindowResult::DISCARD}});
}

void GeneratorPatternsWindowMediator::takeSnapshot() {
    const Ref<XmlElement> document = EditorGeneratorPatternsInfo::getRootXML();
    document->children = patterns();
    snapshot_ = document->toString();
}

void GeneratorPatternsWindowMediator::setObjectState(const std::string& state) {
    List& list = *clip().items_container();
    const double scrolled = list.scrollY();
    showPatterns(*XmlElement::parse(state));
    list.setScrollY(std::min(scrolled, list.maxScrollY()));
}

}  // namespace view::match3Editor
