#pragma once

#include <string>

#include "platform/controls/list.h"

/// A long text to scroll through, such as a log. A line more costs the same however many there are.
class TextArea final : public List {
public:
    void init() override;

    void setText(const std::string& text);
    std::string text() const;
    /// Writes at the end. If the end is in sight, the area scrolls along.
    void append(const std::string& text);

    void setFontSize(double size);
    void setColor(uint32_t rgb);

protected:
    void arranged() override;

private:
    void useRows();

    const Ref<ArrayList> lines_ = make<ArrayList>();
    double fontSize_ = 0;
    uint32_t color_ = 0;
    bool toEnd_ = false;
};
