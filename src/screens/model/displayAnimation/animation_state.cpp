#include "screens/model/displayAnimation/animation_state.h"

#include <algorithm>

namespace model::displayAnimation {

IAnimationState* AnimationState::onComplete(Object* owner, std::function<void()> handler) {
    if (!finished_) complete_.addOnce(owner, std::move(handler));
    return this;
}

IAnimationState* AnimationState::onEvent(const std::string& name, Object* owner,
                                         std::function<void()> handler) {
    if (finished_) return this;
    auto event = std::ranges::find(events_, name, &Event::name);
    if (event == events_.end()) {
        events_.emplace_back().name = name;
        event = std::prev(events_.end());
    }
    event->reached.addOnce(owner, std::move(handler));
    return this;
}

void AnimationState::happened(const std::string& event) {
    const auto found = std::ranges::find(events_, event, &Event::name);
    if (!finished_ && found != events_.end()) reach(found);
}

void AnimationState::reach(std::list<Event>::iterator event) {
    // A handler may wait for the same event again.
    std::list<Event> reached;
    reached.splice(reached.end(), events_, event);
    reached.front().reached.dispatch();
}

void AnimationState::finish() {
    if (std::exchange(finished_, true)) return;
    const Ref<AnimationState> self(this);
    if (!events_.empty()) reach(std::prev(events_.end()));
    complete_.dispatch();
    for (const auto& each : std::exchange(overruled_, {})) each->finish();
}

}  // namespace model::displayAnimation
