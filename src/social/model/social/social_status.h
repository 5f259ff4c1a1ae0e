#pragma once

#include <map>
#include <string>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "services/config/config_environment.h"
#include "services/model/service/service.h"
#include "social/model/social/social_proxy.h"

namespace model::social {

/// Tells the game server as whom the player is known in a social network.
class SocialStatus final : public virtual Object {
public:
    explicit SocialStatus(Inject in) : service_(in), logger_(in), environment_(in) {}

    /// Succeeds with the server's reply. A network that is registered, or is about to be, isn't
    /// sent again. `params` are what the network gives for it, secrets among them.
    Ref<IAsyncResult> socialLogin(const ISocialProxy& proxy, const ValueRecord& params) {
        return send("login", proxy, params);
    }
    Ref<IAsyncResult> socialAuth(const ISocialProxy& proxy, const ValueRecord& params) {
        return send("auth", proxy, params);
    }

private:
    Ref<IAsyncResult> send(const std::string& kind, const ISocialProxy& proxy,
                           const ValueRecord& params);

    Ref<service::IService> service_;
    Ref<ILogger> logger_;
    Ref<config::ConfigEnvironment> environment_;
    /// By the keys of the networks.
    std::map<std::string, Ref<IAsyncResult>> registered_;
};
using ISocialStatus = SocialStatus;

}  // namespace model::social
