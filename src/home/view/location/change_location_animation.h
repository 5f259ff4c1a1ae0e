#pragma once

#include <functional>
#include <vector>

#include "platform/display/clock.h"
#include "screens/utils/tween/animation.h"
#include "ui/locked_location_window.h"
#include "utils/package.h"

namespace view {

/// The parts of the locked place's window fly off to all sides, and those of its neighbour come in.
class ChangeLocationAnimation final : public IAnimatable {
public:
    explicit ChangeLocationAnimation(ui::locked_location_window& clip);

    /// Calls `change` when the old parts have gone. Asked again before that, it begins anew, and
    /// only the last one is called.
    void play(std::function<void()> change);
    void advanceTime(double seconds) override;

private:
    using Setter = void (*)(DisplayObject&, double);
    using Track = Ref<const IAnimation>;
    /// One number of one part on its way.
    struct Move {
        DisplayObject* object;
        Setter set;
        Track track;
        double speed = 1;
        double factor = 1;
    };
    using Moves = std::vector<Move>;

    static void apply(const Moves& moves, double seconds);

    Moves leaving_;
    Moves coming_;
    std::function<void()> change_;
    /// In seconds; below 0 it doesn't run.
    double left_ = -1;
    double come_ = -1;
};

}  // namespace view
