#pragma once

#include <string>

#include "platform/core/context.h"

namespace model::logger {

/// How logs name who said something: "[class Dialogs]", or "[game]" when it was no class.
std::string nameOf(Class speaker);

/// What the game logs also goes to whoever started it: players send it along with their questions.
class ConsoleLogConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::logger
