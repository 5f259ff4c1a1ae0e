#pragma once

#include "platform/display/text_field.h"

/// A text in the style of the tools, as large as its words.
class Label final : public TextField {
public:
    explicit Label(const std::string& text = {});
};
