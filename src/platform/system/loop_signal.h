#pragma once

#include "platform/core/error.h"
#include "platform/core/signal.h"

/// A signal of the frame loop. Each listener is on its own: what one throws is reported, and the
/// others still hear of the event.
template <class... Args>
class LoopSignal : public Signal<Args...> {
public:
    void dispatch(Args... args) {
        if (this->numListeners() == 0) return;
        typename SignalBase::Walk walk(*this);
        while (core::Listener* listener = walk.next()) {
            uncaught::guard([&] { this->call(*listener, args...); });
        }
    }
};
