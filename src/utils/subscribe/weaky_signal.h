#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "platform/core/signal.h"

namespace utils {

/// A signal that says when its last listener has left. Triggers that are built inline for one
/// consumer let go of their sources then, so a whole chain of them takes itself apart.
template <class... Args>
class WeakySignal final : public Signal<Args...> {
public:
    /// `handler` runs once, when next the signal is left without listeners; the last one given runs
    /// first. Removing a listener that never joined counts, too.
    void onClearListeners(std::function<void()> handler) {
        clearHandlers_.push_back(std::move(handler));
    }

    void remove(const Slot& slot) override {
        const Turn turn;  // the listener's end may take this signal along
        Signal<Args...>::remove(slot);
        if (this->numListeners() == 0) clear();
    }
    void removeAll() override {
        if (this->numListeners() == 0) return;
        const Turn turn;
        Signal<Args...>::removeAll();
        clear();
    }

private:
    void clear() {
        while (!clearHandlers_.empty()) {
            const auto handler = std::move(clearHandlers_.back());
            clearHandlers_.pop_back();
            handler();
        }
    }

    std::vector<std::function<void()>> clearHandlers_;
};

/// A signal that tells its owner when somebody begins to look and when nobody does any more, so
/// that the owner follows its own sources only meanwhile. `view` may come twice in a row with the
/// same value.
template <class... Args>
class ViewedSignalOf final : public Signal<Args...> {
public:
    explicit ViewedSignalOf(std::function<void(bool)> view) : view_(std::move(view)) {}

    void remove(const Slot& slot) override {
        const Turn turn;
        Signal<Args...>::remove(slot);
        if (this->numListeners() == 0) tell(false);
    }
    void removeAll() override {
        const Turn turn;
        Signal<Args...>::removeAll();
        tell(false);
    }

protected:
    /// A listener for one call only doesn't count as somebody who looks.
    Slot join(core::Listener* listener, Object* owner) override {
        const bool once = this->isOnce(*listener);
        const Slot slot = Signal<Args...>::join(listener, owner);
        if (!once && slot.connected() && !viewed_) tell(true);
        return slot;
    }

private:
    void tell(bool viewed) {
        viewed_ = viewed;
        view_(viewed);
    }

    std::function<void(bool)> view_;
    bool viewed_ = false;
};

}  // namespace utils
