/*
 * Turns log calls into texts and hands them to whoever listens to `NtfLoggerTraced`. The provider
 * keeps one logger for each class, and a `SubLogger` adds its prefix and passes the message on.
 */
#include "services/model/logger/logger.h"

#include <algorithm>

#include "services/config/config_environment.h"
#include "services/model/service/transport.h"
#include "utils/errors.h"

namespace model::logger {

void Logger::log(LogLevel level, const Value& message, const Args& args) {
    // Graver levels have smaller values, so a greater one is dropped before its text is built.
    if (level > level_) return;
    const std::string text = service::withoutSecrets(logText(message, args));
    traced_->call(consumer_, level, text);
    // Logging an error doesn't return to the caller. Listeners hear of it first, because the
    // exception comes after the trace.
    if (level <= LogLevel::Error) throw LoggerError(text);
}

Ref<Object> LoggerProvider::apply(const Inject& in) {
    Ref<Logger>& logger = loggers_[in.consumer()];
    if (!logger) {
        const bool ignored = std::ranges::find(ignored_, in.consumer()) != ignored_.end();
        logger = make<Logger>(in.injector().get<NtfLoggerTraced>(), in.consumer(), level_, ignored);
    }
    return logger;
}

SubLogger::SubLogger(Value prefix, Ref<ILogger> origin)
    : prefix_(std::move(prefix)), origin_(std::move(origin)) {
    if (!origin_) throw IllegalOperationError("origin is null");
}

void SubLogger::log(LogLevel level, const Value& message, const Args& args) {
    std::vector<Value> parts{prefix_};
    // The items of a list are spliced in, not nested: prefix "table" and the message ["row", 3]
    // give ["table", "row", 3]. Prefixes of nested loggers thus line up flat, the innermost
    // origin's first.
    if (message.list()) {
        const std::vector<Value>& items = message.list()->items;
        parts.insert(parts.end(), items.begin(), items.end());
    } else {
        parts.push_back(message);
    }
    origin_->log(level, Value::makeList(std::move(parts)), args);
}

void LoggerConfig::configure() {
    // The mapping waits for the environment, since level and ignored classes come from it.
    context().addConfigHandler<config::ConfigEnvironment>([&injector = injector()](
                                                              config::ConfigEnvironment& env) {
        injector.map<ILogger>().toProvider(make<LoggerProvider>(env.logLevel(), env.logIgnore()));
    });
    map<NtfLoggerTraced>().toSingleton();
    map<NtfErrorHappend>().toSingleton();
}

}  // namespace model::logger
