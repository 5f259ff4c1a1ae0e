#pragma once

#include <vector>

#include "board/animations/core/animation.h"
#include "platform/display/clock.h"

namespace view::games {

/// Animations that belong together and start at their own times. It is complete when all of them
/// are; one that fails to start counts as complete. Each is played once.
class CompositeAnimation : public CommandAnimation, public IAnimatable {
public:
    explicit CompositeAnimation(Ref<Clock> clock) : clock_(std::move(clock)) {}

    /// Null is nothing to play.
    virtual void addAnimation(Ref<ICommand> animation, double delay = 0) = 0;
    /// In the order in which they were added.
    std::vector<Ref<ICommand>> animations() const;
    bool empty() const { return children_.empty(); }

    void stop() override;

    /// Sent before the callback of `start` is called.
    Signal<> completeSignal;

protected:
    struct Child {
        Ref<ICommand> animation;
        double delay = 0;
        bool afterPrevious = true;
        bool completed = false;
    };

    void execute() final;
    virtual void begin() = 0;
    virtual void childCompleted(size_t) {}
    void startChild(size_t index);

    std::vector<Child> children_;

private:
    void onCompleted(size_t index);
    void finish();

    Ref<Clock> clock_;
    size_t completed_ = 0;
};

/// Each animation starts so many seconds after the whole.
class ParallelAnimation : public CompositeAnimation {
public:
    using CompositeAnimation::CompositeAnimation;

    void addAnimation(Ref<ICommand> animation, double delay = 0) override;
    void advanceTime(double seconds) override;

private:
    void begin() override;

    /// The children by their delays; those with equal ones in the order in which they came.
    std::vector<size_t> order_;
    size_t started_ = 0;
    double time_ = 0;
};

/// Each animation starts after the one before it: so many seconds after that has ended or, if so
/// wanted, has begun.
class SerialAnimation : public CompositeAnimation {
public:
    using CompositeAnimation::CompositeAnimation;

    void addAnimation(Ref<ICommand> animation, double delay = 0) override {
        addNextAnimation(std::move(animation), delay);
    }
    void addNextAnimation(Ref<ICommand> animation, double delay = 0,
                          bool delayAfterCompletePrevious = true);
    void advanceTime(double seconds) override;

private:
    void begin() override;
    void childCompleted(size_t index) override;
    void startNext();
    void wait(double seconds);

    size_t next_ = 0;
    bool waiting_ = false;
    double left_ = 0;
};

}  // namespace view::games
