#pragma once

#include <string>
#include <vector>

#include "platform/core/error.h"
#include "platform/core/value.h"

/// How grave a message is: the smaller, the graver.
enum class LogLevel { Fatal = 2, Error = 4, Warn = 8, Info = 16, Debug = 32 };

/// What a class says about its work. The container gives each class a logger of its own.
///
///     logger->warn("Dialog {0} not found", {name});
class ILogger : public virtual Object {
public:
    /// Fill "{0}", "{1}" … of the message.
    using Args = std::vector<Value>;

    void debug(const Value& message, const Args& args = {}) { log(LogLevel::Debug, message, args); }
    void info(const Value& message, const Args& args = {}) { log(LogLevel::Info, message, args); }
    void warn(const Value& message, const Args& args = {}) { log(LogLevel::Warn, message, args); }
    /// Once logged, these two end the operation: they throw a `LoggerError` with the message.
    void error(const Value& message, const Args& args = {}) { log(LogLevel::Error, message, args); }
    void fatal(const Value& message, const Args& args = {}) { log(LogLevel::Fatal, message, args); }
    /// Logs an error and throws, even when the log takes no errors: for operations that can't go
    /// on.
    [[noreturn]] void fail(const Value& message, const Args& args = {});

    virtual void log(LogLevel level, const Value& message, const Args& args) = 0;
};

/// What a logged error throws. Who catches it need not report it again.
class LoggerError : public Error {
public:
    using Error::Error;
};

/// The message as it is logged: the elements of a list are joined by blanks, then "{0}", "{1}" …
/// are replaced by `args`. A missing argument reads "null"; without any the text keeps its braces.
std::string logText(const Value& message, const ILogger::Args& args);
