/*
 * Counts gifts sent and friends visited, and waits for a login to a social network. Gifts and
 * visits move the count with each notice. The network task goes in two steps, first until the
 * social data is ready, then until the network that its record names is connected.
 */
#include "story/model/questTasks/social_tasks.h"

#include <algorithm>

#include "social/model/friends/friends.h"
#include "social/model/friends/friends_feature.h"
#include "social/model/gifts/gifts.h"
#include "social/model/social/social_data.h"
#include "social/model/socialOffline/offline_friends.h"
#include "story/model/questTasksHelper/show_friends.h"
#include "utils/trigger/on_triggered.h"

namespace model::questTasks {

void MakeGiftTask::initListening(Object* listener) {
    // Both requests are bundled so that one release() ends them together; they last until
    // destroyListening().
    friends_ =
        make<SuspendedCollection>(service<friends::IFriendsFeature>()->request(this),
                                  service<socialOffline::IOfflineFriendsFeature>()->request(this));
    service<gifts::NtfGiftSended>()->add(listener, [this] { incrementTaskProgress(); });
}

void MakeGiftTask::destroyListening() {
    // The field is emptied before the release, so a second call finds null and does nothing.
    if (friends_) std::exchange(friends_, nullptr)->release();
}

MakeGiftTask::Helper MakeGiftTask::createHelper() {
    return injector().create<questTasksHelper::ShowFriends>();
}

void VisitFriendTask::initListening(Object* listener) {
    service<friends::NtfFriendVisited>()->add(listener, [this] { incrementTaskProgress(); });
}

void ConnectToSocialNetworkTask::initListening(Object* listener) {
    const auto social = service<social::ISocialData>();
    // The listener is held weakly, so that this callback doesn't prolong its life.
    onTriggered(listener, social->readyStatus(), [this, listener = Weak(listener), social] {
        const std::string& key = record().socialKey;
        const auto& networks = social->proxyList();
        const auto found = std::ranges::find_if(networks, [&](const auto& each) {
            return each->socialKey() == key && !each->isSocialNetwork();
        });
        if (found == networks.end()) {
            return service<ILogger>()->warn("Social network {0} not found", {key});
        }
        // Adds the whole total at once, so that one login completes the task whatever its total:
        // from 0 with a total of 3, it comes to 3.
        onTriggered(listener.get(), (*found)->connectedStatus(),
                    [this] { incrementTaskProgress(progressTotal()); });
    });
}

}  // namespace model::questTasks
