#pragma once

#include <functional>
#include <string_view>

#include "platform/core/error.h"

namespace utils {

class TemplateMatcherError : public Error {
public:
    using Error::Error;
};

/// The test of texts that a pattern stands for: "*" accepts all, "world_*" a beginning,
/// "android|ios" either of the two, anything else exactly itself. An empty pattern, or a "*" or "?"
/// elsewhere, is a `TemplateMatcherError`.
std::function<bool(std::string_view)> templateMatcher(std::string_view pattern);

}  // namespace utils
