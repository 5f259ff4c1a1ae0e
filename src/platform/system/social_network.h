#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/encoding/url.h"
#include "platform/core/object.h"

/// A social network, through the software that the system has for it. Answers come on later turns.
class SocialNetwork : public virtual Object {
public:
    using Permissions = std::vector<std::string>;

    /// The player's key to the network. It is a secret.
    struct Token {
        std::string text;
        Permissions permissions;
    };
    struct LoginAnswer {
        bool cancelled = false;
        /// Empty when all went well.
        std::string error = {};
        std::optional<Token> token = {};
        Permissions declined = {};
    };

    using Object::init;
    /// Has to be done first. `ready` is called when the network can be used.
    virtual void init(const std::string& applicationId, std::function<void()> ready) = 0;

    virtual std::optional<Token> currentToken() const = 0;
    /// Shows the network's own dialog.
    virtual void login(const Permissions& permissions,
                       std::function<void(const LoginAnswer&)> done) = 0;
    /// Asks the network something: "…/me/friends". The reply is a JSON text; without one it is
    /// empty.
    virtual void graph(const std::string& address, const std::string& method,
                       const UrlVariables& params,
                       std::function<void(const std::string& reply)> done) = 0;
};
