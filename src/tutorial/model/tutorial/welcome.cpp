/*
 * Runs the welcome step from film to home screen: execute() waits for a zero timer, and both ways,
 * with a loaded film or without, end in finish().
 */
#include "tutorial/model/tutorial/welcome.h"

#include "platform/core/time.h"
#include "utils/trigger/on_triggered.h"

namespace model::tutorial {

void StartWelcomeTutorial::execute() {
    Timers::once(this, 0, [this] {
        if (!film_->isLoaded()) return finish();
        const auto film = films_->create(make<video::VideoSourceFromByteArray>(film_->rawData()));
        onTriggered(this, notTrue(film->isPlaying()), [this] { finish(); });
    });
}

void StartWelcomeTutorial::finish() {
    handle_->complete();
    pet_->setName("chii");
    goHome_->call();
}

}  // namespace model::tutorial
