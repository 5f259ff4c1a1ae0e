#pragma once

#include <memory>
#include <string>

#include "platform/display/display_object.h"
#include "platform/display/words.h"

/// Text in a box, in one of the `Fonts`. Sizes are right in the same frame: reading them lays the
/// text out.
class TextField : public DisplayObject {
public:
    enum class AutoSize : uint8_t { None, Horizontal, Vertical, Both };

    TextField(double width, double height, const std::string& text = {},
              const std::string& font = "basic", double size = 46, uint32_t rgb = 0xFFFFFF);

    const std::string& text() const { return text_; }
    virtual void setText(const std::string& text);
    const std::string& font() const { return font_; }
    void setFont(const std::string& font);
    double fontSize() const { return fontSize_; }
    void setFontSize(double size);
    uint32_t color() const { return color_; }
    void setColor(uint32_t rgb);
    HorizontalAlign hAlign() const { return hAlign_; }
    void setHAlign(HorizontalAlign align);
    VerticalAlign vAlign() const { return vAlign_; }
    void setVAlign(VerticalAlign align);
    /// The box grows and shrinks with the text in these directions. A text that makes its box wider
    /// has no need to break its lines.
    AutoSize autoSize() const { return autoSize_; }
    void setAutoSize(AutoSize autoSize);
    /// Letters shrink until the text fits its box.
    bool autoScale() const { return autoScale_; }
    void setAutoScale(bool autoScale);
    bool wordWrap() const { return wordWrap_; }
    void setWordWrap(bool wrap);

    /// The rectangle around the lines themselves, in the own space.
    Rectangle textBounds() const;
    /// Letters count as characters. Where the caret stands before one of them, and the place for it
    /// that is nearest to a point.
    Rectangle caretPlace(int letter) const;
    int letterAt(const Point& point) const;

    /// Sets the box. Letters keep their size.
    void setWidth(double width) override;
    void setHeight(double height) override;
    Rectangle ownBounds() const override;
    void render(Painter& painter) override;
    const PropertyTable* properties() const override;

private:
    // The settings by the words that layouts write.
    std::string hAlignWord() const { return wordOf(hAlign_); }
    std::string vAlignWord() const { return wordOf(vAlign_); }
    std::string autoSizeWord() const;
    void setAutoSizeWord(const std::string& word);

    struct Lines;
    const Lines& lines() const;
    template <class T>
    void change(T& member, const T& value);

    std::string text_;
    std::string font_;
    double fontSize_;
    uint32_t color_;
    double boxWidth_;
    double boxHeight_;
    HorizontalAlign hAlign_ = HorizontalAlign::Center;
    VerticalAlign vAlign_ = VerticalAlign::Center;
    AutoSize autoSize_ = AutoSize::None;
    bool autoScale_ = false;
    bool wordWrap_ = true;
    mutable std::shared_ptr<const Lines> lines_;
};
