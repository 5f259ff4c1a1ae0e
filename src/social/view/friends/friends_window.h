#pragma once

#include "platform/core/properties.h"
#include "player/model/profile/property_scale.h"
#include "rewards/view/offers/offer_cards.h"
#include "rewards/view/offers/offer_view.h"
#include "social/model/friends/friends.h"
#include "social/model/friendsProfile/friend_profile.h"
#include "social/model/gifts/gifts.h"
#include "social/model/social/social_data.h"
#include "ui/friend_offer_item.h"
#include "utils/binding/binding_group.h"
#include "utils/binding/property_bridge.h"
#include "utils/collections/sorted_array_list.h"

namespace view::friends {

using model::friends::IFriend;
using model::social::ISocialProxy;

// ---- What the window lists, beside friends and the networks that the player could log in to.

/// A network's friends could be asked to join the game.
struct Invite final : public virtual Object {
    explicit Invite(Ref<ISocialProxy> network) : proxy(std::move(network)) {}
    const Ref<ISocialProxy> proxy;
};

/// The player among his friends.
class OwnFriend final : public IFriend, public ObservableObject {
public:
    OwnFriend(Ref<model::social::ISocialFriend> person, int level)
        : person_(std::move(person)), level_(level) {}
    void init() override { hold(make<NotifyPropertyBridge>(person_, this)); }

    std::string friendID() const override { return model::social::FriendID::of(*person_); }
    std::string socialNetworkKey() const override { return person_->socialID(); }
    std::string socialNetworkID() const override { return person_->friendID(); }
    bool isVirtual() const override { return true; }
    model::social::Owner* owner() const override { return model::social::Owner::MY; }
    std::string photo() const override { return person_->photo(); }
    std::string fullName() const override { return person_->fullName(); }
    int level() const override { return level_; }

    ListOf<model::decor::IDecor> decorList() const override { return EmptyList::INSTANCE; }
    Ref<ISuspended> displayInterior(const Ref<model::location::LocationAsset>&, PlaceOf,
                                    const Ref<Clock>&) override {
        return NoSuspended::INSTANCE;
    }
    bool visited() const override { return true; }
    void visit() override {}
    int numJunks() const override { return 0; }
    void spendNumJunks() override {}

private:
    const Ref<model::social::ISocialFriend> person_;
    const int level_;
};

// ---- The window.

/// Everybody whom the player knows: a way to their homes, and to send them a life.
class FriendsOfferView final : public offers::OfferView {
public:
    using OfferView::OfferView;
    void init() override;

protected:
    std::string factoryIDFunction(const Value& item) const override;
};

/// Networks to log in to come first, then friends by their levels, then invitations.
class FriendsOfferMediator final : public Mediator {
public:
    explicit FriendsOfferMediator(Inject in)
        : window_(in), social_(in), friends_(in), level_(in.named("level")) {}
    void init() override;

protected:
    void onDestroy() override;

private:
    void fill();

    Ref<FriendsOfferView> window_;
    Ref<model::social::ISocialData> social_;
    Ref<model::friends::IFriends> friends_;
    Ref<model::profile::IProfilePropertyScale> level_;
    Ref<SortedArrayList> list_;
};

class ShowFriendsWindow final : public offers::ShowOfferAbstract {
public:
    using ShowOfferAbstract::ShowOfferAbstract;

protected:
    Class offerViewClass() const override { return classOf<FriendsOfferView>(); }
    Ref<IWindow> createOffer() override { return injector().create<FriendsOfferView>(); }
};

// ---- Its cards.

class FriendView final : public offers::MediatedCard {
public:
    explicit FriendView(Inject in) : clip_(ui::friend_offer_item::create(in.injector())) {}
    void init() override;

    ui::friend_offer_item& clipBinding() const { return *clip_; }

private:
    const Ref<ui::friend_offer_item> clip_;
};

/// A tap visits the friend; the small button sends him a life, while he may get one.
class FriendMediator final : public Mediator, public ISubscriptional {
public:
    explicit FriendMediator(Inject in);
    void init() override;

    void subscribe(const Value& data) override;
    void unsubscribe(const Value&) override;

protected:
    void onDestroy() override;

private:
    void visit();
    void giveHealth();

    Ref<FriendView> card_;
    Ref<model::gifts::IGifts> gifts_;
    Ref<IApplicationView> application_;
    Ref<model::friends::NtfFriendButtonClicked> clicked_;

    BindingGroup* const bindings_ = hold(make<BindingGroup>());
    Ref<IFriend> friend_;
    const Ref<Trigger> visitable_ = make<Trigger>(true);
    /// A life is on its way to him.
    Ref<Trigger> giving_;
    /// The second click of a double click on the present lands where its button was.
    bool justGave_ = false;
};

class SocialView final : public offers::OfferItemView {
public:
    using OfferItemView::OfferItemView;
};
class InviteView final : public offers::OfferItemView {
public:
    using OfferItemView::OfferItemView;
};

/// Logs the player in to a network.
class SocialMediator final : public Mediator, public ISubscriptional {
public:
    explicit SocialMediator(Inject in) : card_(in), texts_(in) {}
    void init() override;
    void subscribe(const Value& data) override;
    void unsubscribe(const Value&) override {}

protected:
    void onDestroy() override { card_->unregisterDataSubscribtional(this); }

private:
    Ref<SocialView> card_;
    Ref<model::text::ITextStorage> texts_;
};

/// Asks the friends of a network to join.
class InviteMediator final : public Mediator, public ISubscriptional {
public:
    explicit InviteMediator(Inject in) : card_(in), texts_(in) {}
    void init() override;
    void subscribe(const Value& data) override;
    void unsubscribe(const Value&) override {}

protected:
    void onDestroy() override { card_->unregisterDataSubscribtional(this); }

private:
    Ref<InviteView> card_;
    Ref<model::text::ITextStorage> texts_;
};

}  // namespace view::friends
