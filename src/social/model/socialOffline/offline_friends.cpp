#include "social/model/socialOffline/offline_friends.h"

#include "services/model/data/load_static_data_abstract.h"
#include "utils/trigger/on_triggered.h"

namespace model::socialOffline {

DecorItem::DecorItem(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      decor(make<friendsProfile::FriendDecor>(
          assetFromStorage<location::LocationAssetsList>("location"),
          assetFromStorage<inventory::InventoryItemAssetsList, inventory::DecorInventoryItemAsset>(
              "inventoryItem"),
          getFirstNumber("x"), getFirstNumber("y"),
          env().injector().get<displayAnimation::IDisplayAnimationsFactory>())) {}

OfflineFriendAsset::OfflineFriendAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      photo(env().injector().get<IAssets>()->imageFileSource(name() + ".png")) {
    for (const Ref<DecorItem>& each : getAssetsList<DecorItem>("DecorItem")) {
        decor.push_back(each->decor);
    }
    const auto known = env().injector().get<interior::InteriorAssetsList>();
    const auto animations = env().injector().get<displayAnimation::IDisplayAnimationsFactory>();
    for (const std::string& each : getPropertyList("interiorItem")) {
        if (!known->hasAsset(each)) continue;
        interiors.push_back(make<interior::InteriorFromAsset>(known->getAsset(each), animations));
    }
}

namespace {

class LoadSocialOfflineStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

private:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<OfflineFriendsAssetsList>(assets().xmlDataFile("offlineFriends.xml"));
        appendTextLibrary("text/%s/offlineFriends.xml");
    }
};

/// The network is there as soon as its friends are known.
class RegisterOfflineSocialProxy final : public Command {
public:
    explicit RegisterOfflineSocialProxy(Inject in) : request_(in), staticData_(in) {}

    void execute() override {
        const Ref<ISuspended> waiting = request_->suspend(this);
        onTriggered(nullptr, staticData_->readyStatus(), [request = request_, waiting] {
            request->registerProxyClass<OfflineSocialProxy>();
            waiting->release();
        });
    }

private:
    Ref<social::SocialProxyRequest> request_;
    Ref<IStaticData> staticData_;
};

class RequestFriends final : public Command {
public:
    explicit RequestFriends(Inject in) : request_(in), feature_(in), list_(in), texts_(in) {}

    void execute() override {
        if (!feature_->active()->triggerValue()) return;
        request_->execute(OfflineSocialProxy::KEY, [this](const auto& hold, const auto& append) {
            for (const Ref<OfflineFriendAsset>& each : list_->list()) {
                append(make<OfflineSocialFriend>(
                    each, texts_->getText("full_name", {"offlineFriends", each->name()})));
            }
            hold->release();
        });
    }

private:
    Ref<social::ISocialFriendsRequest> request_;
    Ref<IOfflineFriendsFeature> feature_;
    Ref<OfflineFriendsAssetsList> list_;
    Ref<text::ITextStorage> texts_;
};

class OfflineFirendProfileProvider final : public friendsProfile::IFirendProfileProvider {
public:
    explicit OfflineFirendProfileProvider(Inject in) : list_(in), level_(in.named("level")) {}

    Ref<friendsProfile::IFriendProfile> create(const Ref<social::ISocialFriend>& person) override {
        const std::string id = person->friendID();
        return make<OfflineFirendProfile>(list_->hasAsset(id) ? list_->getAsset(id).get() : nullptr,
                                          level_);
    }

private:
    Ref<OfflineFriendsAssetsList> list_;
    Ref<profile::IProfilePropertyScale> level_;
};

}  // namespace

void SocialOfflineConfig::configure() {
    command<NtfRequestStaticData, LoadSocialOfflineStaticData>();
    command<social::NtfRequestSocialProxy, RegisterOfflineSocialProxy>();
    command<social::NtfRequestSocialFriends, RequestFriends>();
    map<IOfflineFriendsFeature>().toSingleton();
    map<friendsProfile::IFirendProfileProvider>(OfflineSocialProxy::KEY)
        .toSingleton<OfflineFirendProfileProvider>();
}

}  // namespace model::socialOffline
