#pragma once

#include <string>

#include "platform/controls/clip_binding.h"
#include "platform/controls/layout_group.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"

struct KeyInput;
struct TextInput;

/// A line that the player writes. A touch gives it the focus and places the caret, a double tap
/// selects all. Dragging, Shift with the arrow keys and Control-A select, too; Control-C, -X and -V
/// copy, cut and paste. What an input method has not decided yet is shown, but isn't part of the
/// text.
///
/// Events: `Change` for each new text, `Enter`, `FocusIn` and `FocusOut`. Letters count as
/// characters.
class InputField : public LayoutGroup, public ISignalSource {
public:
    explicit InputField(double width = 400, double height = 70);
    void init() override;

    const std::string& text() const { return text_; }
    /// Line breaks become blanks, and what is too long is cut.
    void setText(const std::string& text);
    /// The text that is shown while the field is empty.
    void setPrompt(const std::string& prompt) { prompt_->setText(prompt); }
    /// The most letters that it takes; 0 is no limit.
    int maxLength() const { return maxLength_; }
    void setMaxLength(int letters);
    /// Whether the player can change the text. Otherwise it can only be selected and copied.
    bool editable() const { return editable_; }
    void setEditable(bool editable);
    void setEnabled(bool enabled) override;

    double fontSize() const { return field_->fontSize(); }
    void setFontSize(double size);
    const std::string& font() const { return field_->font(); }
    void setFont(const std::string& font);
    uint32_t color() const { return field_->color(); }
    void setColor(uint32_t rgb) { field_->setColor(rgb); }
    void setHorizontalAlign(HorizontalAlign align);

    bool focused() const;
    void setFocus();
    void clearFocus();

    /// The caret stands before this letter; it is one end of what is selected.
    int caret() const { return caret_; }
    std::string selectedText() const;
    void select(int from, int to);
    void selectAll() { select(0, length()); }

    /// Sent with `Change`.
    Signal<InputField&> changed;
    const SignalTable* signals() const override;
    const PropertyTable* properties() const override;

protected:
    /// The text that the field takes in place of one that the player or the code gives it.
    virtual std::string filtered(std::string text) const { return text; }

    Layout::Result arrange(const ViewPort& port) override;
    void renderContent(Painter& painter) override;

private:
    void touched(const TouchEvent& event);
    void keyPressed(KeyInput& input);
    void typed(const TextInput& input);
    /// Writes in place of what is selected.
    void write(const std::string& text);
    void moveCaret(int letter, bool selecting);
    void showText();
    void keepCaretInSight();
    bool caretShows() const;
    int length() const;

    std::string text_;
    std::string composed_;
    int caret_ = 0;
    int anchor_ = 0;
    int maxLength_ = 0;
    bool editable_ = true;
    int touch_ = -1;
    double seconds_ = 0;  // since the caret last moved
    HorizontalAlign align_ = HorizontalAlign::Left;
    Ref<TextField> field_;
    Ref<TextField> prompt_;
    Ref<Quad> window_;
};
