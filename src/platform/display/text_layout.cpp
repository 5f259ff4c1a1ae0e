/*
 * Decodes a UTF-8 text into letters and breaks them into lines that fit a given width. The
 * constructor fills letters_ and calls breakLines, which places each letter relative to the start
 * of its line and hands finished ranges to addLine; lineOf, xOf and runs only read the result.
 * Lines refer to letters by number, follow one another without gaps and together cover the whole
 * text. There is at least one line, even for an empty text.
 */
#include "platform/display/text_layout.h"

#include <algorithm>
#include <string_view>

#include "platform/core/encoding/utf8.h"
#include "platform/display/fonts.h"

namespace {

/// Between two lines, whatever the font size.
constexpr double leading = 10;

bool isBlank(char32_t letter) {
    return letter == ' ' || letter == '\t' || letter == '\n' || letter == 0x3000;
}

/// Signs that need no blanks between their words. Korean isn't among them.
bool isWide(char32_t letter) {
    const bool korean = letter >= 0x3130 && letter < 0x3190;
    return (letter >= 0x2E80 && letter < 0xA000 && !korean) ||
           (letter >= 0xF900 && letter < 0xFB00) || (letter >= 0xFF00 && letter < 0xFFF0);
}

bool isOneOf(std::u32string_view letters, char32_t letter) {
    return letters.find(letter) != letters.npos;
}

bool canBreakBetween(char32_t before, char32_t after) {
    constexpr std::u32string_view neverFirst =
        U"!%),.:;?]}"
        U"»’”…‥、。，．・：；？！）］｝」』】〕〉》々ーゝゞぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ"
        U"ヵヶ";
    constexpr std::u32string_view neverLast = U"([{«‘“（［｛「『【〔〈《";
    if (isBlank(after)) return false;  // it stays at the end of its line, where nobody sees it
    if (isBlank(before)) return true;
    // A hyphen holds on to a digit behind it: "-5" stays together, while "well-known" may break
    // after the hyphen.
    if (before == '-') return !(after >= '0' && after <= '9');
    return (isWide(before) || isWide(after)) && !isOneOf(neverFirst, after) &&
           !isOneOf(neverLast, before);
}

}  // namespace

TextLayout::TextLayout(const std::string& text, double fontSize, double longestLine)
    : fontSize_(fontSize), lineHeight_(Fonts::lineHeight() * fontSize) {
    std::string_view rest = text;
    while (!rest.empty()) {
        char32_t letter = takeCharacter(rest);
        // A lone carriage return counts as a newline, since breakLines ends lines only at '\n'.
        if (letter == '\r' && !rest.starts_with('\n')) letter = '\n';
        letters_.push_back({letter, 0, 0});
    }
    breakLines(longestLine);
}

void TextLayout::breakLines(double longest) {
    const int count = numLetters();
    const auto at = [this](int i) -> Placed& { return letters_[static_cast<size_t>(i)]; };
    int first = 0;
    int lastBreak = 0;  // where a line could begin
    double x = 0;
    for (int i = 0; i < count; ++i) {
        Placed& placed = at(i);
        placed.x = x;
        x += placed.letter == '\n' ? 0 : Fonts::glyph(placed.letter).advance * fontSize_;
        placed.end = x;
        if (i > first && canBreakBetween(at(i - 1).letter, placed.letter)) lastBreak = i;

        // Blanks may stick out beyond the edge, and the first letter of a line stays even if it
        // alone is too wide. So every line cut here holds at least one letter, and the loop always
        // gets on. The tiny margin absorbs rounding in the summed advances.
        const bool tooLong = x > longest + 1e-6 && i > first && !isBlank(placed.letter);
        if (!tooLong && placed.letter != '\n') continue;
        int end = i + 1;
        if (tooLong) {
            // There was no place to break since the line began, so the word is cut in front of
            // this letter.
            if (lastBreak == first) wordsAreWhole_ = false;
            end = lastBreak > first ? lastBreak : i;
        }
        addLine(first, end);
        first = lastBreak = end;
        // Goes back to the break, because the letters behind it were placed on the old line. With
        // letters 10 wide and a limit of 50, "abc defg" gets too long at "e" (60); the line ends
        // before "d", which is then placed anew at 0.
        i = end - 1;
        x = 0;
    }
    // Also runs for an empty text and after a final newline, where it adds an empty line;
    // lines_.back() relies on that.
    addLine(first, count);

    // An empty line at the end is a place to write on, but takes no room.
    const size_t shown = lines_.size() - (lines_.size() > 1 && first == count ? 1 : 0);
    // With a lineHeight_ of 20, "a\nb" is 20 + 10 + 20 = 50 high, but "a\n" only 20.
    height_ = lines_[shown - 1].y + lineHeight_;
    for (const Line& each : lines_) width_ = std::max(width_, each.width);
}

void TextLayout::addLine(int first, int end) {
    double width = 0;
    for (int i = first; i < end; ++i) {
        const Placed& placed = letters_[static_cast<size_t>(i)];
        if (!isBlank(placed.letter)) width = placed.end;
    }
    lines_.push_back(
        {first, end, width, static_cast<double>(lines_.size()) * (lineHeight_ + leading)});
}

size_t TextLayout::lineOf(int letter) const {
    const auto behind = std::ranges::upper_bound(lines_, letter, {}, &Line::first);
    return static_cast<size_t>(std::max<ptrdiff_t>(behind - lines_.begin(), 1) - 1);
}

double TextLayout::xOf(int letter) const {
    if (letter < numLetters()) return letters_[static_cast<size_t>(std::max(letter, 0))].x;
    const Line& last = lines_.back();
    return last.first == last.end ? 0 : letters_.back().end;
}

std::vector<TextLayout::Run> TextLayout::runs(const std::vector<Point>& lineStarts) const {
    std::vector<Run> runs;
    for (size_t i = 0; i < lines_.size(); ++i) {
        // There must be an entry in lineStarts for each line. Its y is the top of the line;
        // Line::y isn't added here.
        const double baseline = lineStarts[i].y + Fonts::baseline() * fontSize_;
        for (int number = lines_[i].first; number < lines_[i].end; ++number) {
            const Placed& placed = letters_[static_cast<size_t>(number)];
            if (placed.letter == '\n') continue;
            const Glyph& glyph = Fonts::glyph(placed.letter);
            if (!glyph.picture) continue;
            auto run = std::ranges::find(runs, glyph.picture,
                                         [](const Run& each) { return each.picture.get(); });
            // Keeps one run for each picture, in the order in which the text first needs them.
            if (run == runs.end()) run = runs.insert(run, {glyph.picture, {}});
            run->letters.push_back({{lineStarts[i].x + placed.x + glyph.place.x * fontSize_,
                                     baseline + glyph.place.y * fontSize_,
                                     glyph.place.width * fontSize_, glyph.place.height * fontSize_},
                                    glyph.source});
        }
    }
    return runs;
}
