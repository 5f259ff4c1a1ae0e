#pragma once

#include <exception>
#include <string>

#include "services/model/service/transport.h"

namespace model::service {

/// Tells the game server of errors, past its client: so it works before the game is configured,
/// before the login and while the server seems to be out of reach. What doesn't arrive is lost.
class ErrorReports final : public virtual Object {
public:
    ErrorReports(Ref<ITransport> transport, int buildNumber)
        : transport_(std::move(transport)), build_(std::to_string(buildNumber)) {}

    /// An error that passes several reporters on its way up is sent once.
    void sendError(const std::exception_ptr& error);
    void sendErrorRaw(const std::string& message, const std::string& name,
                      const std::string& stack);

private:
    const Ref<ITransport> transport_;
    const std::string build_;
    std::exception_ptr last_;
};

}  // namespace model::service
