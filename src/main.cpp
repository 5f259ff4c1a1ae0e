#include <algorithm>
#include <charconv>
#include <iostream>
#include <map>
#include <stdexcept>
#include <string>

#include "app/config/games/start_level_config.h"
#include "app/config/mvc/game_root.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "platform/system/window.h"
#include "services/model/logger/logger.h"

namespace {

constexpr const char* USAGE = "pomki [--mode normal|math3_test] [--level N] [--data FOLDER]\n";

/// What the game logs also goes to whoever started it: players send it along with their questions.
class ConsoleLogConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        Config::configure<model::logger::LoggerConfig>();
        injector().get<model::logger::NtfLoggerTraced>()->add(
            nullptr, [](Class speaker, LogLevel, const std::string& text) {
                std::cerr << Value(speaker).toText() << ' ' << text << '\n';
            });
    }
};

/// The values of all options by their names.
std::map<std::string, std::string> readOptions(int count, char** arguments) {
    std::map<std::string, std::string> options{
        {"--mode", "normal"}, {"--level", ""}, {"--data", ""}};
    for (int i = 1; i < count; i += 2) {
        const auto option = options.find(arguments[i]);
        if (option == options.end() || i + 1 == count) throw std::invalid_argument(USAGE);
        option->second = arguments[i + 1];
    }
    return options;
}

/// Null for a name that no mode has. The game says so itself, on its screen.
config::ApplicationMode* findMode(const std::string& name) {
    const auto& modes = config::ApplicationMode::getList();
    const auto found = std::ranges::find(modes, name, &config::ApplicationMode::name);
    return found == modes.end() ? nullptr : *found;
}

int readLevel(const std::string& text) {
    int level = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data(), end, level).ptr != end || level < 1)
        throw std::invalid_argument(USAGE);
    return level;
}

config::PlatformConfigurations configurationsFor(const std::string& level) {
    config::PlatformConfigurations build = config::desktopConfigurations().add<ConsoleLogConfig>();
    if (level.empty()) return build;
    return std::move(build).add(make<config::StartLevelConfig>(readLevel(level)));
}

int play(const std::string& mode, const std::string& level, const std::string& folder) {
    config::PlatformConfigurations build = configurationsFor(level);
    File::setStorage(folder.empty() ? File::userFolder("pomki") : folder);
    const auto application = make<Application>();
    const auto window = make<Window>("Pomki", 1280, 960);
    const auto display = make<Display>(application, window);
    const auto game = make<config::GameRoot>(display, config::desktopEnvironment(findMode(mode)),
                                             std::move(build));
    const int exitCode = application->run(*window);
    game->destroy();
    display->destroy();
    window->destroy();
    return exitCode;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const auto options = readOptions(count, arguments);
        return play(options.at("--mode"), options.at("--level"), options.at("--data"));
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 2;
    }
}
