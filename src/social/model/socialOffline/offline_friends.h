#pragma once

#include <string>

#include "player/model/profile/property_scale.h"
#include "services/model/features/directional_feature.h"
#include "services/model/questsGoals/quest_goal.h"
#include "social/model/friendsProfile/friend_decor.h"
#include "social/model/friendsProfile/friend_profile.h"
#include "social/model/social/social_proxy.h"
#include "utils/collections/viewed_array_list.h"

// Friends who are always there: characters of the game, whom the player can visit without a login.

namespace model::socialOffline {

/// Something that stands at such a friend's.
class DecorItem final : public assets::AssetItem {
public:
    DecorItem(assets::IAssetsContainer& container, XmlElement& element);

    const Ref<friendsProfile::FriendDecor> decor;
};

/// An `OfflineFriend` of offlineFriends.xml. His picture is NAME.png.
class OfflineFriendAsset final : public assets::AssetItem {
public:
    OfflineFriendAsset(assets::IAssetsContainer& container, XmlElement& element);

    const std::string photo;
    /// His decor, and the interiors of his houses.
    std::vector<Ref<decor::IDecor>> decor;
    std::vector<Ref<interior::IInterior>> interiors;
};

class OfflineFriendsAssetsList final : public assets::AssetStorage<OfflineFriendAsset> {
public:
    OfflineFriendsAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "OfflineFriend") {}
};

/// These friends come with the story.
class OfflineFriendsFeature final : public features::DirectionalFeature {
public:
    explicit OfflineFriendsFeature(Inject in) : goal_(in.named("offline_friends_enabled")) {}

private:
    Ref<ITrigger> createDefaultRule() override { return goal_->completed(); }

    const Later<questsGoals::IQuestGoal> goal_;
};
using IOfflineFriendsFeature = OfflineFriendsFeature;

/// Their network. Nobody has to log in.
class OfflineSocialProxy final : public social::ISocialProxy {
public:
    static constexpr const char* KEY = "offline";

    bool isVirtual() const override { return true; }
    std::string socialKey() const override { return KEY; }
    Ref<ITrigger> connectedStatus() const override { return StaticTrigger::TRUE; }
};

class OfflineSocialFriend final : public social::ISocialFriend, public ObservableObject {
public:
    OfflineSocialFriend(Ref<OfflineFriendAsset> asset, Ref<text::ITextItem> name)
        : asset_(std::move(asset)), name_(std::move(name)) {}
    void init() override {
        name_->propertyChangedSignal().add(this, [this] { notify("fullName", fullName()); });
    }

    bool isVirtual() const override { return true; }
    social::Owner* owner() const override { return social::Owner::FRIEND; }
    std::string socialID() const override { return OfflineSocialProxy::KEY; }
    std::string friendID() const override { return asset_->name(); }
    std::string fullName() const override { return name_->render(); }
    std::string photo() const override { return asset_->photo; }

private:
    const Ref<OfflineFriendAsset> asset_;
    const Ref<text::ITextItem> name_;
};

/// Such a friend is always a little ahead of the player.
class OfflineFirendProfile final : public friendsProfile::IFriendProfile, public ObservableObject {
public:
    /// Without a record his home is empty.
    OfflineFirendProfile(const OfflineFriendAsset* asset,
                         Ref<profile::IProfilePropertyScale> playersLevel)
        : playersLevel_(std::move(playersLevel)),
          decor_(asset ? make<ViewedArrayList>(asset->decor) : make<ViewedArrayList>()),
          interiors_(asset ? make<ViewedArrayList>(asset->interiors) : make<ViewedArrayList>()) {}

    int level() const override { return (toInt32(playersLevel_->value()) / 11 + 1) * 11 + 3; }
    ListOf<decor::IDecor> decorList() const override { return decor_; }
    ListOf<interior::IInterior> interiorList() const override { return interiors_; }

private:
    const Ref<profile::IProfilePropertyScale> playersLevel_;
    const Ref<ViewedArrayList> decor_;
    const Ref<ViewedArrayList> interiors_;
};

class SocialOfflineConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::socialOffline
