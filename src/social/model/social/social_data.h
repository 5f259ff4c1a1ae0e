#pragma once

#include <string>
#include <vector>

#include "platform/core/logger.h"
#include "social/model/social/social_proxy.h"
#include "utils/async/async_result.h"

namespace model::social {

/// The social networks of the game, and whom the player knows there.
class SocialData final : public virtual Object {
public:
    explicit SocialData(Inject in);
    void init() override;

    /// True once every network can be used. The first screen waits for it.
    Ref<ITrigger> readyStatus() const { return ready_; }
    const std::vector<Ref<ISocialProxy>>& proxyList() const { return proxies_; }

    /// Succeeds with the list of all friends. Each time they are new objects, known by their ids.
    Ref<IAsyncResult> friends(SocialFriendsRequest::FriendHandler handler);
    /// Succeeds with that friend, or fails with "not found".
    Ref<IAsyncResult> getFriend(const std::string& network, const std::string& id);

protected:
    void onDestroy() override;

private:
    void create(const SocialProxyRequest& request);
    void connectFeature();
    using Answer = void (*)(const SocialFriendsRequest& request, IPromise& promise);
    Ref<IAsyncResult> ask(const Ref<SocialFriendsRequest>& request, Answer answer);

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<NtfRequestSocialProxy> requestProxies_;
    Ref<NtfRequestSocialFriends> requestFriends_;

    std::vector<Ref<ISocialProxy>> proxies_;
    const Ref<Trigger> ready_ = make<Trigger>();
};
using ISocialData = SocialData;

}  // namespace model::social
