#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/context.h"
#include "social/model/social/shared.h"
#include "social/model/social/social_friend.h"
#include "utils/request/request.h"

namespace model::social {

/// The player's connection with one social network. The container gives each by its key, once it
/// can be used.
class ISocialProxy : public virtual Object {
public:
    /// Its friends are characters of the game, who need no login.
    virtual bool isVirtual() const = 0;
    virtual bool isSocialNetwork() const { return false; }
    virtual std::string socialKey() const = 0;
    /// A picture; empty for none.
    virtual std::string logo() const { return {}; }

    /// Whether it can be used.
    virtual Ref<ITrigger> readyStatus() const { return StaticTrigger::TRUE; }
    /// Whether the player is logged in.
    virtual Ref<ITrigger> connectedStatus() const = 0;
    virtual void login() {}
    /// The player himself; null where the network doesn't tell.
    virtual Ref<ISocialFriend> socialProfile() const { return nullptr; }

    virtual bool canInvate() const { return false; }
    virtual void inviteFriends(const Ref<IShared>&) {}
};

/// Collects the networks of a build. A module that can't name its network yet holds the request.
class SocialProxyRequest final : public Request {
public:
    template <class Proxy>
    void registerProxyClass() {
        list_.push_back(
            [](Injector& injector) -> Ref<ISocialProxy> { return injector.create<Proxy>(); });
    }

    using MakeProxy = std::function<Ref<ISocialProxy>(Injector&)>;
    const std::vector<MakeProxy>& list() const { return list_; }

private:
    std::vector<MakeProxy> list_;
};
/// Sent once, when somebody first asks for the networks.
class NtfRequestSocialProxy final : public Notice<SocialProxyRequest&> {};

/// Asks the networks for friends: all, or one. Each may take its time.
class SocialFriendsRequest final : public virtual Object {
public:
    using FriendHandler = std::function<void(const Ref<ISocialFriend>&)>;
    /// Hands over a network's friends one by one, and releases the hold after the last.
    using Fetch = std::function<void(const Ref<ISuspended>& hold, const FriendHandler& append)>;

    /// `handler` hears of each friend as soon as he is known.
    explicit SocialFriendsRequest(FriendHandler handler) : handler_(std::move(handler)) {}
    /// For one friend only.
    SocialFriendsRequest(std::string network, std::string id)
        : network_(std::move(network)), id_(std::move(id)) {}

    /// For networks: fetches, unless only friends of others are wanted.
    void execute(const std::string& network, const Fetch& fetch);

    /// Runs once no network holds it any more.
    void addCompleteHandler(Object* owner, std::function<void()> handler) {
        working_->addCompleteHandler(owner, std::move(handler));
    }
    const std::vector<Ref<ISocialFriend>>& friends() const { return friends_; }

private:
    void accept(const Ref<ISocialFriend>& person);

    const FriendHandler handler_;
    const std::string network_;
    const std::string id_;
    const Ref<Request> working_ = make<Request>();
    std::vector<Ref<ISocialFriend>> friends_;
};
using ISocialFriendsRequest = SocialFriendsRequest;
class NtfRequestSocialFriends final : public Notice<ISocialFriendsRequest&> {};

}  // namespace model::social
