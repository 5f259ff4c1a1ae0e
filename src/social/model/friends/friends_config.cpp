/*
 * Wires the friends feature together: which command answers which notice, which mediator serves
 * which view, and which models are singletons. A click on a friend runs SelectFriend, which sends
 * out a request that others may hold, keeps the waiting window informed, and sets the current
 * friend when the request completes.
 */
#include "services/model/data/load_static_data_abstract.h"
#include "social/model/friends/friend.h"
#include "social/model/friends/friends_feature.h"
#include "social/model/friendsProfile/default_profiles.h"
#include "social/view/friends/friend_home_mediators.h"
#include "social/view/friends/friends_button_mediator.h"
#include "social/view/friends/friends_window.h"

namespace model::friends {
namespace {

class LoadFriendsConfig final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

private:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<FriendProfileAssetsList>(assets().xmlDataFile("friends.xml"));
    }
};

/// Takes the player to a friend, once all is prepared.
class SelectFriend final : public Command {
public:
    explicit SelectFriend(Inject in) : picked_(in), friends_(in), request_(in), waiting_(in) {}

    void execute() override {
        const auto request = make<FriendDataRequest>(picked_);
        // The waiting window is given this promise before the request goes out, and the completion
        // handler below fulfils it.
        const auto ready = make<PromiseResult>();
        waiting_->wait(ready);
        // Listeners can hold the request during this call. The handler is added after it, so that
        // the visit waits for those who did.
        request_->call(*request);
        // The handler captures its own references and not the command, so it doesn't depend on the
        // command living until then.
        request->addCompleteHandler(nullptr, [friends = friends_, picked = picked_, ready] {
            ready->complete();
            friends->setCurrentFriend(picked);
        });
    }

private:
    Ref<IFriend> picked_;
    Ref<IFriends> friends_;
    Ref<NtfRequestFriendData> request_;
    Ref<display::IWaitingWindow> waiting_;
};

}  // namespace

void FriendsConfig::configure() {
    // No command is bound to these two notices here, yet SelectFriend injects the first.
    injector().ensure<NtfRequestFriendData>();
    injector().ensure<NtfFriendVisited>();
    command<NtfRequestStaticData, LoadFriendsConfig>();
    command<NtfFriendButtonClicked, SelectFriend>();
    command<NtfRequestFriendsWindow, view::friends::ShowFriendsWindow>();
    {
        using namespace view::friends;
        mediator<IFriendsButtonView, FriendsButtonMediator>();
        mediator<FriendsOfferView, FriendsOfferMediator>();
        mediator<FriendView, FriendMediator>();
        mediator<SocialView, SocialMediator>();
        mediator<InviteView, InviteMediator>();
        // Two mediators share this view, one for the decor and one for the interiors.
        mediator<view::home::FriendLocationView, FriendDecorMediator>();
        mediator<view::home::FriendLocationView, FriendInteriorMediator>();
    }
    map<IFriends>().toSingleton();
    map<IFriendsFeature>().toSingleton();
    map<friendsProfile::IFirendProfileProvider>()
        .toSingleton<friendsProfile::DefaultFirendsProfileProvider>();
}

}  // namespace model::friends
