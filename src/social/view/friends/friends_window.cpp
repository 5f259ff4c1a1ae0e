/*
 * Builds the friends window: a mediator gathers networks, friends and invitations into one sorted
 * list, and the window picks a card for each item by its type. Each card has a mediator that
 * registers for the card's data, fills the card in subscribe and acts on clicks. A login from a
 * network's card changes that network's connected status, which makes the list mediator build the
 * list anew. Friend cards keep their contents current through bindings that live from subscribe to
 * unsubscribe.
 */
#include "social/view/friends/friends_window.h"

#include "screens/utils/display/sprites.h"
#include "screens/view/application/application_view.h"
#include "utils/binding/binding_converter.h"
#include "utils/date/duration_text.h"
#include "utils/errors.h"
#include "utils/trigger/on_triggered.h"

namespace view::friends {
namespace {

/// Gifts become possible with time.
constexpr double LOOK_AGAIN_MS = 20'000;
// For this long after a gift is sent, clicks on the card don't count as a visit.
constexpr double DOUBLE_CLICK_MS = 500;

// The player's own card is an IFriend too, so it gets 1 and is sorted among the friends.
// Invitations fall through to 2.
int rank(const Value& item) {
    return item.object<ISocialProxy>() ? 0 : item.object<IFriend>() ? 1 : 2;
}

// A negative result puts a first. A network against a friend gives 0 - 1 = -1, so the network
// leads. Friends of levels 30 and 12 give 12 - 30 = -18, so the higher level leads. Invitations
// compare as equal, and networks go by their keys.
double compare(const Value& a, const Value& b) {
    if (rank(a) != rank(b)) return rank(a) - rank(b);
    if (rank(a) == 1) return b.object<IFriend>()->level() - a.object<IFriend>()->level();
    if (rank(a) == 2) return 0;
    return a.object<ISocialProxy>()->socialKey().compare(b.object<ISocialProxy>()->socialKey());
}

/// A card that offers to do something with a network.
void showNetwork(ui::offer_item& card, const ISocialProxy& network,
                 const Ref<model::text::ITextItem>& text) {
    card.amountValue()->setLocalizableText(text);
    card.product_icon()->setSource(network.logo());
    card.amount()->setVisible(true);
}

}  // namespace

// ---- The window.

void FriendsOfferView::init() {
    OfferView::init();
    registerCard<FriendView>("friend");
    registerCard<SocialView>("social");
    registerCard<InviteView>("invite");
}

// The names returned here must match those registered in init. An item of another type is an
// error.
std::string FriendsOfferView::factoryIDFunction(const Value& item) const {
    if (item.object<IFriend>()) return "friend";
    if (item.object<ISocialProxy>()) return "social";
    if (item.object<Invite>()) return "invite";
    NoMatchError::throwError();
}

void FriendsOfferMediator::init() {
    fill();
    // Networks that are already connected were taken in by the fill above, so only the others are
    // watched. Each of them can still add the player's own card or an invitation once its login
    // succeeds.
    for (const Ref<ISocialProxy>& each : social_->proxyList()) {
        if (each->connectedStatus()->triggerValue()) continue;
        onTriggered(this, each->connectedStatus(), [this] { fill(); });
    }
}

// Builds the whole list from the present state of the networks instead of patching the old one, so
// it can be called again after each login.
void FriendsOfferMediator::fill() {
    const auto logins = make<ViewedArrayList>();
    const auto own = make<ViewedArrayList>();
    const auto invites = make<ViewedArrayList>();
    for (const Ref<ISocialProxy>& each : social_->proxyList()) {
        // A network that isn't connected yields at most a login card, and none if it is virtual.
        // The continue keeps it from adding an invitation or a profile.
        if (!each->connectedStatus()->triggerValue()) {
            if (!each->isVirtual()) logins->addItem(each);
            continue;
        }
        if (each->canInvate()) invites->addItem(make<Invite>(each));
        const Ref<model::social::ISocialFriend> self = each->socialProfile();
        // The first connected real network with a profile supplies the player's own card. With two
        // such networks the length is already 1 at the second, so he isn't listed twice.
        if (!each->isVirtual() && self && own->length() == 0) {
            // The level is copied as a number here, so the card keeps it until the next fill.
            own->addItem(make<OwnFriend>(self, toInt32(level_->value())));
        }
    }
    const Ref<IListView> friends = friends_->friendsView();
    const auto all = make<JoinedArrayList>(logins, friends, own, invites);
    const auto sorted = make<SortedArrayList>(all, make<Comparison>(compare));
    window_->setListCollection(sorted);
    // The window gets the new list before the old one is released, so it is never left showing a
    // released list.
    if (const auto before = std::exchange(list_, sorted)) before->release();
}

void FriendsOfferMediator::onDestroy() {
    if (list_) list_->release();
}

// ---- A friend.

void FriendView::init() {
    MediatedCard::init();
    clip_->photo()->setFit(RectangleFitStragegy::FIT_ALL);
    clip_->photo()->setMask(make<EllipticMask>(clip_->photo()));
    enabled()->triggerSignal().add(
        this, [this] { clip_->offer_button()->setTouchable(enabled()->triggerValue()); });
    addChild(clip_->clip());
}

FriendMediator::FriendMediator(Inject in) : card_(in), gifts_(in), application_(in), clicked_(in) {}

void FriendMediator::init() {
    // Links the card's enabled state to visitable_, which the owner binding in subscribe sets. The
    // player's own card thereby becomes disabled, and FriendView makes its button untouchable.
    card_->enabledTriggerSlot().connect(visitable_);
    card_->clipBinding().offer_button()->clicked.add(this, [this] { visit(); });
    card_->clipBinding().give_health_button()->clicked.add(this, [this] { giveHealth(); });
    card_->registerDataSubscribtional(this);
}

// Fills the card for one friend. The trigger for a gift under way is made anew each time, so a
// late answer about the friend shown before resets the old trigger and leaves this one alone.
void FriendMediator::subscribe(const Value& data) {
    using model::gifts::IFriendGiftLimits;
    friend_ = data.object<IFriend>();
    giving_ = make<Trigger>();
    const auto limit = gifts_->getLimits(model::gifts::GiftType::HEALTH)->forFriend(*friend_);
    ui::friend_offer_item& card = card_->clipBinding();

    // False for the player himself, whose owner is MY, and true for everybody else.
    bindings_->connect(visitable_.get(), &Trigger::setTriggerValue)
        .withConverter(
            [](const model::social::Owner* owner) { return owner != model::social::Owner::MY; })
        .to(friend_, "owner");
    bindings_->connect(card.photo(), &assets::AtlasImageLoader::setSource).to(friend_, "photo");
    bindings_->connect([&card](const std::string& name) { card.profile_name()->setText(name); })
        .to(friend_, "fullName");
    bindings_->connect([&card](const std::string& level) { card.level()->setText(level); })
        .to(friend_, "level");

    // The present shows while no gift is under way, the friend is real and his limit allows one.
    // The limit can change merely because time passes, so the expression is also evaluated at
    // intervals.
    bindings_->connect(card.give_health_button(), &DisplayObject::setVisible)
        .toExpression(
            [](const Trigger& giving, const IFriend& person, const IFriendGiftLimits& gifts) {
                return !giving.triggerValue() && !person.isVirtual() && gifts.canGive();
            },
            giving_, friend_, limit)
        .autoUpdate(LOOK_AGAIN_MS);
    // The countdown takes the place of the present once the limit is used up. While a gift is
    // under way and the limit still allows one, neither of them shows.
    bindings_->connect(card.timerGroup(), &DisplayObject::setVisible)
        .toExpression(
            [](const IFriend& person, const IFriendGiftLimits& gifts) {
                return !person.isVirtual() && !gifts.canGive();
            },
            friend_, limit)
        .autoUpdate(LOOK_AGAIN_MS);
    // A time that has passed would give a negative remainder: 3 seconds ago is -3000 ms, which is
    // raised to 0 before it is formatted.
    bindings_->connect([&card](const std::string& time) { card.timer()->setText(time); })
        .withConverter(BindingConverter::DATE_SUB_NOW_TO_MS)
        .withConverter(BindingConverter::MAX(0))
        .withConverter(timeFormatter(IntervalUnits::MS))
        .to(limit, "nextGiveTime")
        .autoUpdate(LOOK_AGAIN_MS);
}

void FriendMediator::unsubscribe(const Value&) {
    // With the bindings released and the friend cleared, later clicks on the card end at the null
    // checks in visit and giveHealth.
    bindings_->release();
    friend_ = nullptr;
}

void FriendMediator::onDestroy() {
    card_->unregisterDataSubscribtional(this);
    card_->enabledTriggerSlot().remove(visitable_);
}

void FriendMediator::visit() {
    if (!friend_ || justGave_) return;
    // Closing the windows may clear friend_ through unsubscribe, so the friend is held here until
    // the call is made.
    const Ref<IFriend> visited = friend_;
    for (const Ref<IWindow>& each : application_->windowsQueue().windowsList()) each->close();
    clicked_->call(*visited);
}

// Sends one life at a time. The trigger is set before the request goes out, which hides the
// present and turns a second click away. It stays set until 20 seconds after the answer, whether
// that is a success or a failure.
void FriendMediator::giveHealth() {
    if (!friend_ || giving_->triggerValue()) return;
    giving_->setTriggerValue(true);
    justGave_ = true;
    Timers::once(this, DOUBLE_CLICK_MS, [this] { justGave_ = false; });
    // By then the new limit is known.
    const auto answered = [giving = giving_](const Value&, const Value&) {
        // The timer hangs on the trigger and not on the mediator, so it doesn't depend on the card
        // still showing the same friend.
        Timers::once(giving.get(), LOOK_AGAIN_MS, [giving] { giving->setTriggerValue(false); });
    };
    gifts_->to(friend_, model::gifts::GiftType::HEALTH)->give(make<Responder>(answered, answered));
}

// ---- A network.

void SocialMediator::init() {
    card_->registerDataSubscribtional(this);
    card_->clipBinding().offer_button()->clicked.add(this, [this] {
        // The network is read at the click, so the card acts on what it shows now and does nothing
        // when it has no data.
        if (auto* network = card_->data().object<ISocialProxy>()) network->login();
    });
}

void SocialMediator::subscribe(const Value& data) {
    showNetwork(card_->clipBinding(), *data.object<ISocialProxy>(),
                texts_->getText("text", {"social_network_offer", "register"}));
}

void InviteMediator::init() {
    card_->registerDataSubscribtional(this);
    card_->clipBinding().offer_button()->clicked.add(this, [this] {
        const auto* invite = card_->data().object<Invite>();
        if (!invite) return;
        // The key picks the invitation text for this network.
        const std::string network = invite->proxy->socialKey();
        invite->proxy->inviteFriends(model::social::sharedText(*texts_, "inviteFriend", network));
    });
}

void InviteMediator::subscribe(const Value& data) {
    showNetwork(card_->clipBinding(), *data.object<Invite>()->proxy,
                texts_->getText("text", {"social_network_offer", "invite"}));
}

}  // namespace view::friends
