/*
 * Keeps all films of a creature and has at most one of them on display. showFilm() puts a film in
 * and starts it; start() and stop() act on that film and do nothing while there is none.
 */
#include "board/animations/component_default_animation.h"

#include "board/animations/animation_factory.h"
#include "board/field/game_gui_resource_manager.h"

namespace view::games {

ComponentStatesAnimation::ComponentStatesAnimation(GameComponentType kind,
                                                   std::span<const Film> films,
                                                   IAnimationFactory& factory, bool centred) {
    setName(std::string(nameOf(kind)));
    for (const Film& each : films) {
        const std::string key = format("game_m3anim_%s_%s_", name(), each.name);
        const auto film = make<BaseFrameClip>(&factory.clock(),
                                              factory.resourceManager().getTextures(key), each.fps);
        film->setName(key);
        film->setLoop(each.loop);
        // The film takes the creature's touches, as there is no other picture of it.
        film->setTouchable(true);
        if (centred) film->alignPivot();
        films_.push_back(film);
    }
}

void ComponentStatesAnimation::showFilm(size_t index, std::function<void()> onComplete) {
    if (films_[index] == shown_) {
        if (onComplete && !shown_->loop()) onComplete();
        return;
    }
    // Releasing the old film also drops its callback, so a film that was replaced doesn't report
    // any more.
    if (shown_) shown_->release();
    shown_ = films_[index].get();
    addChildAt(shown_, 0);
    shown_->start([onComplete = std::move(onComplete)](ICommand&) {
        if (onComplete) onComplete();
    });
}

void ComponentStatesAnimation::start(Completed onComplete) {
    if (!shown_) return;
    // stop() rewinds the film, which its start() doesn't do. The callback given here replaces the
    // one from showFilm().
    shown_->stop();
    shown_->start(std::move(onComplete));
}

void ComponentStatesAnimation::stop() {
    if (shown_) shown_->stop();
}

void ComponentStatesAnimation::release() {
    // Cleared as well, or showFilm() would later take the same film for one that is already
    // showing.
    if (shown_) std::exchange(shown_, nullptr)->release();
    removeFromParent();
    setScale(1);
    setRotation(0);
    setAlpha(1);
    setVisible(true);
}

}  // namespace view::games
