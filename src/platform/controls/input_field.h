#pragma once

#include <string>

#include "platform/controls/layout_group.h"
#include "platform/display/text_field.h"

struct KeyInput;

/// A line that the player writes. A touch gives it the focus and places the caret, a second tap
/// selects all. Dragging, Shift with the arrow keys and Control-A select, too; Control-C, -X and -V
/// use the clipboard. What an input method has not decided yet stands at the caret, but doesn't
/// count.
///
/// Events: `Change` for each new text, `Enter`, `FocusIn` and `FocusOut`. Letters count as
/// characters.
class InputField : public LayoutGroup {
public:
    explicit InputField(double width = 400, double height = 70);
    void init() override;

    const std::string& text() const { return text_; }
    /// A longer text than allowed is cut. Line breaks become blanks.
    virtual void setText(const std::string& text);
    /// What it reads while it is empty.
    void setPrompt(const std::string& prompt);
    /// The most letters that it takes; 0 is no limit.
    int maxLength() const { return maxLength_; }
    void setMaxLength(int letters);
    /// A text that isn't editable can still be selected and copied.
    bool editable() const { return editable_; }
    void setEditable(bool editable);
    void setEnabled(bool enabled) override;

    const std::string& font() const { return field_->font(); }
    void setFont(const std::string& font);
    double fontSize() const { return field_->fontSize(); }
    void setFontSize(double size);
    uint32_t color() const { return field_->color(); }
    void setColor(uint32_t rgb);
    void setHAlign(HorizontalAlign align);

    bool focused() const;
    void setFocus();
    void clearFocus();

    /// The caret stands before this letter, at the end of what is selected.
    int caret() const { return caret_; }
    int selectionStart() const { return std::min(anchor_, caret_); }
    int selectionEnd() const { return std::max(anchor_, caret_); }
    void select(int from, int to);
    void selectAll();
    std::string selectedText() const;
    /// Writes at the caret, in place of what is selected.
    void insert(const std::string& text);

    void render(Painter& painter) override;
    const PropertyTable* properties() const override;

protected:
    Layout::Result arrange(const ViewPort& port) override;
    /// The player has changed the text; `Change` is sent after it.
    virtual void textEdited() {}

private:
    void touched(const TouchEvent& event);
    void keyPressed(KeyInput& input);
    void typed(const std::string& text, bool composing);
    void replace(int from, int to, const std::string& text);
    void moveCaret(int letter, bool selecting);
    void show();
    int length() const;

    std::string text_;
    std::string composed_;
    std::string prompt_;
    int caret_ = 0;
    int anchor_ = 0;
    int maxLength_ = 0;
    bool editable_ = true;
    int touch_ = -1;
    double blinkStart_ = 0;
    double scroll_ = 0;
    Ref<TextField> field_;
    Ref<TextField> promptField_;
};
