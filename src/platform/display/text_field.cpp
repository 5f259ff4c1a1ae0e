#include "platform/display/text_field.h"

#include <cmath>
#include <limits>

#include "platform/display/fonts.h"
#include "platform/display/painter.h"
#include "platform/display/text_layout.h"

template <>
constexpr std::string_view WORDS<TextField::AutoSize>[] = {"none", "horizontal", "vertical",
                                                           "bothDirections"};

namespace {

/// How far a glow of blur 1 reaches, as a share of the font size.
constexpr double glowReach = 0.1;
/// Letters that must fit are made smaller in steps, down to this share of their size.
constexpr int scaleSteps = 64;

bool growsWide(TextField::AutoSize size) {
    return size == TextField::AutoSize::Horizontal || size == TextField::AutoSize::Both;
}
bool growsHigh(TextField::AutoSize size) {
    return size == TextField::AutoSize::Vertical || size == TextField::AutoSize::Both;
}

/// Centred lines look best when they are about as long as each other, without a last word alone.
void balance(TextLayout& layout, const std::string& text, double fontSize) {
    constexpr int steps = 6;
    const size_t count = layout.lines().size();
    if (count < 2) return;
    double tooNarrow = layout.width() / double(count), fitting = layout.width();
    for (int i = 0; i < steps; ++i) {
        const double width = (tooNarrow + fitting) / 2;
        TextLayout narrower(text, fontSize, width);
        const bool fits = narrower.lines().size() == count && narrower.wordsAreWhole();
        (fits ? fitting : tooNarrow) = width;
        if (fits) layout = std::move(narrower);
    }
}

}  // namespace

/// The laid-out text, as it follows from the letters, the font and the box.
struct TextField::Lines {
    TextLayout layout;
    double fontSize;
    double width;
    double height;
    std::vector<Point> starts;
    std::vector<TextLayout::Run> runs;
};

TextField::TextField(double width, double height, const std::string& text, const std::string& font,
                     double size, uint32_t rgb)
    : text_(text),
      font_(font),
      fontSize_(size),
      color_(rgb),
      boxWidth_(width),
      boxHeight_(height) {}

template <class T>
void TextField::change(T& member, const T& value) {
    if (member == value) return;
    member = value;
    lines_ = nullptr;
    setRequiresRedraw();
    resized();
}

void TextField::setText(const std::string& text) {
    change(text_, text);
}
void TextField::setFontSize(double size) {
    change(fontSize_, size);
}
void TextField::setHAlign(HorizontalAlign align) {
    change(hAlign_, align);
}
void TextField::setVAlign(VerticalAlign align) {
    change(vAlign_, align);
}
void TextField::setAutoSize(AutoSize autoSize) {
    change(autoSize_, autoSize);
}
void TextField::setAutoScale(bool autoScale) {
    change(autoScale_, autoScale);
}
void TextField::setWordWrap(bool wrap) {
    change(wordWrap_, wrap);
}

void TextField::setFont(const std::string& font) {
    font_ = font;
    setRequiresRedraw();
}

void TextField::setColor(uint32_t rgb) {
    color_ = rgb;
    setRequiresRedraw();
}

void TextField::setWidth(double width) {
    if (scaleX() == 0) setScaleX(1);
    change(boxWidth_, width / std::abs(scaleX()));
}

void TextField::setHeight(double height) {
    if (scaleY() == 0) setScaleY(1);
    change(boxHeight_, height / std::abs(scaleY()));
}

const TextField::Lines& TextField::lines() const {
    if (lines_) return *lines_;
    const bool wide = growsWide(autoSize_), high = growsHigh(autoSize_);
    const double longest = wide || !wordWrap_ ? std::numeric_limits<double>::infinity() : boxWidth_;
    const auto fits = [&](const TextLayout& layout) {
        return (wide || (layout.width() <= boxWidth_ && layout.wordsAreWhole())) &&
               (high || layout.height() <= boxHeight_);
    };

    TextLayout layout(text_, fontSize_, longest);
    double fontSize = fontSize_;
    if (autoScale_ && !fits(layout)) {
        int tooLarge = scaleSteps, fitting = 1;
        while (tooLarge - fitting > 1) {
            const int step = (tooLarge + fitting) / 2;
            const TextLayout smaller(text_, fontSize_ * step / scaleSteps, longest);
            (fits(smaller) ? fitting : tooLarge) = step;
        }
        fontSize = fontSize_ * fitting / scaleSteps;
        layout = TextLayout(text_, fontSize, longest);
    }
    if (hAlign_ == HorizontalAlign::Center) balance(layout, text_, fontSize);

    const double width = wide ? layout.width() : boxWidth_;
    const double height = high ? layout.height() : boxHeight_;
    // Left, centre and right put 0, 1/2 and all of the spare room before a line; so do top, centre
    // and bottom.
    const double top = (height - layout.height()) * static_cast<int>(vAlign_) / 2;
    std::vector<Point> starts;
    for (const TextLayout::Line& each : layout.lines()) {
        starts.push_back({(width - each.width) * static_cast<int>(hAlign_) / 2, top + each.y});
    }
    std::vector<TextLayout::Run> runs = layout.runs(starts);
    lines_ = std::make_shared<Lines>(
        Lines{std::move(layout), fontSize, width, height, std::move(starts), std::move(runs)});
    return *lines_;
}

Rectangle TextField::ownBounds() const {
    // Only a box that follows its text needs to know it.
    if (autoSize_ == AutoSize::None) return {0, 0, boxWidth_, boxHeight_};
    return {0, 0, lines().width, lines().height};
}

Rectangle TextField::textBounds() const {
    const Lines& lines = this->lines();
    double left = lines.starts.front().x;
    for (const Point& each : lines.starts) left = std::min(left, each.x);
    return {left, lines.starts.front().y, lines.layout.width(), lines.layout.height()};
}

Rectangle TextField::caretPlace(int letter) const {
    const Lines& lines = this->lines();
    const Point& start = lines.starts[lines.layout.lineOf(letter)];
    return {start.x + lines.layout.xOf(letter), start.y, 0, lines.layout.lineHeight()};
}

int TextField::letterAt(const Point& point) const {
    const Lines& lines = this->lines();
    size_t number = 0;
    while (number + 1 < lines.starts.size() && point.y >= lines.starts[number + 1].y) ++number;
    const TextLayout::Line& line = lines.layout.lines()[number];
    // The place behind the last letter of a line is the first one of the next line.
    const bool isLast = number + 1 == lines.starts.size();
    const int end = isLast ? line.end : std::max(line.first, line.end - 1);
    const double x = point.x - lines.starts[number].x;
    int nearest = line.first;
    for (int i = line.first; i <= end; ++i) {
        const auto distance = [&](int letter) { return std::abs(lines.layout.xOf(letter) - x); };
        if (distance(i) < distance(nearest)) nearest = i;
    }
    return nearest;
}

void TextField::render(Painter& painter) {
    if (text_.empty()) return;
    const Lines& lines = this->lines();
    const double slope = Fonts::slope() / lines.fontSize;
    const FontStyle& style = Fonts::style(font_);
    const auto write = [&](const Ink& ink) {
        for (const TextLayout::Run& each : lines.runs) {
            painter.letters(*each.picture, slope, each.letters, ink);
        }
    };
    // The glow of a letter must not lie on its neighbour.
    if (style.glowStrength > 0) {
        const double reach = std::sqrt(style.glowBlur) * glowReach * lines.fontSize;
        const double fade = reach / std::max(style.glowStrength, 1.0);
        write({style.glowColor, 1, reach - fade, fade});
    }
    write({color_});
}

std::string TextField::autoSizeWord() const {
    return wordOf(autoSize_);
}

void TextField::setAutoSizeWord(const std::string& word) {
    setAutoSize(fromWord<AutoSize>(word));
}

const PropertyTable* TextField::properties() const {
    static const PropertyTable table =
        PropertyTable(DisplayObject::properties())
            .add<&TextField::text, &TextField::setText>("text")
            .add<&TextField::color, &TextField::setColor>("color")
            .add<&TextField::fontSize, &TextField::setFontSize>("fontSize")
            .add<&TextField::font, &TextField::setFont>("fontName")
            .add<&TextField::hAlignWord, &TextField::setHAlign>("hAlign")
            .add<&TextField::vAlignWord, &TextField::setVAlign>("vAlign")
            .add<&TextField::autoSizeWord, &TextField::setAutoSizeWord>("autoSize")
            .add<&TextField::autoScale, &TextField::setAutoScale>("autoScale")
            .add<&TextField::wordWrap, &TextField::setWordWrap>("wordWrap");
    return &table;
}
