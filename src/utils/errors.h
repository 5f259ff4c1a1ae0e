#pragma once

#include <string>
#include <string_view>

#include "platform/core/error.h"
#include "platform/core/object.h"

namespace utils {

/// A member that a base class leaves to its subclasses, or that a class doesn't support. Name the
/// object and the member where that helps to find it.
class NotImplementsError : public Error {
public:
    explicit NotImplementsError(const Object* target = nullptr, std::string_view member = {});
};

/// A case that no branch handles, or an entry that isn't there.
class NoMatchError : public Error {
public:
    explicit NoMatchError(const std::string& message = {});

    /// For places where an expression has to fail.
    [[noreturn]] static void throwError() { throw NoMatchError(); }
};

/// An expected failure that the player was told about already, or needs not be: nobody shows a
/// message about the connection for it.
class SilentError : public Error {
public:
    explicit SilentError(const std::string& message = {}) : Error(message) {}
};

/// A one-time operation was called again.
class AlreadyCalled : public Error {
public:
    explicit AlreadyCalled(const std::string& message = {}) : Error(message) {}
};

/// An operation that the object's present state doesn't allow.
class IllegalOperationError : public Error {
public:
    explicit IllegalOperationError(const std::string& message = {}) : Error(message) {}
};

}  // namespace utils
