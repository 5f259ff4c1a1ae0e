#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "services/model/service/service.h"
#include "social/model/friends/friends.h"
#include "social/model/gifts/gift_type.h"
#include "utils/date/date.h"

namespace model::gifts {

/// Whether a friend can be sent a gift now. Tells of "canGive" and "nextGiveTime". Once that time
/// has come, or while nobody knows when it will, a look at it asks the server anew; also when the
/// clock was set back.
class FriendGiftLimit final : public ObservableObject {
public:
    FriendGiftLimit(std::string friendID, std::function<void()> refresh)
        : friendID_(std::move(friendID)), refresh_(std::move(refresh)) {}

    bool canGive() const;
    /// None while nobody knows.
    std::optional<Date> nextGiveTime() const;

    const PropertyTable* properties() const override;

private:
    friend class GiftLimits;

    Value nextGiveTimeValue() const;
    void refreshIfDue() const;
    void setCanGive(bool canGive);
    void setNextGiveTime(std::optional<Date> time);

    const std::string friendID_;
    const std::function<void()> refresh_;
    bool canGive_ = false;
    std::optional<Date> nextGiveTime_;
    double answeredMs_ = 0;
};
using IFriendGiftLimits = FriendGiftLimit;

/// How many gifts of one type the player may still send. The game server decides; until it has
/// answered, none.
class GiftLimits final : public virtual Object {
public:
    GiftLimits(Ref<service::IService> service, GiftType* type)
        : service_(std::move(service)), type_(type) {}
    void init() override { update(); }

    /// Follows the limit for as long as somebody holds it.
    Ref<IFriendGiftLimits> forFriend(const friends::IFriend& person);
    /// Asks the server, unless it is being asked.
    void update();

private:
    /// Called whenever somebody looks at a limit: asks the server, unless its last answer is fresh.
    void refresh();

    struct Sent {
        int gived = 0;
        std::optional<Date> nextGiveTime;
    };

    void read(const ValueRecord& limits);
    void evaluate(FriendGiftLimit& limit) const;

    const Ref<service::IService> service_;
    GiftType* const type_;
    bool updating_ = false;
    /// When the server last answered, or failed to.
    double answeredMs_ = 0;

    bool loaded_ = false;
    bool overLimit_ = false;
    int friendLimit_ = 0;
    std::map<std::string, Sent> sent_;
    std::vector<Weak<FriendGiftLimit>> followed_;
};
using IGiftLimits = GiftLimits;

}  // namespace model::gifts
