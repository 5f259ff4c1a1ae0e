/*
 * Runs the player's buffs and wires them into scripts, static data and the profile's services. A
 * buff is active while it has at least one holder; a running timer of the same name is one such
 * holder, and code that calls `givePermomentBuff` is another. Giving a buff for a time therefore
 * only extends its timer, and the timer's "isRunning" property does the rest. The first holder
 * creates the `Buff`, which changes the stats, and the last one to leave destroys it.
 */
#include "player/model/buffs/buffs.h"

#include <cmath>

#include "datafiles/model/script/script_command.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/profile/profile_services.h"
#include "utils/binding/value_handle.h"
#include "utils/workflow/finally.h"

namespace model::buffs {
namespace {

/// <Command call="giveBuff"><Arg>2</Arg><Arg>hour</Arg><Arg>unlimit_health</Arg></Command>
class GiveBuffCommand final : public script::IScriptCommand {
public:
    explicit GiveBuffCommand(Inject in) : call_(in), assets_(in), buffs_(in) {}

    void execute() override {
        // The arguments are amount, unit and buff name, in that order: 2, hour, unlimit_health
        // gives two hours of that buff.
        const script::ScriptCommandAsset& command = call_->command();
        buffs_->giveLimitedBuff(assets_->getAsset(command.arg(2)), textToNumber(command.arg(0)),
                                IntervalUnits::parse(command.arg(1)));
    }

private:
    Ref<script::ICommandCall> call_;
    Ref<BuffAssetsList> assets_;
    Ref<IBuffsList> buffs_;
};

class RegisterBuffScripts final : public Command {
public:
    explicit RegisterBuffScripts(Inject in) : scripts_(in) {}
    void execute() override { scripts_->map<GiveBuffCommand>("giveBuff"); }

private:
    Ref<script::IScriptCommandRequest> scripts_;
};

class InitBuffs final : public Command {
public:
    explicit InitBuffs(Inject in) : services_(in) {}
    void execute() override { services_->map<IBuffsList>(); }

private:
    Ref<profile::IProfileServicesRequest> services_;
};

class LoadStaticBuffsData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<BuffAssetsList>(assets().xmlDataFile("buffs.xml"));
    }
};

}  // namespace

// Each change is held by the buff, which ties its life to the buff's own. The modifier's stat name
// selects the stat in the injector.
void Buff::init() {
    for (const Ref<ModfAsset>& each : asset_->modfs) {
        hold(each->type->apply(*injector_.get<stats::IStat>(each->stat), each->value));
    }
}

BuffsList::BuffsList(Inject in)
    : injector_(in.injector()), logger_(in), timers_(in), assets_(in), added_(in), removed_(in) {}

// Timers without a matching asset are only reported. The assets are what is followed, so a buff
// whose timer isn't running yet can still start later.
void BuffsList::init() {
    for (const std::string& name : timers_->timersList()) {
        if (!assets_->hasAsset(name)) logger_->warn("Buff not found {0}", {name});
    }
    for (const Ref<BuffAsset>& each : assets_->list()) followTimer(each);
}

/// A buff lasts as long as its timer runs, whether this device has started that or another one.
void BuffsList::followTimer(const Ref<BuffAsset>& buff) {
    // While the suspender is on, it keeps the handle from `givePermomentBuff`, so the timer counts
    // as one holder however often it is extended.
    Suspender* held = hold(
        make<Suspender>([this, buff](Object* owner) { return givePermomentBuff(owner, buff); }));
    hold(make<ValueHandle>(getBuffTimer(buff), "isRunning",
                           [held](bool running) { held->setSuspend(running); }));
}

Ref<timers::ITimerView> BuffsList::getBuffTimer(const Ref<BuffAsset>& buff) const {
    return timers_->getTimer(buff->name());
}

void BuffsList::giveLimitedBuff(const Ref<BuffAsset>& buff, double amount, IntervalUnits* units) {
    // Such a timer would never end.
    if (!std::isfinite(amount)) throw RangeError("The time of a buff must be a number");
    // Nothing is activated here: `followTimer` reacts when the timer starts to run.
    timers_->getTimer(buff->name())->append(amount, units);
}

// Counts holders per asset. If a timer and a script both hold a buff, `holders` is 2; when the
// timer stops it falls to 1 and the buff stays, and at 0 it is deactivated.
Ref<ISuspended> BuffsList::givePermomentBuff(Object*, const Ref<BuffAsset>& buff) {
    // The reference stays valid while other buffs add their states, because a `std::map` doesn't
    // move its elements.
    State& state = stateOf(buff);
    const bool first = !state.buff;
    if (first) state.buff = injector_.create<Buff>(buff);
    ++state.holders;
    if (first) activate(buff);
    // The handle may outlive the list, so it refers to it weakly.
    return make<SuspendedWithCallback>([self = Weak(this), buff] {
        if (self && --self->stateOf(buff).holders == 0) self->deactivate(buff);
    });
}

void BuffsList::activate(const Ref<BuffAsset>& buff) {
    // This is a copy on purpose: a listener called below may end the buff and clear the stored
    // `state.buff`, while the copy keeps the object alive for the remaining steps.
    const State state = stateOf(buff);
    logger_->info("Добавлен {0}", {buff->name()});
    buffs_->addItem(state.buff);
    state.active->setTriggerValue(true);
    added_->call(*state.buff);
}

void BuffsList::deactivate(const Ref<BuffAsset>& buff) {
    State& state = stateOf(buff);
    // The state is emptied before anybody is told, so a listener that gives the same buff again
    // gets a new `Buff` instead of the one that is ending.
    const Ref<IBuff> ended = std::exchange(state.buff, nullptr);
    // Runs after the listeners, even if one throws. They still see the ended buff intact, and the
    // trigger stays true if one of them has started the buff anew.
    const Finally end([&] {
        ended->destroy();
        state.active->setTriggerValue(state.buff != nullptr);
    });
    logger_->info("Удален {0}", {buff->name()});
    buffs_->removeItem(ended);
    removed_->call(*ended);
}

void BuffsConfig::configure() {
    Config::configure<stats::StatsConfig>();
    map<NtfBuffAdded>().toSingleton();
    map<NtfBuffRemoved>().toSingleton();
    map<IBuffsList>().toSingleton();
    command<profile::NtfRequestProfileServices, InitBuffs>();
    command<NtfRequestStaticData, LoadStaticBuffsData>();
    command<script::NtfReqeustScripts, RegisterBuffScripts>();
}

}  // namespace model::buffs
