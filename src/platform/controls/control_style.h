#pragma once

#include <cstdint>
#include <string>

/// How controls look that come without pictures of their own, as tools use them. A changed style
/// counts for controls made afterwards.
struct ControlStyle {
    std::string font = "normal_ui";
    double fontSize = 36;
    uint32_t textColor = 0x4A3B2A;
    /// The background of inputs, rows and lists.
    uint32_t paperColor = 0xFFFDF5;
    /// Rows, buttons and boxes, and the same while they are pressed or selected.
    uint32_t boxColor = 0xE8DCC4;
    uint32_t chosenColor = 0xF5B942;
    uint32_t borderColor = 0xA08A66;
    double rowHeight = 64;

    static ControlStyle& current();
};
