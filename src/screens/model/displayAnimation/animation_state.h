#pragma once

#include <list>
#include <string>
#include <utility>
#include <vector>

#include "platform/core/time.h"
#include "screens/model/displayAnimation/display_animation.h"

namespace model::displayAnimation {

/// An animation that a figure plays, or will go back to.
class AnimationState final : public IAnimationState {
public:
    AnimationState(std::string name, bool loop) : name_(std::move(name)), loop_(loop) {}

    const std::string& name() const { return name_; }
    bool loop() const { return loop_; }

    IAnimationState* onComplete(Object* owner, std::function<void()> handler) override;
    IAnimationState* onEvent(const std::string& name, Object* owner,
                             std::function<void()> handler) override;

    void happened(const std::string& event);
    /// The animation is over, one way or another. Only the first time counts.
    void finish();
    /// Something was played while this one was about to take over. It ends together with this one.
    void overrule(Ref<AnimationState> other) { overruled_.push_back(std::move(other)); }

private:
    struct Event {
        std::string name;
        Signal<> reached;
    };

    void reach(std::list<Event>::iterator event);

    const std::string name_;
    const bool loop_;
    bool finished_ = false;
    std::list<Event> events_;
    Signal<> complete_;
    std::vector<Ref<AnimationState>> overruled_;
};

/// For figures that play nothing: it is over after a while.
class TimeoutAnimationState final : public IAnimationState {
public:
    IAnimationState* onComplete(Object* owner, std::function<void()> handler) override {
        Timers::once(owner, DELAY_MS, std::move(handler));
        return this;
    }
    IAnimationState* onEvent(const std::string&, Object*, std::function<void()>) override {
        return this;
    }

private:
    static constexpr double DELAY_MS = 5000;
};

}  // namespace model::displayAnimation
