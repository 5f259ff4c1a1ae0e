#pragma once

#include <cmath>
#include <string>

#include "platform/core/logger.h"
#include "services/config/main_config.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/workflow/suspended.h"

namespace model::stats {

/// A number of a module that others may change for a while, such as the lives that it takes to
/// enter a level. They find it by its name, and whatever they do is undone by its handle.
///
///     class StatGameEnterPrice final : public AbstractStat {
///     public:
///         explicit StatGameEnterPrice(Inject in) : AbstractStat(in, 1) {}
///     };
class AbstractStat : public ObservableObject {
public:
    explicit AbstractStat(Inject in, double base = NAN) : logger_(in), base_(base), value_(base) {}

    /// The base, changed by everything that holds now. It tells of each change.
    double value() const { return value_; }
    /// Any other number, changed in the same way.
    double calc(double base) const { return base * relative_ + absolute_; }

    Ref<ISuspended> addAbsolute(double amount) { return change(&AbstractStat::absolute_, amount); }
    /// A share of the base: two halves double it.
    Ref<ISuspended> addRelative(double share) { return change(&AbstractStat::relative_, share); }

    const PropertyTable* properties() const override;

private:
    Ref<ISuspended> change(double AbstractStat::*member, double amount);
    void update();

    Ref<ILogger> logger_;
    double absolute_ = 0;
    double relative_ = 1;
    const double base_;
    double value_;
};
using IStat = AbstractStat;

/// Takes the stats of all modules when the game starts.
class StatsReuqest final : public virtual Object {
public:
    explicit StatsReuqest(Inject in) : injector_(in.injector()), logger_(in) {}

    /// From now on there is one `Stat`, and one `IStat` of that name, which is the same.
    template <class Stat>
    void registerStat(const std::string& name) {
        injector_.map<Stat>().toSingleton();
        injector_.map<IStat>(name).template toMapping<Stat>();
        logger_->debug("Зарегестрирован стат {0}:{1}", {name, classOf<Stat>()});
    }

private:
    Injector& injector_;
    Ref<ILogger> logger_;
};
using IStatsReuqest = StatsReuqest;
class NtfRequestStats final : public Notice<IStatsReuqest&> {};

class InitStats final : public Command {
public:
    explicit InitStats(Inject in) : injector_(in.injector()), request_(in) {}
    void execute() override { request_->call(*injector_.create<StatsReuqest>()); }

private:
    Injector& injector_;
    Ref<NtfRequestStats> request_;
};

class StatsConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        Config::configure<config::MainConfig>();
        injector().ensure<NtfRequestStats>();
        command<config::NtfInit, InitStats>();
    }
};

}  // namespace model::stats
