/*
 * Edits one line of text. text_ holds what is decided, while caret_ and anchor_ count letters in
 * it and are equal when nothing is selected. Typing, pasting and erasing go through write(), which
 * replaces the selection and passes the whole text to setText(), where the filter and the limit
 * apply and the change is sent. The undecided text in composed_ is only mixed in for display by
 * showText(). arrange() then places or scrolls the text, and renderContent() draws the selection,
 * the text and the caret on top of each other.
 */
#include "platform/controls/input_field.h"

#include <algorithm>
#include <cmath>

#include "platform/controls/control_style.h"
#include "platform/core/encoding/utf8.h"
#include "platform/display/painter.h"
#include "platform/display/stage.h"
#include "platform/system/input.h"
#include "platform/system/machine.h"

namespace {

constexpr double FIELD_MARGIN = 14;
constexpr double CARET_WIDTH = 4;
/// How long the caret takes to blink once: it is visible for one half, hidden for the other.
constexpr double BLINK_SECONDS = 1;

// Counts characters, not bytes: "é1" has three bytes in UTF-8 but a length of 2.
int lengthOf(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) takeCharacter(text);
    return count;
}

/// Where a letter begins, in bytes.
size_t byteOf(std::string_view text, int letter) {
    // In "é1" letter 1 begins at byte 2. Zero or less gives 0, and a letter past the end gives the
    // size of the text, so the result always fits substr() and insert().
    std::string_view rest = text;
    while (letter-- > 0 && !rest.empty()) takeCharacter(rest);
    return text.size() - rest.size();
}

std::string asOneLine(std::string text) {
    // Going first, this turns "\r\n" into one blank rather than two.
    std::erase(text, '\r');
    std::ranges::replace(text, '\n', ' ');
    std::ranges::replace(text, '\t', ' ');
    return text;
}

}  // namespace

InputField::InputField(double width, double height) {
    const ControlStyle& style = ControlStyle::current();
    field_ = make<TextField>(0, 0, "", style.font, style.fontSize, style.textColor);
    field_->setAutoSize(TextField::AutoSize::Horizontal);
    prompt_ = make<TextField>(0, 0, "", style.font, style.fontSize, style.textColor);
    prompt_->setAlpha(0.5);
    prompt_->setAutoSize(TextField::AutoSize::Horizontal);
    // Never becomes a child: it only serves renderContent() as the mask and keepCaretInSight() as
    // the width.
    window_ = make<Quad>(1, 1);
    setWidth(width);
    setHeight(height);
}

void InputField::init() {
    setBackgroundSkin(make<Quad>(1, 1, ControlStyle::current().paperColor));
    addChild(prompt_);
    addChild(field_);
    using Type = DisplayEvent::Type;
    on<TouchEvent>(this, [this](TouchEvent& event) { touched(event); });
    on<KeyEvent>(this, [this](KeyEvent& event) { keyPressed(event.input); });
    on<TextEvent>(this, [this](TextEvent& event) { typed(event.input); });
    // Undecided text is dropped with the focus, and the selection shrinks to the caret.
    on(Type::FocusOut, this, [this] {
        composed_.clear();
        anchor_ = caret_;
        showText();
    });
    on(Type::EnterFrame, this, [this](DisplayEvent& event) {
        if (!focused()) return;
        // A redraw is asked for only in the frame where the caret appears or vanishes, not in each
        // one.
        const bool before = caretShows();
        seconds_ += event.data.toNumber();
        if (caretShows() != before) setRequiresRedraw();
    });
}

// ---- The text.

int InputField::length() const {
    return lengthOf(text_);
}

void InputField::setText(const std::string& text) {
    // The limit comes after the filter, so it counts the letters that the filter left.
    std::string fitting = filtered(asOneLine(text));
    if (maxLength_ > 0) fitting.resize(byteOf(fitting, maxLength_));
    // An equal text sends nothing and doesn't refresh the display either. Callers that changed the
    // caret or composed_ have to call showText() themselves.
    if (fitting == text_) return;
    text_ = std::move(fitting);
    // Both ends must lie within the new text, and the display must be up to date, before listeners
    // run, since they may read the caret or set another text.
    caret_ = std::min(caret_, length());
    anchor_ = std::min(anchor_, length());
    showText();
    Turn turn;
    dispatch(DisplayEvent::Type::Change);
    changed.dispatch(*this);
}

void InputField::write(const std::string& text) {
    if (!editable_) return;
    const int from = std::min(caret_, anchor_), to = std::max(caret_, anchor_);
    std::string fitting = asOneLine(text);
    if (maxLength_ > 0) {
        // What is selected makes room: with a limit of 10, 9 letters and 2 of them selected, 10 -
        // (9 - 2) = 3 letters fit.
        const int room = std::max(maxLength_ - (length() - (to - from)), 0);
        fitting.resize(byteOf(fitting, room));
    }
    const size_t begin = byteOf(text_, from), end = byteOf(text_, to);
    // The filter sees the whole text, not just the new piece, so it can judge by what stands
    // around it. setText() filters the result once more, so an override of filtered() has to leave
    // its own results unchanged.
    const std::string whole = filtered(text_.substr(0, begin) + fitting + text_.substr(end));
    // The caret is counted from the end, as the filter may have dropped letters. "X" written at 2
    // in "abcd" gives 5 - (4 - 2) = 3; if the filter refuses it, 4 - 2 = 2 leaves the caret in
    // place. length() must still be that of the old text here.
    caret_ = anchor_ = std::max(lengthOf(whole) - (length() - to), 0);
    seconds_ = 0;
    setText(whole);
    // Needed where setText() found the text unchanged but the caret or the selection moved.
    showText();
}

void InputField::setMaxLength(int letters) {
    maxLength_ = letters;
    // Cuts a text that is already too long at once, and sends the change: "hello" becomes "hel" at
    // 3.
    setText(text_);
}

void InputField::setEditable(bool editable) {
    editable_ = editable;
    showText();
}

void InputField::setEnabled(bool enabled) {
    LayoutGroup::setEnabled(enabled);
    field_->setAlpha(enabled ? 1 : 0.5);
    // setFocus() refuses a disabled field, so a touch can't bring the focus back.
    if (!enabled) clearFocus();
}

// ---- The selection.

void InputField::select(int from, int to) {
    // `from` is the end that stays and `to` the one with the caret, so select(5, 2) selects the
    // same letters as select(2, 5) but leaves the caret at 2.
    anchor_ = std::clamp(from, 0, length());
    caret_ = std::clamp(to, 0, length());
    seconds_ = 0;
    showText();
}

std::string InputField::selectedText() const {
    const size_t begin = byteOf(text_, std::min(caret_, anchor_));
    return text_.substr(begin, byteOf(text_, std::max(caret_, anchor_)) - begin);
}

void InputField::moveCaret(int letter, bool selecting) {
    // Without `selecting` both ends land on the same letter, which ends the selection.
    select(selecting ? anchor_ : std::clamp(letter, 0, length()), letter);
}

// ---- What the player does.

bool InputField::focused() const {
    return stage() && stage()->focus() == this;
}

void InputField::setFocus() {
    if (stage() && enabled()) stage()->setFocus(this);
}

void InputField::clearFocus() {
    if (focused()) stage()->setFocus(nullptr);
}

void InputField::touched(const TouchEvent& event) {
    if (const Touch* began = event.touch(this, Touch::Phase::Began)) {
        // Only this finger drags the selection from now on; a later one that touches the field
        // takes over.
        touch_ = began->id;
        setFocus();
        if (began->tapCount == 2) {
            selectAll();
        } else {
            // Asked in the coordinates of field_, which moves when a long text scrolls.
            moveCaret(field_->letterAt(began->location(*field_)), false);
        }
        return;
    }
    for (const Touch& each : event.touches) {
        if (each.id != touch_) continue;
        if (each.phase == Touch::Phase::Moved) {
            moveCaret(field_->letterAt(each.location(*field_)), true);
        } else if (each.phase == Touch::Phase::Ended) {
            touch_ = -1;
        }
    }
}

void InputField::typed(const TextInput& input) {
    // Emptied before write() is called, so that a decided text doesn't show twice.
    composed_ = input.composing && editable_ ? asOneLine(input.text) : "";
    if (input.composing) {
        // The first undecided letters already replace what is selected, as a typed letter would.
        if (caret_ != anchor_) write("");
        showText();
    } else {
        write(input.text);
    }
}

void InputField::keyPressed(KeyInput& input) {
    // Keys belong to the input method until the text that it composes is decided.
    if (!composed_.empty()) return;
    const bool selected = caret_ != anchor_;
    const auto move = [&](int letter) { moveCaret(letter, input.shift); };
    const auto erase = [&](int other) {
        // Without a selection the neighbouring letter is selected first and then written over with
        // nothing. Backspace at 0 is clamped to 0, so there is nothing to remove.
        if (!selected) anchor_ = std::clamp(other, 0, length());
        write("");
    };
    switch (input.key) {
        case Key::Left:
            // With a selection and no Shift the caret jumps to its near end: of letters 2 to 5,
            // Left goes to 2 and Right to 5.
            return move(selected && !input.shift ? std::min(caret_, anchor_) : caret_ - 1);
        case Key::Right:
            return move(selected && !input.shift ? std::max(caret_, anchor_) : caret_ + 1);
        case Key::Home:
            return move(0);
        case Key::End:
            return move(length());
        case Key::Backspace:
            return erase(caret_ - 1);
        case Key::Delete:
            return erase(caret_ + 1);
        case Key::Enter:
            return dispatch(DisplayEvent::Type::Enter);
        default:
            break;
    }
    if (!input.control) return;
    if (input.character == 'a') selectAll();
    // Without a selection the clipboard keeps what it has. In a field that isn't editable, X only
    // copies, since write() does nothing there.
    if ((input.character == 'c' || input.character == 'x') && selected) {
        machine::setClipboardText(selectedText());
        if (input.character == 'x') write("");
    }
    if (input.character == 'v') write(machine::clipboardText());
}

// ---- What one sees.

void InputField::setFontSize(double size) {
    field_->setFontSize(size);
    prompt_->setFontSize(size);
}

void InputField::setFont(const std::string& font) {
    field_->setFont(font);
    prompt_->setFont(font);
}

void InputField::setHorizontalAlign(HorizontalAlign align) {
    align_ = align;
    invalidate();
}

void InputField::showText() {
    std::string shown = text_;
    shown.insert(byteOf(text_, caret_), composed_);
    field_->setText(shown);
    // Undecided text hides the prompt, too, although text_ may still be empty.
    prompt_->setVisible(shown.empty());
    setRequiresRedraw();
    invalidate();
}

Layout::Result InputField::arrange(const ViewPort& port) {
    const double width = port.widthFor(0), height = port.heightFor(0);
    window_->setWidth(width);
    window_->setHeight(height);
    const double room = width - 2 * FIELD_MARGIN;
    for (TextField* each : {prompt_.get(), field_.get()}) {
        each->setHeight(height);
        const double left = room - each->width();
        // A width of 400 leaves a room of 372; a text of 172 with an align value of 1 gets x = 14
        // + 200 * 1 / 2 = 114. A text wider than the room keeps its place here and is scrolled
        // below.
        if (left >= 0) each->setX(FIELD_MARGIN + left * static_cast<int>(align_) / 2);
    }
    if (field_->width() > room) keepCaretInSight();
    return {width, height, width, height};
}

/// Moves a text that is too long for the field.
void InputField::keepCaretInSight() {
    // Works only for a text wider than the room and after window_ got its width; otherwise the
    // bounds of the clamp would be reversed.
    const double right = window_->width() - FIELD_MARGIN;
    const double caret = field_->caretPlace(caret_ + lengthOf(composed_)).x;
    double x = std::clamp(field_->x(), right - field_->width(), FIELD_MARGIN);
    // In a field of 400, a text of 500 with its caret at 450 moves from 14 to 386 - 450 = -64,
    // which puts the caret at the right margin. Back at letter 0, the next line returns it to 14.
    // In between, the text stays where it is.
    x = std::min(x, right - caret);
    field_->setX(std::max(x, FIELD_MARGIN - caret));
}

bool InputField::caretShows() const {
    // Visible at 1.25 seconds, hidden at 1.75. Setting seconds_ to 0 shows the caret at once after
    // it moved.
    return focused() && editable_ && std::fmod(seconds_, BLINK_SECONDS) < BLINK_SECONDS / 2;
}

void InputField::renderContent(Painter& painter) {
    // Keeps a scrolled text within the field. It has to be popped at the end, so no return may
    // come in between.
    painter.pushMask(*window_, window_->transform());
    const auto place = [this](int letter) {
        Rectangle at = field_->caretPlace(letter);
        at.x += field_->x();
        return at;
    };
    // Drawn before the children, or it would cover the letters.
    if (caret_ != anchor_) {
        const Rectangle from = place(std::min(caret_, anchor_));
        const double width = place(std::max(caret_, anchor_)).x - from.x;
        painter.picture(nullptr, {from.x, from.y, width, from.height},
                        ControlStyle::current().chosenColor);
    }
    LayoutGroup::renderContent(painter);
    // caret_ stays before the undecided text while the caret is drawn behind it.
    const int end = caret_ + lengthOf(composed_);
    if (!composed_.empty()) {
        const Rectangle from = place(caret_), to = place(end);
        painter.picture(nullptr, {from.x, from.bottom() - CARET_WIDTH, to.x - from.x, CARET_WIDTH},
                        color());
    }
    if (caretShows()) {
        const Rectangle at = place(end);
        painter.picture(nullptr, {at.x - CARET_WIDTH / 2, at.y, CARET_WIDTH, at.height}, color());
    }
    painter.popMask();
}

// ---- By name.

const SignalTable* InputField::signals() const {
    // Made once and shared by all fields, since entries refer to members, not to objects.
    static const SignalTable table = SignalTable().add<&InputField::changed>("changed");
    return &table;
}

const PropertyTable* InputField::properties() const {
    using T = InputField;
    static const PropertyTable table = PropertyTable(LayoutGroup::properties())
                                           .add<&T::text, &T::setText>("text")
                                           .add<&T::maxLength, &T::setMaxLength>("maxLength")
                                           .add<&T::editable, &T::setEditable>("editable")
                                           .add<&T::fontSize, &T::setFontSize>("fontSize")
                                           .add<&T::font, &T::setFont>("fontName")
                                           .add<&T::color, &T::setColor>("color");
    return &table;
}
