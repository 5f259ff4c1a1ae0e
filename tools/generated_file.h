#pragma once

#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>

#include "platform/core/error.h"

inline std::string contentOf(const std::string& path) {
    std::ifstream file(path);
    std::stringstream content;
    content << file.rdbuf();
    if (!file) throw Error(path + ": can't be read");
    return content.str();
}

/// Writes code that a tool makes. A file that would stay the same isn't touched, so nothing that
/// includes it is compiled again.
inline void writeGenerated(const std::string& path, const std::string& content) {
    if (std::filesystem::exists(path) && contentOf(path) == content) return;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream file(path);
    file << content;
    if (!file.flush()) throw Error(path + ": can't be written");
}
