#pragma once

#include <map>
#include <vector>

#include "player/model/buffs/buff_assets.h"
#include "services/model/timers/timer.h"
#include "utils/collections/viewed_array_list.h"

namespace model::buffs {

class Buff;
using IBuff = Buff;
class NtfBuffAdded final : public Notice<IBuff&> {};
class NtfBuffRemoved final : public Notice<IBuff&> {};

/// An advantage that the player has right now. It changes its stats for as long as it exists.
class Buff final : public virtual Object {
public:
    Buff(Inject in, Ref<BuffAsset> asset) : injector_(in.injector()), asset_(std::move(asset)) {}
    void init() override;

    const Ref<BuffAsset>& asset() const { return asset_; }

private:
    Injector& injector_;
    const Ref<BuffAsset> asset_;
};

/// The player's buffs. Those that were given for a time run on while the game is closed.
class BuffsList final : public virtual Object {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "buff_timer";

    explicit BuffsList(Inject in);
    void init() override;

    /// The active ones, in the order in which they began.
    ListOf<IBuff> buffs() const { return buffs_; }
    bool hasBuff(const Ref<BuffAsset>& buff) { return hasBuffTrigger(buff)->triggerValue(); }
    Ref<ITrigger> hasBuffTrigger(const Ref<BuffAsset>& buff) { return stateOf(buff).active; }
    Ref<timers::ITimerView> getBuffTimer(const Ref<BuffAsset>& buff) const;

    /// Starts a buff for a time. One that runs already lasts so much longer.
    void giveLimitedBuff(const Ref<BuffAsset>& buff, double amount, IntervalUnits* units);
    /// The buff lasts until the handle is released, and as long as anybody else holds it.
    Ref<ISuspended> givePermomentBuff(Object* owner, const Ref<BuffAsset>& buff);

private:
    struct State {
        int holders = 0;
        const Ref<Trigger> active = make<Trigger>();
        Ref<IBuff> buff;
    };

    State& stateOf(const Ref<BuffAsset>& buff) { return states_[buff.get()]; }
    void followTimer(const Ref<BuffAsset>& buff);
    void activate(const Ref<BuffAsset>& buff);
    void deactivate(const Ref<BuffAsset>& buff);

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<timers::ITimers> timers_;
    Ref<BuffAssetsList> assets_;
    Ref<NtfBuffAdded> added_;
    Ref<NtfBuffRemoved> removed_;

    std::map<const BuffAsset*, State> states_;
    const Ref<ViewedArrayList> buffs_ = make<ViewedArrayList>();
};
using IBuffsList = BuffsList;

class BuffsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::buffs
