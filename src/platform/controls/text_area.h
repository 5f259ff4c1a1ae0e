#pragma once

#include <string>

#include "platform/controls/list.h"

/// A long text to read and scroll, such as a log. Adding to its end costs no more the longer it is.
class TextArea final : public List {
public:
    void init() override;

    void setText(const std::string& text);
    std::string text() const;
    /// Stays at the end if that is what one sees.
    void append(const std::string& text);

    void setFontSize(double size);
    void setColor(uint32_t rgb);

private:
    double fontSize_ = 0;
    uint32_t color_ = 0;
};
