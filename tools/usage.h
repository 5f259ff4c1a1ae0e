#pragma once

#include <iostream>
#include <string>
#include <string_view>

/// Tells how a tool is used when its command line is "--help" alone.
inline bool answersHelp(int count, char** arguments, const std::string& usage) {
    if (count != 2 || std::string_view(arguments[1]) != "--help") return false;
    std::cout << usage;
    return true;
}
