#pragma once

#include <optional>
#include <string>

#include "platform/core/logger.h"
#include "platform/system/social_network.h"
#include "services/config/build_settings.h"
#include "services/model/assets/assets.h"
#include "services/model/settings/local_settings.h"
#include "social/model/social/social_proxy.h"
#include "social/model/social/social_status.h"
#include "utils/async/async_result.h"

namespace model::socialFacebook {

/// The player's account in a social network, by the software of his device. The device remembers
/// that he has logged in.
class FacebookConnection final : public virtual Object {
public:
    explicit FacebookConnection(Inject in);
    void init() override;

    Ref<ITrigger> logginedStatus() const { return loggedIn_; }
    /// On whose behalf the game server hears of the login.
    void registerProxy(social::ISocialProxy& proxy) { proxy_ = &proxy; }

    /// At most one login runs at a time. Success is true: the player's key stays in here.
    Ref<IAsyncResult> login();
    /// Asks the network something, "me/friends", after a login. Succeeds with its reply, a record.
    Ref<IAsyncResult> graph(const std::string& method, const std::string& requestMethod,
                            const UrlVariables& params);

private:
    void registerLogin();

    Ref<SocialNetwork> network_;
    Ref<ILogger> logger_;
    Ref<settings::ILocalSettings> settings_;
    Ref<social::ISocialStatus> status_;
    const config::BuildSettings build_;

    const Ref<Trigger> ready_ = make<Trigger>();
    const Ref<Trigger> loggedIn_ = make<Trigger>();
    const Ref<IAsyncResultProducer> login_;
    Weak<social::ISocialProxy> proxy_;
};
using IFacebookConnection = FacebookConnection;

class FacebookSocialProxy final : public social::ISocialProxy {
public:
    static constexpr const char* KEY = "fb";

    explicit FacebookSocialProxy(Inject in) : connection_(in), assets_(in) {}
    void init() override { connection_->registerProxy(*this); }

    bool isVirtual() const override { return false; }
    std::string socialKey() const override { return KEY; }
    std::string logo() const override;
    Ref<ITrigger> connectedStatus() const override { return connection_->logginedStatus(); }
    void login() override { connection_->login(); }

private:
    Ref<IFacebookConnection> connection_;
    Ref<IAssets> assets_;
};

/// Somebody whom the network has named.
class FacebookFriend final : public social::ISocialFriend, public ObservableObject {
public:
    /// What the element lacks is empty.
    FacebookFriend(const ValueRecord& element, const IAssets& assets);

    bool isVirtual() const override { return false; }
    social::Owner* owner() const override { return social::Owner::FRIEND; }
    std::string socialID() const override { return FacebookSocialProxy::KEY; }
    std::string friendID() const override { return id_; }
    std::string fullName() const override { return name_; }
    std::string photo() const override { return photo_; }

private:
    const std::string id_;
    const std::string name_;
    const std::string photo_;
};

class SocialFacebookConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::socialFacebook
