#pragma once

#include <exception>
#include <optional>
#include <utility>

#include "platform/core/error.h"
#include "utils/functional/converters.h"

namespace utils {

/// Fits every `Maybe`: there is no value.
struct Nothing {
    static const Nothing INSTANCE;
};
inline constexpr Nothing Nothing::INSTANCE;

/// A value that may be missing, such as the dialog of a quest that has none.
template <class T>
class Maybe {
public:
    Maybe(Nothing = Nothing::INSTANCE) {}
    explicit Maybe(T value) {
        if (!isAbsent(value)) value_ = std::move(value);
    }

    /// Calls the handler with the value when there is one.
    template <class Handler>
    void maybe(Handler handler) const {
        if (value_) handler(*value_);
    }

private:
    std::optional<T> value_;
};

template <class T>
Maybe<T> Just(T value) {
    return Maybe<T>(std::move(value));
}

/// An attempt that may fail without harm. A chain reads: the first way, else the second, else …
///
///     Try(readTable).catchError(readOtherCopy).catchError(startAnew).takeResult(use);
template <class Result>
class Try {
public:
    template <class Attempt>
    explicit Try(Attempt attempt) {
        try {
            result_ = attempt();
        } catch (...) {
            error_ = messageOf(std::current_exception());
        }
    }

    /// Makes the next attempt when this one failed.
    template <class Attempt>
    Try catchError(Attempt fallback) const {
        return result_ ? *this : Try(std::move(fallback));
    }

    /// Calls the handler unless the attempt failed.
    template <class Handler>
    void takeResult(Handler handler) const {
        if (result_) handler(*result_);
    }

    /// What went wrong, for a log; empty after a success.
    const std::string& error() const { return error_; }

private:
    std::optional<Result> result_;
    std::string error_;
};

template <class Attempt>
Try(Attempt) -> Try<std::invoke_result_t<Attempt&>>;

}  // namespace utils
