/*
 * Shows one generator step with its weights, and writes what is typed straight into the XML
 * elements on display. Showing a step sets its value and type first and then builds a new row for
 * each weight, which has a mediator of its own. Edits are reported through PatternEdits in a fixed
 * order: mayChange while the old state still stands, changed once there is something to undo. The
 * handlers look up item() when they run, so they write into the element that the row shows at that
 * moment.
 */
#include "editor/view/match3Editor/generatorPatternsWindow/generator_step_editors.h"

#include "editor/view/match3Editor/helpers/generatorPatterns/generator_steps.h"
#include "editor/view/match3Editor/helpers/xml_numbers.h"

namespace view::match3Editor {
namespace {

// Lines of this length or longer would match, so their weights are locked on step 0: counts 1 and
// 2 stay open, 3 and above don't.
constexpr int SHORTEST_MATCH = 3;

/// A field that reads 0 is empty while it has the focus.
void storeField(XmlElement* element, std::string_view attribute, const InputField& field) {
    // The handlers pass item() unchecked, so a field that changes while its row shows nothing must
    // end here.
    if (element) element->setAttribute(attribute, field.text().empty() ? "0" : field.text());
}

/// What isn't a positive number is 0.
void showWeight(XmlElement& prob, InputField& field) {
    // The element is corrected along with the field, so merely showing a weight of -5 turns it
    // into 0 in the XML, without a call to PatternEdits.
    if (attributeNumber(prob, "prob") <= 0) prob.setAttribute("prob", "0");
    field.setText(attributeText(prob, "prob"));
}

template <class View>
View& addWeightRow(LayoutGroup& group, Injector& injector, const Ref<XmlElement>& prob) {
    // The caller gets a plain reference, so it is the group that must keep the row alive once this
    // Ref is gone.
    const auto row = make<View>(injector);
    row->setData(prob);
    group.addChild(row);
    return *row;
}

}  // namespace

// There is one before_ for each PatternEdits, so an instance should watch a single field. Going
// from 30 to 45 reports one change on leaving, however many keys were pressed; going to 45 and
// back to 30 reports none. Both lambdas hold this and the field by reference, so neither may die
// before the handlers do.
void PatternEdits::watch(Object* owner, InputField& field) {
    field.on(DisplayEvent::Type::FocusIn, owner, [this, &field] {
        before_ = numberIn(field.text());
        mayChange();
    });
    field.on(DisplayEvent::Type::FocusOut, owner, [this, &field] {
        if (numberIn(field.text()) != before_) changed();
    });
}

// ---- Weights.

void GeneratorItemProbMediator::bind() {
    assets::IntInputField& field = *clip().prob_text_input();
    field.numberValue = true;
    edits_.watch(this, field);
    field.changed.add(this, [this, &field] {
        clip().check_box()->setSelected(numberIn(field.text()) > 0);
        storeField(item(), "prob", field);
    });
    // A click isn't a visit of the field, so it reports its change itself, before the weight is
    // touched. The old weight isn't remembered: 30 switched off and on again becomes 100. The new
    // text reaches the element through the changed handler above.
    clip().check_box()->clicked.add(this, [this, &field] {
        edits_.willChange();
        field.setText(clip().check_box()->selected() ? "100" : "0");
    });
}

void GeneratorItemProbMediator::show(XmlElement& prob) {
    showWeight(prob, *clip().prob_text_input());
    const auto kind = parse<GameItemType>(attributeText(prob, "item"));
    showInBox(*clip().item_image_container(), pictures_->getItemImage(kind, false));
}

void GeneratorItemCountProbMediator::bind() {
    assets::IntInputField& field = *clip().item_count_prob();
    field.numberValue = true;
    edits_.watch(this, field);
    field.changed.add(this, [this, &field] { storeField(item(), "prob", field); });
}

void GeneratorItemCountProbMediator::show(XmlElement& prob) {
    showWeight(prob, *clip().item_count_prob());
    const double count = attributeNumber(prob, "count");
    // A count of 3 shows pictures 1 to 3 and hides the rest.
    for (int n = 1; n <= EditorGeneratorPatternsInfo::maxItemCount; ++n) {
        clip().getElement(format("#item_image_%s", n))->setVisible(n <= count);
    }
}

// ---- The step.

void GeneratorStepMediator::bind() {
    // The captions keep the order of stepTypeCaptions, because applyType uses the selected index
    // to look up the type in that table.
    PickerList& types = *clip().condition_type_picker_list();
    const auto captions = make<ArrayList>();
    for (const auto& each : stepTypeCaptions) captions->addItem(each.name);
    types.setItems(captions);
    types.on(DisplayEvent::Type::Change, this, [this] {
        if (!item()) return;
        // Must come before applyType, so that the state kept for undo still has the old type and
        // value.
        edits_.willChange();
        applyType(*item());
    });

    assets::IntInputField& value = *clip().step_count();
    edits_.watch(this, value);
    value.changed.add(this, [this, &value] { storeField(item(), "step", value); });
    clip().delete_button()->clicked.add(this, [this] { deleted_->call(*item()); });
}

void GeneratorStepMediator::show(XmlElement& step) {
    assets::IntInputField& value = *clip().step_count();
    value.defaultValue = attributeNumber(step, "step");
    // Worked out before applyType writes the attribute: a step that has none isn't step 0, though
    // its value may read as 0 too.
    const bool isZeroStep = step.attribute("step") && value.defaultValue == 0;
    // The field still has the rules of the step before, which could drop a sign or a point.
    value.signedInt = value.numberValue = true;
    value.setText(numberToText(value.defaultValue));

    // Each type that stepTypeOf can return needs an entry in stepTypeCaptions, as the result is
    // used without a check.
    const auto* type =
        std::ranges::find(stepTypeCaptions, stepTypeOf(step), &Named<GeneratorStepType>::value);
    // applyType reads the type back from the picker, so the selection has to be made first.
    clip().condition_type_picker_list()->setSelectedItem(type->name);
    applyType(step);

    value.setEnabled(!isZeroStep);
    clip().condition_type_picker_list()->setEnabled(!isZeroStep);
    clip().delete_button()->setVisible(!isZeroStep);
    showWeights(step, isZeroStep);
}

void GeneratorStepMediator::applyType(XmlElement& step) {
    const GeneratorStepType type =
        stepTypeCaptions[clip().condition_type_picker_list()->selectedIndex()].value;
    assets::IntInputField& value = *clip().step_count();
    // The rules of the new type are set before checkValue, which holds the text against them; only
    // the checked text goes into the element.
    value.signedInt = type == GeneratorStepType::STEP;
    value.numberValue = type == GeneratorStepType::PROGRESS;
    value.checkValue();
    storeField(&step, "step", value);
    setStepType(step, type);
}

void GeneratorStepMediator::showWeights(XmlElement& step, bool isZeroStep) {
    // The mediator can be given another step, so the rows of the one before are cleared first.
    clip().items_probs()->removeChildren(true);
    clip().items_count_probs()->removeChildren(true);
    for (const Ref<XmlElement>& each : step.all("ItemProb")) {
        addWeightRow<GeneratorItemProbView>(*clip().items_probs(), injector_, each);
    }
    for (const Ref<XmlElement>& each : completeCountProbs(step)) {
        const auto& row =
            addWeightRow<GeneratorItemCountProbView>(*clip().items_count_probs(), injector_, each);
        const bool matches = attributeNumber(*each, "count") >= SHORTEST_MATCH;
        row.clip().item_count_prob()->setEnabled(!(isZeroStep && matches));
    }
}

}  // namespace view::match3Editor
