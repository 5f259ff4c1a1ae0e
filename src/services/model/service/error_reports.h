#pragma once

#include <exception>
#include <string>
#include <utility>
#include <vector>

#include "platform/system/settings.h"
#include "services/model/service/transport.h"

namespace model::service {

/// The name that reports carry for an error.
std::string nameOf(const std::exception_ptr& error);

/// A text as reports may carry it: without secrets, and without the folders above the game's own,
/// which are often named after the player.
std::string anonymous(std::string text);

/// Tells the game server of errors, past its client: so it works before the game is configured,
/// before the login and while the server seems to be out of reach. What doesn't arrive is lost.
///
/// Nothing is sent before the player's consent, where that is due. What happens until then waits
/// for it, and is lost if the game ends before.
class ErrorReports final : public virtual Object {
public:
    /// `memory` knows from earlier starts whether reports may leave this machine. Null if they
    /// never do.
    ErrorReports(Ref<ITransport> transport, int buildNumber, Ref<Settings> memory)
        : transport_(std::move(transport)),
          build_(std::to_string(buildNumber)),
          memory_(std::move(memory)) {}

    /// The player has given his consent, or none is due.
    void permit();

    /// True for the first who asks. An error passes several reporters on its way up, and only that
    /// one shall report it.
    bool claim(const std::exception_ptr& error) { return std::exchange(last_, error) != error; }

    /// Unless somebody has claimed it.
    void sendError(const std::exception_ptr& error);
    void sendErrorRaw(const std::string& message, const std::string& name,
                      const std::string& stack);

private:
    bool isPermitted() const;
    void post(const std::string& json);

    const Ref<ITransport> transport_;
    const std::string build_;
    const Ref<Settings> memory_;
    std::vector<std::string> waiting_;
    std::exception_ptr last_;
};

}  // namespace model::service
