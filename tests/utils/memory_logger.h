#pragma once

#include "platform/core/logger.h"

namespace utils {

/// Keeps what is logged for a test to look at.
class MemoryLogger final : public ILogger {
public:
    void log(LogLevel, const Value& message, const Args& args) override {
        lines.push_back(logText(message, args));
    }

    std::vector<std::string> lines;
};

}  // namespace utils
