#include "game.h"

#include "app/config/mvc/game_root.h"
#include "platform/system/file.h"
#include "platform/system/jobs.h"

namespace {

/// The game with a player who has never played before.
class NewPlayer final : public virtual Object {
public:
    NewPlayer(Ref<Display> display, config::ApplicationMode* mode)
        : display_(std::move(display)), mode_(mode) {}
    void init() override {
        File::setStorage(folder_.path());
        game_ = config::startOnDesktop(display_, mode_);
    }
    Injector& injector() const { return game_->injector(); }

protected:
    void onDestroy() override {
        game_->destroy();
        Jobs::finish();  // files that are being written
        folder_.remove();
    }

private:
    Ref<Display> display_;
    config::ApplicationMode* const mode_;
    const File folder_ = File::makeTemporary();
    Ref<config::GameRoot> game_;
};

}  // namespace

Scenario::Program playGame(const std::string& mode) {
    return [mode = config::ApplicationMode::parse(mode)](Display& display) -> Ref<Object> {
        return make<NewPlayer>(&display, mode);
    };
}

Injector& injectorOf(Scenario& scenario) {
    auto* player = dynamic_cast<NewPlayer*>(&scenario.running());
    if (!player) throw Error("this isn't the game");
    return player->injector();
}
