#pragma once

#include <string>

#include "platform/display/display_object.h"

enum class HorizontalAlign : uint8_t { Left, Center, Right };
enum class VerticalAlign : uint8_t { Top, Center, Bottom };

/// How letters of a font look. Several names share one set of glyphs and differ in their outline.
struct FontStyle {
    uint32_t outlineColor = 0;
    /// In pixels at a font size of 48; 0 is no outline.
    double outlineWidth = 0;
    /// 1 is a crisp edge; less lets it fade out like a glow.
    double outlineStrength = 0;
};

/// The fonts of the game. Letters are drawn on demand, from the first file that has them.
namespace fonts {

/// Files in the order in which they are asked for a letter. A missing file is an error.
void setFiles(const std::vector<std::string>& paths);
/// A name that was never registered draws without an outline, with one warning.
void add(const std::string& name, const FontStyle& style);

}  // namespace fonts

/// Text in a box. Sizes are right in the same frame: reading them lays the text out.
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
    /// The box grows and shrinks with the text in these directions.
    AutoSize autoSize() const { return autoSize_; }
    void setAutoSize(AutoSize autoSize);
    /// Letters shrink until the text fits its box.
    bool autoScale() const { return autoScale_; }
    void setAutoScale(bool autoScale);
    bool wordWrap() const { return wordWrap_; }
    void setWordWrap(bool wrap);

    /// The rectangle around the letters themselves, in the own space.
    Rectangle textBounds() const;
    /// Where the caret stands before the letter of that number, and the letter nearest to a point.
    Rectangle caretPlace(int letter) const;
    int letterAt(const Point& point) const;

    double width() const override;
    double height() const override;
    void setWidth(double width) override;
    void setHeight(double height) override;
    Rectangle ownBounds() const override;
    void render(Painter& painter) override;
    const PropertyTable* properties() const override;

protected:
    /// The size may have changed; layouts listen.
    virtual void layoutChanged();

private:
    struct Lines;
    const Lines& lines() const;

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
