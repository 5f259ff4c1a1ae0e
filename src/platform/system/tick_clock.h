#pragma once

/// Turns the uneven moments at which the loop comes round into steady ticks.
class TickClock {
public:
    static constexpr double tickMs = 1000.0 / 60;

    explicit TickClock(double uptimeMs) : lastMs_(uptimeMs) {}

    /// How many ticks are due. After a long stall the game goes on instead of catching up.
    int ticksDue(double uptimeMs);
    double msToNextTick() const { return (1 - owed_) * tickMs; }
    /// Forgets the time since the last call.
    void skip(double uptimeMs) { lastMs_ = uptimeMs; }

private:
    double lastMs_;
    /// Time that had no tick yet, in ticks. It is negative after a tick that came early.
    double owed_ = 0;
};
