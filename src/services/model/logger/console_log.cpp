/*
 * Writes traced log messages to standard error, each after the name of its speaker.
 */
#include "services/model/logger/console_log.h"

#include <iostream>

#include "services/model/logger/logger.h"

namespace model::logger {

std::string nameOf(Class speaker) {
    return speaker ? Value(speaker).toText() : "[game]";
}

void ConsoleLogConfig::configure() {
    // This has to come first: it maps the notice that the next line asks for.
    Config::configure<LoggerConfig>();
    injector().get<NtfLoggerTraced>()->add(
        nullptr, [](Class speaker, LogLevel, const std::string& text) {
            std::cerr << nameOf(speaker) << ' ' << text << '\n';
        });
}

}  // namespace model::logger
