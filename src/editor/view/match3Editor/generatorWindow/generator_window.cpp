/*
 * Shows the patterns of a level as two comma-separated lists, ids and attempts, which belong
 * together by position. The lists are remembered as shown, and confirming compares the fields with
 * them. Only a changed pair is checked and written to the level; a failed check warns and leaves
 * the window open.
 */
#include "editor/view/match3Editor/generatorWindow/generator_window.h"

#include <sstream>

#include "editor/view/match3Editor/helpers/xml_numbers.h"

namespace view::match3Editor {
namespace {

void showNumberList(assets::IntInputField& field, const std::vector<int>& numbers) {
    std::string text;
    // The numbers 7 and 11 give "7,11"; no numbers give an empty text.
    for (const int each : numbers) text += (text.empty() ? "" : ",") + std::to_string(each);
    field.commaAllowed = true;
    field.setText(text);
}

std::vector<int> readNumberList(const InputField& field) {
    std::vector<int> numbers;
    std::istringstream text(field.text());
    for (std::string piece; std::getline(text, piece, ',');) {
        // Empty pieces are skipped, so "7,,11," reads as 7 and 11, and a stray comma doesn't count
        // as a change.
        if (!piece.empty()) numbers.push_back(wholeNumberIn(piece));
    }
    return numbers;
}

}  // namespace

void GeneratorWindowMediator::init() {
    for (const Ref<XmlElement>& each : view_->subject()->generatorPatternsXMLList()) {
        ids_.push_back(idOf(*each));
        // A count below 1 is shown and remembered as 1, so the correction alone doesn't make
        // confirm write anything.
        attempts_.push_back(std::max(wholeNumberIn(attributeText(*each, "attemptCount")), 1));
    }
    showNumberList(*view_->clip().level_generator_patterns(), ids_);
    showNumberList(*view_->clip().level_generator_patterns_attempts_count(), attempts_);
    view_->clip().button_confirm()->clicked.add(this, [this] { confirm(); });
}

void GeneratorWindowMediator::confirm() {
    const auto ids = readNumberList(*view_->clip().level_generator_patterns());
    const auto attempts = readNumberList(*view_->clip().level_generator_patterns_attempts_count());
    // Untouched lists close the window without any check. The level then keeps its entries as they
    // are, and also a generator of its own, which setGeneratorPatterns would remove.
    if (ids != ids_ || attempts != attempts_) {
        for (const int id : ids) {
            if (patterns_->getGeneratorPatternByID(id)) continue;
            return warn_->call({format("Шаблон ID='%s' не найден!", id)});
        }
        // write takes the attempts by the index of the id, so the lists must be equally long: ids
        // "7,11" with attempts "3" are refused.
        if (ids.size() != attempts.size()) {
            return warn_->call(
                {"Количество шаблонов не совпадает с количеством перечисленных для них попыток!"});
        }
        write(ids, attempts);
    }
    view_->close(WindowResult::SUCCESS);
}

void GeneratorWindowMediator::write(const std::vector<int>& ids, const std::vector<int>& attempts) {
    XmlElement::List entries;
    for (size_t rank = 0; rank < ids.size(); ++rank) {
        // Each entry starts from the default pattern, and nothing is carried over from the entry
        // it replaces.
        XmlElement& entry = *entries.emplace_back(EditorLevelInfo::getDefaultGeneratorPattern());
        entry.setAttribute("id", std::to_string(ids[rank]));
        entry.setAttribute("attemptCount", std::to_string(attempts[rank]));
    }
    // Goes first, since EditorState answers it by saving the level for undo.
    beforeChange_->call();
    view_->subject()->setGeneratorPatterns(entries);
}

}  // namespace view::match3Editor
