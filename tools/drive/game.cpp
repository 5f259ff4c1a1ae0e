#include "game.h"

#include <filesystem>

#include "app/config/mvc/game_root.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "platform/system/jobs.h"
#include "platform/system/settings.h"

namespace {

/// The game with a player who has never played before.
class NewPlayer final : public virtual Object {
public:
    NewPlayer(Ref<Display> display, Ref<config::ConfigEnvironment> env)
        : display_(std::move(display)), env_(std::move(env)) {}
    void init() override { startOn("first"); }
    void startOn(const std::string& device) {
        if (game_) close();
        device_ = device;
        folder_.at(device).makeFolder();
        File::setStorage(folder_.at(device).path());
        game_ = make<config::GameRoot>(display_, env_, config::desktopConfigurations());
    }
    void kill() {
        Jobs::finish();
        const std::string remains = "killed" + std::to_string(++kills_);
        std::filesystem::copy(folder_.at(device_).path(), folder_.at(remains).path(),
                              std::filesystem::copy_options::recursive);
        startOn(remains);
    }
    Injector& injector() const { return game_->injector(); }

protected:
    void onDestroy() override {
        if (game_) game_->destroy();
        Jobs::finish();  // files that are being written
        folder_.remove();
    }

private:
    void close() {
        Application& application = display_->application();
        application.setActive(false);
        application.advance(100);
        game_->destroy();
        Jobs::finish();
        Settings::saveAll();
        Settings::closeAll();
        display_->stage().removeChildren();
        application.setActive(true);
    }

    Ref<Display> display_;
    Ref<config::ConfigEnvironment> env_;
    const File folder_ = File::makeTemporary();
    std::string device_;
    int kills_ = 0;
    Ref<config::GameRoot> game_;
};

NewPlayer& playerOf(Scenario& scenario) {
    auto* player = dynamic_cast<NewPlayer*>(&scenario.running());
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
                           const std::string& petForm) {
    return [=](Display& display) -> Ref<Object> {
        const auto env = config::desktopEnvironment(config::ApplicationMode::parse(mode));
        if (!lessons) env->setNoLessons();
        if (!petForm.empty()) env->registerEmbeded(make<StoryWithPet>(petForm));
        for (const config::StartSwitch& each : switches) (*env.*each.turnOn)();
        return make<NewPlayer>(&display, env);
    };
}

Injector& injectorOf(Scenario& scenario) {
    return playerOf(scenario).injector();
}

void startOnDevice(Scenario& scenario, const std::string& name) {
    playerOf(scenario).startOn(name);
}

void killGame(Scenario& scenario) {
    playerOf(scenario).kill();
}
