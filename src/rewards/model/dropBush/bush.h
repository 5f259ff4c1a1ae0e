#pragma once

#include <string>
#include <utility>

#include "rewards/model/dropBush/bush_assets.h"
#include "services/model/features/directional_feature.h"
#include "services/model/timers/timer.h"
#include "social/model/friends/friends.h"

namespace model::dataStorage {
class DataStorage;
}

namespace model::dropBush {

/// A bush of a location. Shaken, it drops something and rests for some hours. Tells of "unlocked"
/// and "ready". The container gives the player's own by their names.
class IBush : public virtual INotifyPropertyChanged {
public:
    virtual const Ref<BushAsset>& asset() const = 0;
    virtual social::Owner* owner() const = 0;

    /// Its rules hold, and the story has shown what bushes are for.
    virtual bool unlocked() const = 0;
    /// Unlocked and rested.
    virtual bool ready() const = 0;
    /// Runs while it rests.
    virtual Ref<timers::ITimerView> readyTimer() const = 0;
    /// Ends its rest now.
    virtual void dropReadyTimer() = 0;

    /// Shakes it. That is an error while it isn't ready.
    virtual Ref<drop::IDropResult> getDrop() = 0;
};

/// The occasion of a bush's drop.
class BushDropRequestGroup final : public drop::IDropRequestGroup {
public:
    explicit BushDropRequestGroup(Ref<IBush> shaken) : bush(std::move(shaken)) {}

    /// The name of the bush.
    std::string dropGroupName() const override { return bush->asset()->name(); }
    social::Owner* owner() const { return bush->owner(); }

    const Ref<IBush> bush;
};

/// Bushes are there from a quest on, or while somebody requests them.
class BushesFeature final : public features::DirectionalFeature {
public:
    explicit BushesFeature(Inject in) : injector_(in.injector()) {}

protected:
    Ref<ITrigger> createDefaultRule() override;

private:
    Injector& injector_;
};
using IBushesFeature = BushesFeature;

/// The player taps a bush that rests: ask him whether he wants to pay for the wait.
class NtfRequestBushBuyReady final : public Notice<IBush&> {};

/// What all bushes have in common. Kinds differ in whose they are and in their timers.
class Bush : public IBush, public ObservableObject {
public:
    void init() override;

    const Ref<BushAsset>& asset() const override { return asset_; }
    social::Owner* owner() const override { return owner_; }
    bool unlocked() const override { return unlocked_->triggerValue(); }
    bool ready() const override { return ready_->triggerValue(); }
    Ref<timers::ITimerView> readyTimer() const override { return rest_; }
    void dropReadyTimer() override { rest_->complete(); }
    Ref<drop::IDropResult> getDrop() override;

    const PropertyTable* properties() const override;

protected:
    Bush(Inject in, Ref<BushAsset> asset, social::Owner* owner, const std::string& timer);

private:
    const Ref<BushAsset> asset_;
    social::Owner* const owner_;
    Ref<drop::IDrop> drop_;
    Ref<dataStorage::DataStorage> storage_;
    const Ref<timers::ITimer> rest_;
    Ref<AndTrigger> unlocked_;
    Ref<AndTrigger> ready_;
    Ref<IBushesFeature> feature_;
};

class OwnBush final : public Bush {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "own_bush";
    OwnBush(Inject in, const Ref<BushAsset>& asset)
        : Bush(in, asset, social::Owner::MY, asset->name()) {}
};

/// A bush at a friend's. What the player has shaken there rests for him alone. The container gives
/// those of the friend whom he visits by their names.
class FriendBush final : public Bush {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "friend_bush";
    FriendBush(Inject in, const Ref<BushAsset>& asset, const Ref<friends::IFriend>& visited)
        : Bush(in, asset, social::Owner::FRIEND, asset->name() + "/" + visited->friendID()) {}
};
using IFriendBush = FriendBush;

}  // namespace model::dropBush
