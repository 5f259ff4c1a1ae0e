#include <algorithm>
#include <charconv>
#include <csignal>
#include <iomanip>
#include <iostream>
#include <stdexcept>
#include <string>
#include <vector>

#include "app/config/games/start_level_config.h"
#include "app/config/mvc/game_root.h"
#include "app/config/mvc/start_failure.h"
#include "app/config/mvc/start_switches.h"
#include "platform/display/picture.h"
#include "platform/system/application.h"
#include "platform/system/desktop_messages.h"
#include "platform/system/file.h"
#include "platform/system/folder_lock.h"
#include "platform/system/window.h"
#include "services/config/build_settings.h"

namespace {

/// The command line can't be understood.
class UsageError : public std::invalid_argument {
public:
    using invalid_argument::invalid_argument;
};

void printUsage(std::ostream& out) {
    const auto line = [&](const std::string& option, std::string_view meaning) {
        out << "  " << std::left << std::setw(16) << option << meaning << '\n';
    };
    out << "pomki [OPTION]...\n";
    line("--mode NAME", "math3_editor to make levels, math3_test for a --level alone (normal)");
    line("--level N", "opens that level at once");
    line("--data FOLDER", "keeps the player's files there");
    for (const config::StartSwitch& each : config::START_SWITCHES) {
        line("--" + std::string(each.name), each.meaning);
    }
    line("--version", "tells the version");
    line("--help", "shows this");
}

struct Options {
    std::string mode = "normal";
    /// 0 is none.
    int level = 0;
    std::string folder;
    std::vector<config::StartSwitch> switches;
    bool help = false;
    bool version = false;
};

int readLevel(const std::string& text) {
    int level = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data(), end, level).ptr != end || level < 1)
        throw UsageError("There is no level " + text);
    return level;
}

const config::StartSwitch& findSwitch(const std::string& option) {
    for (const config::StartSwitch& each : config::START_SWITCHES) {
        if (option == "--" + std::string(each.name)) return each;
    }
    throw UsageError("There is no option " + option);
}

Options readOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        const auto value = [&]() -> std::string {
            if (++i == count) throw UsageError(name + " needs a value");
            return arguments[i];
        };
        if (name == "--mode") {
            options.mode = value();
        } else if (name == "--level") {
            options.level = readLevel(value());
        } else if (name == "--data") {
            options.folder = value();
        } else if (name == "--help") {
            options.help = true;
        } else if (name == "--version") {
            options.version = true;
        } else {
            options.switches.push_back(findSwitch(name));
        }
    }
    if (options.level != 0 && options.mode == config::ApplicationMode::MATH3_EDITOR->name()) {
        throw UsageError("The editor opens levels itself: leave out --level");
    }
    return options;
}

/// Null for a name that no mode has. The game says so itself, on its screen.
config::ApplicationMode* findMode(const std::string& name) {
    const auto& modes = config::ApplicationMode::getList();
    const auto found = std::ranges::find(modes, name, &config::ApplicationMode::name);
    return found == modes.end() ? nullptr : *found;
}

Ref<config::ConfigEnvironment> environmentFor(const Options& options) {
    const auto env = config::desktopEnvironment(findMode(options.mode));
    for (const config::StartSwitch& each : options.switches) (*env.*each.turnOn)();
    return env;
}

config::PlatformConfigurations configurationsFor(const Options& options) {
    config::PlatformConfigurations build = config::desktopConfigurations();
    if (options.level == 0) return build;
    return std::move(build).add(make<config::StartLevelConfig>(options.level));
}

constexpr const char* TITLE = "Pomki";

File iconFile() {
    return File::installation().at("asseets/images/1x/window_icon.png");
}

Ref<Window> openWindow() {
    const auto window = make<Window>(TITLE, 1280, 960, Window::Opens::WhereItFits);
    window->setLeastSize(640, 480);
    // Without it the window only looks plainer.
    uncaught::guard([&] {
        const Picture icon = Picture::decode(iconFile().read(), iconFile().path());
        window->setIcon(icon.width, icon.height, icon.pixels);
    });
    return window;
}

int play(const Options& options) {
    File::setStorage(options.folder.empty() ? File::userFolder("pomki") : options.folder);
    const FolderLock lock(File::storage());
    if (lock.refused()) {
        throw config::AlreadyRunning("Pomki is already running on " + File::storage().path());
    }

    const auto application = make<Application>();
    const auto window = openWindow();
    const auto display = make<Display>(application, window);
    const auto game =
        make<config::GameRoot>(display, environmentFor(options), configurationsFor(options));
    game->injector().map<DesktopMessages>().toValue(
        make<DesktopMessages>(TITLE, iconFile().path()));
    const int exitCode = application->run(*window);
    game->destroy();
    display->destroy();
    window->destroy();
    return exitCode;
}

}  // namespace

int main(int count, char** arguments) {
    // A warning that nobody reads any more doesn't end the game. Ignoring the signal would also
    // make the programs deaf that the game opens.
    std::signal(SIGPIPE, [](int) {});
    // A closed terminal ends it as a shutdown would, with a last save, unless `nohup` keeps it
    // alive.
    const auto before = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    if (before == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    try {
        const Options options = readOptions(count, arguments);
        if (options.help) {
            printUsage(std::cout);
        } else if (options.version) {
            std::cout << "Pomki " << config::appDescriptorVersion("%d.%d.%d") << '\n';
        } else {
            return play(options);
        }
        return 0;
    } catch (const UsageError& error) {
        std::cerr << error.what() << '\n';
        printUsage(std::cerr);
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        DesktopMessages::showFailure(TITLE, config::startFailureText(error));
        return 1;
    }
}
