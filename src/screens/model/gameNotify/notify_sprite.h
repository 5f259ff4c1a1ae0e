#pragma once

#include "platform/core/context.h"
#include "platform/display/clock.h"
#include "platform/display/display_object.h"

namespace model::gameNotify {

/// Holds a badge that says "something new is here". It wobbles for one second in fifteen, and takes
/// no touches.
class NotifySprite final : public Container, public IAnimatable {
public:
    void init() override { Container::setTouchable(false); }

    void setTouchable(bool) override;
    DisplayObject* hitTest(const Point&) override { return nullptr; }
    void advanceTime(double seconds) override;

private:
    double time_ = 0;
};
using IGameNotifyView = NotifySprite;

/// For the modules that have badges.
class GameNotifyConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::gameNotify
