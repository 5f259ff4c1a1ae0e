#pragma once

#include <map>
#include <string>

#include "platform/core/signal.h"
#include "platform/core/value.h"

/// Something that happened, named by a text.
struct Event {
    std::string type;
    Value data = {};
};

/// Sends events to whoever listens for their type.
class EventDispatcher : public virtual Object {
public:
    template <class F>
    Slot addEventListener(const std::string& type, Object* owner, F&& handler) {
        return signals_[type].add(owner, std::forward<F>(handler));
    }
    void dispatchEvent(const Event& event) {
        const auto found = signals_.find(event.type);
        if (found != signals_.end()) found->second.dispatch(event);
    }

private:
    std::map<std::string, Signal<const Event&>> signals_;
};
