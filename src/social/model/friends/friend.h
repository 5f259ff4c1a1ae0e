#pragma once

#include "datafiles/assets/xml/interval_asset.h"
#include "social/model/friends/friends.h"
#include "social/model/friendsProfile/friend_profile.h"
#include "utils/binding/property_bridge.h"

namespace model::dataStorage {
class DataStorage;
struct UserFriendsRecord;
}  // namespace model::dataStorage

namespace model::friends {

/// A `FriendProfile` of friends.xml: what visits are like.
class FriendProfileAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    /// How long a visit counts.
    const Ref<assets::IntervalAsset> updateInterval =
        getFirstAssetItem<assets::IntervalAsset>("updateInterval");
    const Ref<assets::IntervalAsset> aliveInterval =
        getFirstAssetItem<assets::IntervalAsset>("aliveInterval");
    /// For each thing that may lie about.
    const std::vector<double> junkChance = getPropertyList("junkChance", textToNumber);
};

class FriendProfileAssetsList final : public assets::AssetStorage<FriendProfileAsset> {
public:
    FriendProfileAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "FriendProfile") {}

    const Ref<FriendProfileAsset>& defaultProfile() const { return getAsset("default"); }
};

/// Stands for somebody of whom only the id is known.
class FakeSocialFriend final : public social::ISocialFriend, public ObservableObject {
public:
    FakeSocialFriend(std::string network, std::string id)
        : network_(std::move(network)), id_(std::move(id)) {}

    bool isVirtual() const override { return true; }
    social::Owner* owner() const override { return social::Owner::FRIEND; }
    std::string socialID() const override { return network_; }
    std::string friendID() const override { return id_; }
    std::string fullName() const override { return "???"; }
    std::string photo() const override { return {}; }

private:
    const std::string network_;
    const std::string id_;
};

/// A friend of a social network. The player's visits are rows of the table `UserFriends`.
class Friend final : public IFriend, public ObservableObject {
public:
    Friend(Inject in, Ref<social::ISocialFriend> person);
    void init() override;

    /// His network tells of him again: who he is, or his name in another language.
    void meet(const Ref<social::ISocialFriend>& person);

    std::string friendID() const override { return id_; }
    std::string socialNetworkKey() const override { return person_->socialID(); }
    std::string socialNetworkID() const override { return person_->friendID(); }
    bool isVirtual() const override { return person_->isVirtual(); }
    social::Owner* owner() const override { return person_->owner(); }
    std::string photo() const override { return person_->photo(); }
    std::string fullName() const override { return person_->fullName(); }

    int level() const override { return profile_->level(); }
    ListOf<decor::IDecor> decorList() const override { return profile_->decorList(); }
    Ref<ISuspended> displayInterior(const Ref<location::LocationAsset>& location, PlaceOf placeOf,
                                    const Ref<Clock>& clock) override;

    bool visited() const override;
    void visit() override;
    int numJunks() const override;
    void spendNumJunks() override;

private:
    void follow();
    /// Null before the first visit. Another device may have brought it since.
    Ref<dataStorage::UserFriendsRecord> row() const;

    const std::string id_;
    Ref<social::ISocialFriend> person_;
    Ref<ILogger> logger_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<FriendProfileAsset> rules_;
    Ref<NtfFriendVisited> visited_;
    Ref<friendsProfile::IFriendProfile> profile_;
    Ref<NotifyPropertyBridge> personBridge_;
};

}  // namespace model::friends
