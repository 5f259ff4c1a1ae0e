/*
 * Works out whether a gift of one type can be sent to a friend, and when the next one can.
 * GiftLimits holds the server's last answer and evaluates it for each FriendGiftLimit that it
 * follows. Reading such a limit checks whether it is out of date and, if so, calls back to
 * GiftLimits, which asks the server unless the last answer is fresh. The getters return what they
 * hold, and later changes are told through notices.
 */
#include "social/model/gifts/gift_limits.h"

#include <algorithm>
#include <cmath>

#include "utils/errors.h"

namespace model::gifts {
namespace {

/// An answer, or a failure, holds so long.
constexpr double FRESH_MS = 10'000;

}  // namespace

// ---- One friend.

bool FriendGiftLimit::canGive() const {
    refreshIfDue();
    return canGive_;
}

std::optional<Date> FriendGiftLimit::nextGiveTime() const {
    refreshIfDue();
    return nextGiveTime_;
}

Value FriendGiftLimit::nextGiveTimeValue() const {
    const std::optional<Date> time = nextGiveTime();
    return time ? Value(*time) : nullptr;
}

void FriendGiftLimit::refreshIfDue() const {
    const double now = Date::now().ms();
    // With a next time of 5000 and an answer received at 3000, a refresh is due from 5000 on, or
    // below 3000, when the clock has been set back. Without a next time it is due while giving
    // isn't allowed.
    const bool isDue = nextGiveTime_ ? now >= nextGiveTime_->ms() || now < answeredMs_ : !canGive_;
    if (isDue) refresh_();
}

void FriendGiftLimit::setCanGive(bool canGive) {
    if (canGive == canGive_) return;
    canGive_ = canGive;
    notify("canGive", canGive);
}

void FriendGiftLimit::setNextGiveTime(std::optional<Date> time) {
    nextGiveTime_ = time;
    // The time of the answer is noted even if the next time is the same, because refreshIfDue
    // measures the clock against it.
    answeredMs_ = Date::now().ms();
    notify("nextGiveTime", time ? Value(*time) : nullptr);
}

const PropertyTable* FriendGiftLimit::properties() const {
    static const PropertyTable table =
        PropertyTable()
            .add<&FriendGiftLimit::canGive>("canGive")
            .add<&FriendGiftLimit::nextGiveTimeValue>("nextGiveTime");
    return &table;
}

// ---- All friends.

Ref<IFriendGiftLimits> GiftLimits::forFriend(const friends::IFriend& person) {
    // Entries whose limit no longer exists go first, so the loop below can use each one without a
    // check.
    std::erase_if(followed_, [](const auto& each) { return !each; });
    for (const auto& each : followed_) {
        if (each->friendID_ == person.friendID()) return each.get();
    }
    // The callback holds GiftLimits weakly, so a limit that outlives it simply stops refreshing.
    const auto limit = make<FriendGiftLimit>(person.friendID(), [limits = Weak(this)] {
        if (limits) limits->refresh();
    });
    followed_.push_back(limit);
    // A friend who turns up after an answer gets his state from it at once, without a new request.
    evaluate(*limit);
    return limit;
}

void GiftLimits::refresh() {
    // The clock may have been set back.
    if (std::abs(Date::now().ms() - answeredMs_) >= FRESH_MS) update();
}

void GiftLimits::update() {
    // Sets the flag and learns whether it was set already, so one request runs at a time. The
    // handler clears it first, whatever the reply holds.
    if (std::exchange(updating_, true)) return;
    const auto query = service_->resource("gifts/limit")->get()->param("type", type_->name());
    make<service::ServiceAsyncResult>(query)->handle(
        this, [this](const Value&, const Value& reply) {
            updating_ = false;
            answeredMs_ = Date::now().ms();
            const ValueRecord* result = service::resultOf(reply);
            const Value limits = result ? result->get(type_->name()) : Value();
            if (limits.record()) read(*limits.record());
        });
}

void GiftLimits::read(const ValueRecord& limits) {
    const int limit = limits.get("limit").toInt();
    // A limit of 0 means no overall limit. With a limit of 5, the fifth gift sent uses it up.
    overLimit_ = limit > 0 && limits.get("gived").toInt() >= limit;
    friendLimit_ = limits.get("friendLimit").toInt();
    // The answer replaces the old one, so friends whom it doesn't list must not keep their former
    // entries.
    sent_.clear();
    if (const Value friends = limits.get("friends"); friends.record()) {
        for (const auto& [id, value] : friends.record()->fields()) {
            const ValueRecord* entry = value.record();
            if (!entry) continue;
            Sent& sent = sent_[id];
            sent.gived = entry->get("gived").toInt();
            const double seconds = entry->get("timeLess").toNumber();
            // The server sends the seconds left, which become a point in time: 90 means now plus
            // 90000 ms. A number that isn't finite leaves the friend without a next time.
            if (std::isfinite(seconds)) sent.nextGiveTime = Date(Date::now().ms() + seconds * 1000);
        }
    }
    loaded_ = true;
    // Goes over a copy, because evaluate sends notices, and a listener that calls forFriend would
    // change followed_ during the loop.
    for (const auto& each : std::vector(followed_)) {
        if (each) evaluate(*each);
    }
}

void GiftLimits::evaluate(FriendGiftLimit& limit) const {
    // Until the first answer is read, or once the overall limit is used up, nobody can be given a
    // gift.
    if (!loaded_ || overLimit_) return limit.setCanGive(false);
    // A limit of 0 per friend means none, so his own count doesn't matter.
    if (friendLimit_ == 0) return limit.setCanGive(true);
    const auto found = sent_.find(limit.friendID_);
    const Sent sent = found == sent_.end() ? Sent() : found->second;
    // With a limit of 2 per friend, one gift sent still allows another, and two don't.
    limit.setCanGive(sent.gived < friendLimit_);
    limit.setNextGiveTime(sent.nextGiveTime);
}

}  // namespace model::gifts
