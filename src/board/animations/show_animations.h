#pragma once

#include "board/animations/animation_factory.h"

// How a picture comes and goes when it has no film for that.

namespace view::games {

/// Fades in, or grows, or both. It is transparent, or tiny, as soon as this is made, and becomes
/// visible at the start.
class ShowCommand : public TweenCommandAnimation {
public:
    ShowCommand(IAnimationFactory& factory, Ref<DisplayObject> object, double seconds = 0.5,
                bool scale = false, bool fade = true);

protected:
    void execute() override;
};

/// Grows out of nothing, beyond its size and back.
class ShowWithExpandConstrictAnimation final : public SerialAnimation {
public:
    ShowWithExpandConstrictAnimation(const Ref<DisplayObject>& object, IAnimationFactory& factory,
                                     double peakScale = 1.4, double expandSeconds = 0.4,
                                     double constrictSeconds = 0.1,
                                     std::function<void()> preStart = {});
};

/// Fades in on its way to a place. Nobody waits for the bounce.
class MoveAndShowCommand final : public TweenCommandAnimation {
public:
    MoveAndShowCommand(IAnimationFactory& factory, Ref<DisplayObject> object, const Point& to,
                       double seconds = 0.5, bool bounce = false);

private:
    void execute() override;
    void onTweenComplete() override;

    IAnimationFactory& factory_;
    Point from_;
    Point to_;
    bool bounce_;
};

/// Fades away, and shrinks if so wanted. It stays where it is: its owner takes it off.
class FitterDestroyCommand : public TweenCommandAnimation {
public:
    FitterDestroyCommand(IAnimationFactory& factory, Ref<DisplayObject> object,
                         double seconds = 0.5, bool shrink = true);

protected:
    void execute() override;

private:
    IAnimationFactory& factory_;
};

}  // namespace view::games
