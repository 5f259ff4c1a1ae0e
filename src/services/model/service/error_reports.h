#pragma once

#include <exception>
#include <string>
#include <utility>

#include "services/model/service/transport.h"

namespace model::service {

/// The name that reports carry for an error.
std::string nameOf(const std::exception_ptr& error);

/// Tells the game server of errors, past its client: so it works before the game is configured,
/// before the login and while the server seems to be out of reach. What doesn't arrive is lost.
class ErrorReports final : public virtual Object {
public:
    ErrorReports(Ref<ITransport> transport, int buildNumber)
        : transport_(std::move(transport)), build_(std::to_string(buildNumber)) {}

    /// True for the first who asks. An error passes several reporters on its way up, and only that
    /// one shall report it.
    bool claim(const std::exception_ptr& error) { return std::exchange(last_, error) != error; }

    /// Unless somebody has claimed it.
    void sendError(const std::exception_ptr& error);
    void sendErrorRaw(const std::string& message, const std::string& name,
                      const std::string& stack);

private:
    const Ref<ITransport> transport_;
    const std::string build_;
    std::exception_ptr last_;
};

}  // namespace model::service
