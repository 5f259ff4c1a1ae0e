#pragma once

#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/core/object.h"

class SignalBase;
class Slot;

namespace core {

/// One listener of a signal. The signal holds it, and so does every `Slot`.
class Listener : public Tie {
public:
    ~Listener() override = default;

protected:
    Listener(SignalBase& signal, bool once) : signal_(&signal), once_(once) {}

private:
    friend class ::SignalBase;
    friend class ::Slot;
    friend class ListenerRef;

    void ownerEnded() override;
    /// Lets go of what the function captured.
    virtual void clear() = 0;

    SignalBase* signal_;
    int refs_ = 0;
    bool once_;
    bool enabled_ = true;
};

class ListenerRef {
public:
    ListenerRef() = default;
    explicit ListenerRef(Listener* listener) : listener_(listener) {
        if (listener_) ++listener_->refs_;
    }
    ListenerRef(const ListenerRef& other) : ListenerRef(other.listener_) {}
    ListenerRef(ListenerRef&& other) noexcept
        : listener_(std::exchange(other.listener_, nullptr)) {}
    ~ListenerRef() {
        if (listener_ && --listener_->refs_ == 0) delete listener_;
    }
    ListenerRef& operator=(ListenerRef other) noexcept {
        std::swap(listener_, other.listener_);
        return *this;
    }
    Listener* get() const { return listener_; }

private:
    Listener* listener_ = nullptr;
};

}  // namespace core

/// The registration of one listener. Dropping it changes nothing; an empty one belongs to nobody.
class Slot {
public:
    Slot() = default;

    /// Takes the listener away, through the signal's own `remove`.
    void remove();
    /// A disabled listener keeps its place but isn't called.
    void enable(bool enabled);
    bool connected() const;

private:
    friend class SignalBase;
    friend class core::Listener;
    explicit Slot(core::Listener* listener) : listener_(listener) {}

    core::ListenerRef listener_;
};

/// What all signals share: an ordered list of listeners that may change while it is walked.
class SignalBase {
public:
    SignalBase() = default;
    SignalBase(const SignalBase&) = delete;
    SignalBase& operator=(const SignalBase&) = delete;

    /// Takes a listener away. Observed things override this to learn that nobody looks any more; it
    /// is also called for a slot that is empty or has left already.
    virtual void remove(const Slot& slot);
    virtual void removeAll();

    int numListeners() const { return count_; }

protected:
    virtual ~SignalBase();

    /// The one way in for every listener.
    virtual Slot join(core::Listener* listener, Object* owner);

    /// One dispatch on its way. Listeners that joined after it began are left out; those that left
    /// stay in the list, silent, until the last dispatch of the signal is over.
    class Walk {
    public:
        explicit Walk(SignalBase& signal) : signal_(signal), end_(signal.listeners_.size()) {
            ++signal_.walks_;
        }
        ~Walk() {
            if (--signal_.walks_ == 0 && signal_.left_) signal_.sweep();
        }
        Walk(const Walk&) = delete;
        Walk& operator=(const Walk&) = delete;

        core::Listener* next() {
            while (next_ < end_) {
                core::Listener* listener = signal_.listeners_[next_++].get();
                if (listener->signal_ && listener->enabled_) return listener;
            }
            return nullptr;
        }

    private:
        Turn turn_;
        SignalBase& signal_;
        size_t next_ = 0;
        size_t end_;
    };

    static bool isOnce(const core::Listener& listener) { return listener.once_; }

    /// Calls a once-listener, which leaves through `remove` after its call, also when it throws.
    template <class Call>
    void callOnce(core::Listener& listener, Call&& call) {
        struct Leave {
            SignalBase& signal;
            Slot slot;
            ~Leave() { signal.remove(slot); }
        } leave{*this, Slot(&listener)};
        listener.enabled_ = false;
        call();
    }

private:
    friend class core::Listener;
    friend class Slot;

    void sweep();

    std::vector<core::ListenerRef> listeners_;
    int count_ = 0;
    int walks_ = 0;
    bool left_ = false;
};

/// An ordered list of functions that are called, one after another, with every `dispatch`.
///
/// Dispatch is synchronous and nests. A listener that was removed meanwhile isn't called any more,
/// one that was added waits for the next dispatch. A throw leaves the dispatch and reaches the
/// sender.
template <class... Args>
class Signal : public SignalBase {
public:
    using Handler = std::function<void(Args...)>;

    ~Signal() override = default;

    /// Calls `handler` until it is removed or `owner` ends. A null owner means: as long as the
    /// signal. A handler may also take no arguments at all.
    template <class F>
    Slot add(Object* owner, F&& handler) {
        return join(new Function(*this, false, adapt(std::forward<F>(handler))), owner);
    }
    /// The same, for one call only.
    template <class F>
    Slot addOnce(Object* owner, F&& handler) {
        return join(new Function(*this, true, adapt(std::forward<F>(handler))), owner);
    }

    void dispatch(Args... args) {
        if (numListeners() == 0) return;
        Walk walk(*this);
        while (core::Listener* listener = walk.next()) call(*listener, args...);
    }

protected:
    class Function final : public core::Listener {
    public:
        Function(SignalBase& signal, bool once, Handler handler)
            : Listener(signal, once), handler_(std::move(handler)) {}

    private:
        friend class Signal;
        void clear() override { handler_ = nullptr; }

        Handler handler_;
    };

    void call(core::Listener& listener, Args&... args) {
        const Handler& handler = static_cast<Function&>(listener).handler_;
        if (isOnce(listener)) {
            callOnce(listener, [&] { handler(args...); });
        } else {
            handler(args...);
        }
    }

private:
    template <class F>
    static Handler adapt(F&& handler) {
        if constexpr (std::is_invocable_v<F&, Args...>) {
            return Handler(std::forward<F>(handler));
        } else {
            return [handler = std::forward<F>(handler)](Args...) mutable { handler(); };
        }
    }
};

/// A signal whose listeners can keep an event from those behind them.
template <class... Args>
class StoppableSignal : public Signal<Args...> {
public:
    void dispatch(Args... args) {
        if (this->numListeners() == 0) return;
        struct Restore {
            bool& stopped;
            bool before;
            ~Restore() { stopped = before; }
        } restore{stopped_, std::exchange(stopped_, false)};
        typename SignalBase::Walk walk(*this);
        while (!stopped_) {
            core::Listener* listener = walk.next();
            if (!listener) return;
            this->call(*listener, args...);
        }
    }

    /// Called by a listener: no further listener of the running dispatch is called.
    void stopPropagation() { stopped_ = true; }

private:
    bool stopped_ = false;
};

/// An application-wide signal. Each is a class of its own, mapped once in the container, so that
/// modules meet without knowing each other:
///
///     class NtfInit final : public Notice<> {};
template <class... Args>
class Notice : public virtual Object, public Signal<Args...> {
public:
    void call(Args... args) { this->dispatch(std::forward<Args>(args)...); }
};

/// The same for a signal whose listeners can stop an event.
template <class... Args>
class StoppableNotice : public virtual Object, public StoppableSignal<Args...> {
public:
    void call(Args... args) { this->dispatch(std::forward<Args>(args)...); }
};
