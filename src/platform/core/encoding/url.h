#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// The names and values of a query or a form, in their order.
using UrlVariables = std::vector<std::pair<std::string, std::string>>;

/// Everything but letters, digits and "-._~" as "%XX".
std::string encodeUrl(std::string_view text);
/// "name=value&name=value"
std::string encodeUrl(const UrlVariables& variables);
/// A broken "%XX" is a `DataError`.
UrlVariables decodeUrlVariables(std::string_view text);
