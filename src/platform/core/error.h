#pragma once

#include <exception>
#include <functional>
#include <stdexcept>
#include <string>

/// The base of all errors that the game raises itself. The id tells kinds of platform errors apart
/// (0 for the rest); `name()` is the class name that reports carry.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message, int id = 0) : std::runtime_error(message), id_(id) {}

    std::string message() const { return what(); }
    int id() const { return id_; }
    virtual std::string name() const;

private:
    int id_;
};

/// An index or a length outside of what it refers to.
class RangeError : public Error {
public:
    using Error::Error;
};

/// Data that ended early, is malformed or claims absurd sizes.
class DataError : public Error {
public:
    using Error::Error;
};

/// Errors that nobody caught. Whoever runs callbacks one after another (the frame loop, the end of
/// an object) reports here and goes on.
namespace uncaught {

using Handler = std::function<void(std::exception_ptr)>;

/// Replaces the handler and returns the one before. Without one, errors go to the error stream.
Handler setHandler(Handler handler);
void report(std::exception_ptr error);

/// Runs `work`; what it throws is reported, not passed on. Tells whether it ended well.
template <class Work>
bool guard(Work&& work) {
    try {
        work();
        return true;
    } catch (...) {
        report(std::current_exception());
        return false;
    }
}

}  // namespace uncaught

/// For steps that must all run, such as the release of several holds: the first error reaches the
/// caller when the last step is done, any further one is reported.
class FirstError {
public:
    template <class Step>
    void guard(Step&& step) {
        try {
            step();
        } catch (...) {
            keep(std::current_exception());
        }
    }
    void rethrow() const;

private:
    void keep(std::exception_ptr error);

    std::exception_ptr first_;
};

/// The message of any caught error.
std::string messageOf(std::exception_ptr error);
