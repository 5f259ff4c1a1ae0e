/*
 * Keeps one parsed patterns document in memory, finds patterns in it by id and builds the elements
 * that a new pattern starts with. Loading replaces the whole tree, so a pointer from an earlier
 * lookup must not be kept across it. The default elements are built apart from the document, and
 * the caller has to append them.
 */
#include "editor/view/match3Editor/helpers/generatorPatterns/editor_generator_patterns_info.h"

#include <array>

#include "editor/view/match3Editor/helpers/generatorPatterns/generator_steps.h"
#include "editor/view/match3Editor/helpers/xml_numbers.h"
#include "match3/field/kinds.h"

namespace view::match3Editor {

XmlElement* EditorGeneratorPatternsInfo::getGeneratorPatternByID(int id) const {
    if (!document_) return nullptr;
    for (const Ref<XmlElement>& each : document_->all("Generator")) {
        if (idOf(*each) == id) return each.get();
    }
    return nullptr;
}

void EditorGeneratorPatternsInfo::loadFromXMLString(std::string_view text) {
    const Ref<XmlElement> parsed = XmlElement::parse(text);
    // Parsing is done before this assignment, so a throw leaves the old document in place. A null
    // result becomes an empty root, which still makes isLoaded() true.
    document_ = parsed ? parsed : getRootXML();
}

Ref<GeneratorPatternAssetList> EditorGeneratorPatternsInfo::generatorPatternAssetList() const {
    return root_->read<GeneratorPatternAssetList>(fileName, *document_);
}

Ref<XmlElement> EditorGeneratorPatternsInfo::getDefaultGeneratorPattern(int id) {
    const auto pattern = make<XmlElement>("Generator");
    pattern->setAttribute("type", std::string(nameOf(GameGeneratorType::PROBABILITIES)));
    pattern->setAttribute("id", std::to_string(id));
    pattern->append(getDefaultGeneratorStep(true));
    pattern->append(getDefaultGeneratorStep(false));
    return pattern;
}

Ref<XmlElement> EditorGeneratorPatternsInfo::getDefaultGeneratorStep(bool first) {
    const auto step = make<XmlElement>("Probs");
    step->setAttribute("step", first ? "0" : "1");
    setStepType(*step, GeneratorStepType::STEP);
    for (const GameItemType each : realItems) {
        step->append("ItemProb").attributes = {{"item", std::string(nameOf(each))},
                                               {"prob", "100"}};
    }
    using Weights = std::array<int, maxItemCount>;
    int count = 0;
    // Entries left out of a list are zero: the first step gets 40, 60, 0, 0, 0, 0, 0 for the
    // counts 1 to 7, the second 60, 35, 5, 0, 0, 0, 0.
    for (const int weight : first ? Weights{40, 60} : Weights{60, 35, 5}) {
        appendCountProb(*step, ++count, weight);
    }
    return step;
}

}  // namespace view::match3Editor
