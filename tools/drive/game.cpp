#include "game.h"

#include <cxxabi.h>

#include <filesystem>
#include <memory>

#include "app/config/mvc/game_root.h"
#include "platform/core/time.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "platform/system/jobs.h"
#include "platform/system/settings.h"

namespace {

/// The game with its player, who has one device or several.
class Player final : public virtual Object {
public:
    /// `files` is the first device's folder. Without one he has never played before.
    Player(Ref<Display> display, Ref<config::ConfigEnvironment> env, const std::string& files,
           config::PlatformConfigurations platform)
        : display_(std::move(display)), env_(std::move(env)), platform_(std::move(platform)) {
        if (!files.empty()) device_ = std::filesystem::absolute(files);
    }
    void init() override { start(device_.empty() ? folder_.at("first").path() : device_); }
    void startOn(const std::string& device) {
        close();
        start(folder_.at(device).path());
    }
    void restart(double hours) {
        close();
        passHours(hours);
        start(device_);
    }
    void kill() {
        Jobs::finish();
        const File remains = folder_.at("remains");
        std::filesystem::copy(device_, remains.path(), std::filesystem::copy_options::recursive);
        close();
        // A killed game writes nothing on its way out, so its files become again what they were.
        std::filesystem::remove_all(device_);
        std::filesystem::copy(remains.path(), device_, std::filesystem::copy_options::recursive);
        remains.remove();
        start(device_);
    }
    Injector& injector() const { return game_->injector(); }

protected:
    void onDestroy() override {
        if (game_) game_->destroy();
        Jobs::finish();  // files that are being written
        folder_.remove();
    }

private:
    void start(const std::string& device) {
        device_ = device;
        std::filesystem::create_directories(device);
        File::setStorage(device);
        game_ = make<config::GameRoot>(display_, env_, platform_);
    }
    void close() {
        Application& application = display_->application();
        application.setActive(false);
        application.advance(100);
        game_->destroy();
        application.advance(200);  // what it was still loading mustn't go on in the next game
        Jobs::finish();
        Settings::saveAll();
        Settings::closeAll();
        display_->stage().removeChildren();
        application.setActive(true);
    }

    Ref<Display> display_;
    Ref<config::ConfigEnvironment> env_;
    const config::PlatformConfigurations platform_;
    const File folder_ = File::makeTemporary();
    std::string device_;
    Ref<config::GameRoot> game_;
};

Player& playerOf(Scenario& scenario) {
    auto* player = dynamic_cast<Player*>(&scenario.running());
    if (!player) throw Error("this isn't the game");
    return *player;
}

/// The quests as they are, but for the body that the pet begins with.
class StoryWithPet final : public config::IEmbededStorage {
public:
    explicit StoryWithPet(const std::string& form)
        : quests_(File(File::installation().path() + "/" + FILE).readText()) {
        const std::string young = "<value>junior</value>";
        quests_.replace(quests_.find(young), young.size(), "<value>" + form + "</value>");
    }

    std::vector<std::string> getNames() const override { return {FILE}; }
    bool hasAsset(const std::string& path) const override { return path == FILE; }
    std::span<const uint8_t> getAsset(const std::string&) const override {
        return {reinterpret_cast<const uint8_t*>(quests_.data()), quests_.size()};
    }

private:
    static constexpr const char* FILE = "asseets/data/quests.xml";
    std::string quests_;
};

}  // namespace

Scenario::Program playGame(const std::string& mode,
                           const std::vector<config::StartSwitch>& switches, bool lessons,
                           const std::string& petForm, const std::string& files,
                           const config::PlatformConfigurations& platform) {
    return [=](Display& display) -> Ref<Object> {
        const auto env = config::desktopEnvironment(config::ApplicationMode::parse(mode));
        if (!lessons) env->setNoLessons();
        if (!petForm.empty()) env->registerEmbeded(make<StoryWithPet>(petForm));
        for (const config::StartSwitch& each : switches) (*env.*each.turnOn)();
        return make<Player>(&display, env, files, platform);
    };
}

Injector& injectorOf(Scenario& scenario) {
    return playerOf(scenario).injector();
}

void startOnDevice(Scenario& scenario, const std::string& name) {
    playerOf(scenario).startOn(name);
}

void restartGame(Scenario& scenario, double hours) {
    playerOf(scenario).restart(hours);
}

void passHours(double hours) {
    constexpr double hourMs = 3'600'000;
    auto& time = dynamic_cast<VirtualTime&>(TimeSource::current());
    time.setUtcMs(time.utcMs() + hours * hourMs);
}

void killGame(Scenario& scenario) {
    playerOf(scenario).kill();
}

std::string kindOf(const Object& object) {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr), std::free);
    const std::string full = name ? name.get() : typeid(object).name();
    return full.substr(full.rfind(':') + 1);
}
