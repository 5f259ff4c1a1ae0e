#pragma once

#include "platform/system/social_network.h"

namespace standalone {

/// Stands in for a social network when the player has none. Its people are characters of the game,
/// and everybody knows everybody: a login needs no dialog.
class Neighbourhood final : public SocialNetwork {
public:
    /// Says how somebody is called in the player's language.
    using NameOf = std::function<std::string(const std::string& id)>;

    explicit Neighbourhood(NameOf nameOf) : nameOf_(std::move(nameOf)) {}

    void init(const std::string& applicationId, std::function<void()> ready) override;
    std::optional<Token> currentToken() const override;
    void login(const Permissions& permissions,
               std::function<void(const LoginAnswer&)> done) override;
    void graph(const std::string& address, const std::string& method, const UrlVariables& params,
               std::function<void(const std::string&)> done) override;

private:
    const NameOf nameOf_;
};

}  // namespace standalone
