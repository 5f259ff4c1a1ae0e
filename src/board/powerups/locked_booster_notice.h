#pragma once

#include "platform/core/injector.h"
#include "platform/display/clock.h"

namespace view::games {

/// Tells a player who taps a locked booster at which level it opens.
class LockedBoosterNotice final : public virtual Object {
public:
    explicit LockedBoosterNotice(Inject in);
    void show(int unlockLevel);

private:
    Injector& injector_;
    const Ref<Clock> clock_;
    double quietUntil_ = 0;
};

}  // namespace view::games
