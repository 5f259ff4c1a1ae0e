#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "platform/core/context.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "services/model/service/service.h"
#include "social/model/friendsProfile/friend_profile.h"
#include "utils/collections/viewed_array_list.h"
#include "utils/workflow/invokable.h"

namespace model::friendsProfile {

/// What the game server knows of a friend. It fills in when the server answers.
class DefaultFriendProfile final : public IFriendProfile, public ObservableObject {
public:
    int level() const override { return level_; }
    ListOf<decor::IDecor> decorList() const override { return decor_; }
    ListOf<interior::IInterior> interiorList() const override { return interiors_; }

private:
    friend class DefaultFirendsProfileProvider;

    void setLevel(int level);

    int level_ = 0;
    const Ref<ViewedArrayList> decor_ = make<ViewedArrayList>();
    const Ref<ViewedArrayList> interiors_ = make<ViewedArrayList>();
};

/// Asks the game server for the profiles of all friends who turn up at about the same time.
class DefaultFirendsProfileProvider final : public IFirendProfileProvider, public IInvokable {
public:
    explicit DefaultFirendsProfileProvider(Inject in);

    /// A friend's profile is always the same object.
    Ref<IFriendProfile> create(const Ref<social::ISocialFriend>& person) override;

private:
    /// One of the things that the server knows of a friend.
    struct Stat {
        std::string name;
        void (DefaultFirendsProfileProvider::*fill)(DefaultFriendProfile&, const Value&) const;
        /// The friends about whom the server is still to be asked.
        std::vector<std::string> ids;
    };

    /// Sends the batch.
    void invoke(const Value&, const std::vector<Value>&) override;
    void ask(Stat& stat);
    void tryAgainLater();
    void fillLevel(DefaultFriendProfile& profile, const Value& stat) const;
    void fillDecor(DefaultFriendProfile& profile, const Value& stat) const;
    void fillInteriors(DefaultFriendProfile& profile, const Value& stat) const;

    Ref<service::IService> service_;
    Ref<location::LocationAssetsList> locations_;
    Ref<inventory::InventoryItemAssetsList> items_;
    Ref<interior::InteriorAssetsList> interiors_;
    Ref<displayAnimation::IDisplayAnimationsFactory> animations_;

    std::map<std::string, Ref<DefaultFriendProfile>> profiles_;
    std::array<Stat, 3> stats_ = {
        {{"level", &DefaultFirendsProfileProvider::fillLevel, {}},
         {"decor", &DefaultFirendsProfileProvider::fillDecor, {}},
         {"interior", &DefaultFirendsProfileProvider::fillInteriors, {}}}};
    const Ref<BufferedTimeout> batch_ = make<BufferedTimeout>(300, 1500, this);
};

}  // namespace model::friendsProfile
