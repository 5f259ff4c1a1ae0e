#pragma once

#include <string>
#include <vector>

#include "platform/core/context.h"
#include "rewards/model/daily/daily_counter.h"
#include "rewards/model/offers/offers.h"
#include "screens/view/windows/offer_handle.h"
#include "services/model/service/resource_with_expire.h"
#include "services/model/settings/local_settings.h"
#include "services/model/time/time.h"
#include "shop/model/bank/bank_product.h"
#include "utils/trigger/trigger_listener.h"

namespace model::dataStorage {
class DataStorage;
}
namespace model::drop {
class IDrop;
}
namespace model::variables {
class Variables;
}

namespace model::offersDaily {

class DailyBonusState final : public Enum<DailyBonusState> {
public:
    static Constant COMPLETED, ACTIVE, NOT_ACTIVE;
    using Enum::Enum;

    static DailyBonusState* byDay(int day, int dayOrder) {
        return day == dayOrder ? ACTIVE : day < dayOrder ? COMPLETED : NOT_ACTIVE;
    }
};
inline DailyBonusState::Constant DailyBonusState::COMPLETED = define("completed");
inline DailyBonusState::Constant DailyBonusState::ACTIVE = define("active");
inline DailyBonusState::Constant DailyBonusState::NOT_ACTIVE = define("not_active");

/// One day of a run of bonuses.
struct DailyBonus {
    Ref<offers::OfferItemAsset> item;
    /// From 1.
    int dayIndex = 0;
    DailyBonusState* state = DailyBonusState::NOT_ACTIVE;
};

/// The bonus for coming each day. The server says when one is due and which day of the run it is;
/// the day comes as a gift.
class Daily final : public virtual Object {
public:
    static constexpr const char* VARIABLES_GROUP = "daily";

    explicit Daily(Inject in);
    void init() override;

    /// Whether the server has a bonus for the player.
    service::IResourceWithExpire& resource() const { return *resource_; }
    /// False before the server has answered, and while somebody holds the window back.
    Ref<ITrigger> ready() const { return ready_; }
    Ref<ISuspended> suspendForDisplay(Object* owner) { return display_->suspend(owner); }

    /// Asks the server for that bonus. Succeeds with whether it has agreed.
    Ref<IAsyncResult> recieveDaily();
    /// A day of the run waits for the player, behind those that he hasn't taken yet; 0 is none.
    void giveDaily(int order);
    /// True while one waits for him.
    Ref<ITrigger> containsBonus() const { return containsBonus_; }

    std::vector<DailyBonus> list() const;
    /// Gives the player the day that waits for him, once.
    void take(const DailyBonus& day);

    /// A product of the bank that is bought along with each bonus. Nobody sets one.
    Ref<bank::IBankProduct> subscriptionBonus;
    /// Days in a row, today included.
    int continuousVisitDayCount() const { return counter_->continuousVisitCount(); }

private:
    /// The days that wait, in the order in which they came.
    std::vector<int> waitingDays() const;
    void setWaitingDays(const std::vector<int>& days);
    /// The one that is next, or 0.
    int dayOrder() const;

    Injector& injector_;
    Ref<service::IService> service_;
    Ref<settings::ILocalSettings> settings_;
    Ref<variables::Variables> variables_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<time::ITime> clock_;
    Ref<drop::IDrop> drop_;
    std::vector<Ref<offers::OfferItemAsset>> items_;
    Ref<daily::DailyCounter> counter_;
    Ref<service::ResourceWithExpire> resource_;
    const Ref<SuspendedTrigger> display_ = make<SuspendedTrigger>();
    Ref<AndTrigger> ready_;
    const Ref<Trigger> containsBonus_ = make<Trigger>();
};
using IDaily = Daily;

class OffersDailyConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::offersDaily
