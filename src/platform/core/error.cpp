/*
 * Names errors, holds the handler for those that nobody caught and keeps the first failure of
 * several steps. `FirstError` hands further failures to `report`, which falls back to stderr.
 */
#include "platform/core/error.h"

#include <cstdio>
#include <utility>

#include "platform/core/names.h"
#include "platform/core/value.h"

std::string Error::name() const {
    return shortName(typeid(*this));
}

namespace uncaught {
namespace {

// Made on first use, so it is ready even for errors during static initialization.
Handler& current() {
    static Handler handler;
    return handler;
}

}  // namespace

Handler setHandler(Handler handler) {
    return std::exchange(current(), std::move(handler));
}

void report(std::exception_ptr error) {
    // Runs a copy, so a handler may replace itself while it works.
    if (const Handler handler = current()) {
        handler(error);
        return;
    }
    std::fprintf(stderr, "Uncaught error: %s\n", messageOf(error).c_str());
}

}  // namespace uncaught

void FirstError::keep(std::exception_ptr error) {
    if (first_) {
        uncaught::report(std::move(error));
    } else {
        first_ = std::move(error);
    }
}

void FirstError::rethrow() const {
    if (first_) std::rethrow_exception(first_);
}

std::string messageOf(std::exception_ptr error) {
    if (!error) return {};
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return known.what();
    } catch (...) {
        return "unknown error";
    }
}
