#pragma once

#include <string>
#include <typeinfo>

/// "model::time::ServerTime"
std::string readableName(const std::type_info& type);
/// "ServerTime"
std::string shortName(const std::type_info& type);
