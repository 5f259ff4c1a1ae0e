#include "game.h"

#include "app/config/mvc/game_root.h"
#include "platform/system/file.h"
#include "platform/system/jobs.h"

namespace {

/// The game with a player who has never played before.
class NewPlayer final : public virtual Object {
public:
    NewPlayer(Ref<Display> display, Ref<config::ConfigEnvironment> env)
        : display_(std::move(display)), env_(std::move(env)) {}
    void init() override {
        File::setStorage(folder_.path());
        game_ = make<config::GameRoot>(display_, env_, config::desktopConfigurations());
    }
    Injector& injector() const { return game_->injector(); }

protected:
    void onDestroy() override {
        if (game_) game_->destroy();
        Jobs::finish();  // files that are being written
        folder_.remove();
    }

private:
    Ref<Display> display_;
    Ref<config::ConfigEnvironment> env_;
    const File folder_ = File::makeTemporary();
    Ref<config::GameRoot> game_;
};

}  // namespace

Scenario::Program playGame(const std::string& mode,
                           const std::vector<config::StartSwitch>& switches) {
    return
        [mode = config::ApplicationMode::parse(mode), switches](Display& display) -> Ref<Object> {
            const auto env = config::desktopEnvironment(mode);
            for (const config::StartSwitch& each : switches) (*env.*each.turnOn)();
            return make<NewPlayer>(&display, env);
        };
}

Injector& injectorOf(Scenario& scenario) {
    auto* player = dynamic_cast<NewPlayer*>(&scenario.running());
    if (!player) throw Error("this isn't the game");
    return player->injector();
}
