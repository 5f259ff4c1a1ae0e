#pragma once

#include <exception>

#include "platform/core/error.h"
#include "platform/core/signal.h"

namespace config {

/// Errors that nobody caught, wherever in the game they happened.
class UncaughtErrors final : public virtual Object {
public:
    struct Event {
        const std::exception_ptr error;
        /// Somebody deals with it: it isn't written to the error stream.
        void preventDefault() { prevented = true; }
        bool prevented = false;
    };

    void init() override;

    Signal<Event&> happened;

protected:
    void onDestroy() override { uncaught::setHandler(before_); }

private:
    void report(const std::exception_ptr& error);

    /// The handler of whoever started the game. It hears of every error, too: tests count them.
    uncaught::Handler before_;
    bool reporting_ = false;
};

}  // namespace config
