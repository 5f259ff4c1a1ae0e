/*
 * Builds a predicate from a pattern by choosing among accepting everything, trying alternatives,
 * comparing exactly and comparing a beginning. Alternatives are built recursively, so a bad one
 * throws while the predicate is made, not when it runs.
 */
#include "utils/template/template_matcher.h"

#include <algorithm>
#include <vector>

#include "utils/functional/converters.h"
#include "utils/text/format.h"

namespace utils {

std::function<bool(std::string_view)> templateMatcher(std::string_view pattern) {
    if (pattern.empty()) throw TemplateMatcherError("can't match empty template");
    if (pattern == "*") return True;
    if (pattern.find('|') != std::string_view::npos) {
        std::vector<std::function<bool(std::string_view)>> tests;
        for (const std::string& each : StringSplit("|")(pattern)) {
            tests.push_back(templateMatcher(each));
        }
        return [tests](std::string_view text) {
            return std::ranges::any_of(tests, [text](const auto& test) { return test(text); });
        };
    }
    const size_t wildcard = pattern.find_first_of("*?");
    if (wildcard == std::string_view::npos) {
        return
            [expected = std::string(pattern)](std::string_view text) { return text == expected; };
    }
    // In "world_*" the first wildcard is at 6, the last index, and passes; in "a*b" it is at 1
    // instead of 2 and throws.
    if (wildcard != pattern.size() - 1 || pattern.ends_with('?')) {
        throw TemplateMatcherError(format("Template <%s> is not supported", pattern));
    }
    // The predicate owns its copy, since it may outlive the viewed pattern.
    return [beginning = std::string(pattern.substr(0, wildcard))](std::string_view text) {
        return text.starts_with(beginning);
    };
}

}  // namespace utils
