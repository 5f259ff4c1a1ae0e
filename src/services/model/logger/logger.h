#pragma once

#include <exception>
#include <map>
#include <string>
#include <vector>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "utils/package.h"

namespace model::logger {

/// A class said something: the class (null is the game itself), how grave it is, the text.
class NtfLoggerTraced final : public Notice<Class, LogLevel, const std::string&> {};

/// Something went wrong that the player may have to know.
class NtfErrorHappend final : public Notice<std::exception_ptr> {};

/// The logger of one class. An ignored class is heard only about errors.
class Logger final : public ILogger {
public:
    Logger(Ref<NtfLoggerTraced> traced, Class consumer, LogLevel level, bool ignored)
        : traced_(std::move(traced)),
          consumer_(consumer),
          level_(ignored ? std::min(level, LogLevel::Error) : level) {}

    void log(LogLevel level, const Value& message, const Args& args) override;

private:
    Ref<NtfLoggerTraced> traced_;
    Class consumer_;
    LogLevel level_;
};

/// Gives each class that asks for an `ILogger` its own.
class LoggerProvider final : public IProvider {
public:
    LoggerProvider(LogLevel level, std::vector<Class> ignored)
        : level_(level), ignored_(std::move(ignored)) {}

    Ref<Object> apply(const Inject& in) override;

private:
    LogLevel level_;
    std::vector<Class> ignored_;
    std::map<Class, Ref<Logger>> loggers_;
};

/// Puts a word before all messages of another logger: which table, which timer.
class SubLogger final : public ILogger {
public:
    SubLogger(Value prefix, Ref<ILogger> origin);

    void log(LogLevel level, const Value& message, const Args& args) override;

private:
    Value prefix_;
    Ref<ILogger> origin_;
};

/// There are loggers as soon as the start-up environment is known, and none before.
class LoggerConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::logger
