/*
 * Gathers the proxies of the social networks and answers questions about friends. init() sends out
 * a request that collects makers of proxies; once it completes, create() builds the proxies and
 * waits until all of them are ready, which sets ready_. Questions that come earlier are held back
 * by ask() until then, and the caller gets their answers through a promise.
 */
#include "social/model/social/social_data.h"

#include "player/model/profile/profile_data.h"
#include "services/config/application_mode.h"
#include "social/model/friends/friends_feature.h"
#include "utils/async/async_results.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_listener.h"

namespace model::social {

const PropertyTable* ISocialFriend::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&ISocialFriend::isVirtual>("virtual")
                                           .add<&ISocialFriend::owner>("owner")
                                           .add<&ISocialFriend::fullName>("fullName")
                                           .add<&ISocialFriend::photo>("photo");
    return &table;
}

void SocialFriendsRequest::execute(const std::string& network, const Fetch& fetch) {
    // An empty network_ means that every network is asked.
    if (!network_.empty() && network_ != network) return;
    // The callback holds a reference to the request, so a late answer still finds it alive.
    fetch(working_->suspend(this),
          [self = Ref(this)](const Ref<ISocialFriend>& person) { self->accept(person); });
}

void SocialFriendsRequest::accept(const Ref<ISocialFriend>& person) {
    // A request for friend "7" of one network drops friend "8" of the same network, should the
    // fetch deliver both. Without a network everybody is accepted.
    if (!network_.empty() && (person->socialID() != network_ || person->friendID() != id_)) return;
    friends_.push_back(person);
    if (handler_) handler_(person);
}

SocialData::SocialData(Inject in)
    : injector_(in.injector()), logger_(in), requestProxies_(in), requestFriends_(in) {}

void SocialData::init() {
    if (injector_.get<config::ApplicationMode>() == config::ApplicationMode::MATH3_EDITOR) {
        // The editor asks for no proxies, so ready_ is set at once; otherwise ask() would hold its
        // questions back for good.
        ready_->setTriggerValue(true);
        return;
    }
    const auto request = make<SocialProxyRequest>();
    requestProxies_->call(*request);
    request->addCompleteHandler(this, [this, asked = request.get()] { create(*asked); });
}

void SocialData::create(const SocialProxyRequest& request) {
    std::vector<Ref<ITrigger>> all;
    for (const auto& makeProxy : request.list()) {
        const Ref<ISocialProxy> proxy = makeProxy(injector_);
        proxies_.push_back(proxy);
        all.push_back(proxy->readyStatus());
        logger_->debug("Зарагистрирован прокси {0}", {proxy});
        // Each proxy is mapped under its own key as soon as it is ready, without waiting for the
        // others. The plain pointer relies on proxies_ to keep the proxy alive.
        onTriggered(this, proxy->readyStatus(), [this, proxy = proxy.get()] {
            injector_.map<ISocialProxy>(proxy->socialKey()).toValue(proxy);
            logger_->debug("Готов прокси {0}", {proxy});
        });
    }
    onTriggered(this, make<AndTrigger>(all), [this] {
        logger_->debug("Все прокси готовы");
        ready_->setTriggerValue(true);
        connectFeature();
    });
}

/// Friends of a real network are worth the button, however far the story is.
void SocialData::connectFeature() {
    onTriggered(this, injector_.get<profile::IProfileData>()->readyStatus(), [this] {
        const auto feature = injector_.get<friends::IFriendsFeature>();
        for (const Ref<ISocialProxy>& each : proxies_) {
            if (!each->isVirtual()) feature->requestSlot()->connect(each->connectedStatus());
        }
    });
}

Ref<IAsyncResult> SocialData::friends(SocialFriendsRequest::FriendHandler handler) {
    return ask(
        make<SocialFriendsRequest>(std::move(handler)),
        [](const SocialFriendsRequest& request, IPromise& promise) {
            promise.complete(Value::makeList({request.friends().begin(), request.friends().end()}));
        });
}

Ref<IAsyncResult> SocialData::getFriend(const std::string& network, const std::string& id) {
    return ask(make<SocialFriendsRequest>(network, id),
               [](const SocialFriendsRequest& request, IPromise& promise) {
                   // Nobody found is an error for a single friend, while friends() completes with
                   // an empty list.
                   if (request.friends().empty()) return promise.error("not found");
                   promise.complete(request.friends().front());
               });
}

Ref<IAsyncResult> SocialData::ask(const Ref<SocialFriendsRequest>& request, Answer answer) {
    const auto result = make<PromiseResult>();
    onTriggered(this, ready_, [this, request, answer, result] {
        requestFriends_->call(*request);
        request->addCompleteHandler(this, [request, answer, result] { answer(*request, *result); });
    });
    return result;
}

void SocialData::onDestroy() {
    // The member is emptied first, so whatever destroy() sets off no longer finds these proxies in
    // it.
    for (const Ref<ISocialProxy>& each : std::exchange(proxies_, {})) each->destroy();
}

}  // namespace model::social
