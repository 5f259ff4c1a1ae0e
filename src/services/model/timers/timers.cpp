/*
 * Keeps countdowns as rows in the player's table, so that a timer runs as long as its row exists.
 * `Timers` hands out one `TimerImpl` per name and checks them each second: a check first corrects
 * the start for a clock that was moved, then ends the timer if its time has come. `ServerTimers`
 * gives out handles that are filled with such timers once the server's clock is ready.
 * `GroupProvider` picks the group by the class that asks.
 */
#include "services/model/timers/timers.h"

#include <cmath>

#include "platform/core/time.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/logger/logger.h"
#include "utils/errors.h"
#include "utils/text/format.h"

namespace model::timers {
namespace {

constexpr const char* PROPERTIES[] = {"isRunning", "startTime", "interval"};

/// A timer of the server's clock, or the place for one until there is a clock.
class ServerTimerImpl final : public ITimer, public ObservableObject {
public:
    // Works once per handle. Listeners may have read the empty state, so the real values are told
    // first, and later changes are passed on.
    void update(Ref<ITimer> timer) {
        if (timer_) throw IllegalOperationError("Ready");
        timer_ = std::move(timer);
        for (const char* each : PROPERTIES) notify(each, getProperty(each));
        timer_->propertyChangedSignal().add(
            this, [this](INotifyPropertyChanged&, std::string_view property, const Value& value) {
                notify(property, value);
            });
    }

    bool isRunning() const override { return timer_ && timer_->isRunning(); }
    double startTime() const override { return timer_ ? timer_->startTime() : NAN; }
    double interval() const override { return timer_ ? timer_->interval() : NAN; }
    double timeLeft(double now) const override { return timer_ ? timer_->timeLeft(now) : NAN; }
    void append(double amount, IntervalUnits* units) override { timer().append(amount, units); }
    void complete() override { timer().complete(); }

private:
    ITimer& timer() const {
        if (!timer_) throw IllegalOperationError("Not ready");
        return *timer_;
    }

    Ref<ITimer> timer_;
};

}  // namespace

TimerImpl::TimerImpl(Ref<dataStorage::DataProxy> proxy, Ref<time::ITime> clock, Ref<ILogger> logger,
                     std::string fullName)
    : proxy_(std::move(proxy)),
      clock_(std::move(clock)),
      logger_(std::move(logger)),
      fullName_(std::move(fullName)) {}

void TimerImpl::init() {
    // When a timer starts or ends, `append` and `complete` only insert or remove the row; this
    // callback then tells the listeners and forgets the start remembered for the old row.
    row_ = make<dataStorage::TableRecordHandle<Row>>(
        *proxy_, [this](const Row& row) { return row.name == fullName_; },
        [this](Row*) {
            moved_.reset();
            if (!row_) return;  // nobody listens yet
            for (const char* each : PROPERTIES) notify(each, getProperty(each));
        });
    // The timer's end may have come while the game was closed.
    checkForCompleted(clock_->ms());
}

double TimerImpl::startTime() const {
    return isRunning() ? row_->record()->start_time.get().ms() : NAN;
}

double TimerImpl::interval() const {
    return isRunning() ? row_->record()->interval_value : 0;
}

void TimerImpl::append(double amount, IntervalUnits* units) {
    const double ms = units->toMS(amount);
    if (isRunning()) {
        // Only the length changes and the start stays: 60,000 ms plus 30,000 gives 90,000 from the
        // same start.
        row_->record()->interval_value = interval() + ms;
        notify("interval", interval());
    } else {
        proxy_->insert<Row>(fullName_, Date(clock_->ms()), ms);
        logger_->info("Started");
    }
    logger_->info("Updated {0} {1}", {startTime(), std::trunc(interval() / 1000)});
}

void TimerImpl::complete() {
    if (!isRunning()) return;
    proxy_->remove(row_->record());
    logger_->info("Stoped");
}

void TimerImpl::checkForCompleted(double now) {
    if (!isRunning()) return;
    // The start comes first, because the end is counted from it.
    moveStart(now);
    if (now >= startTime() + interval()) complete();
}

// `clockLead` stays the same while the clock merely runs and jumps when it is set. With a start at
// 5,000,000 and the clock at 1,000,000, the start moves to 1,000,000 and 5,000,000 is remembered.
// If the clock shows 5,100,000 ten seconds later, the lead has grown by 4,090,000, so the old
// start returns. Had the clock got there by running, the lead would be unchanged and the moved
// start would stay.
void TimerImpl::moveStart(double now) {
    constexpr double JUMP_MS = 60'000;
    const double clockLead = now - TimeSource::current().uptimeMs();
    if (startTime() > now) {
        // The clock was ahead when the timer began, or is behind until the network sets it.
        moved_ = Moved{moved_ ? moved_->from : startTime(), clockLead};
        setStartTime(now);
    } else if (moved_ && now >= moved_->from && clockLead - moved_->clockLead > JUMP_MS) {
        setStartTime(std::exchange(moved_, std::nullopt)->from);
    }
}

void TimerImpl::setStartTime(double start) {
    row_->record()->start_time = Date(start);
    notify("startTime", startTime());
}

std::string TimerImpl::toString() const {
    return format("[TimerImpl isRunning=%s startTime=%s interval=%s name=%s]", isRunning(),
                  startTime(), interval(), fullName_);
}

void Timers::init() {
    ::Timers::every(this, 1000, [this] {
        const double now = clock_->ms();
        // Whoever hears of an end may start further timers.
        const auto timers = timers_;
        for (const auto& [name, timer] : timers) timer->checkForCompleted(now);
    });
}

// The first request makes the timer and later ones share it. In the group "own_bush" the name "a"
// is stored as "own_bush:a", and by the server's clock as "s:own_bush:a".
Ref<ITimer> Timers::getTimer(const std::string& name) {
    Ref<TimerImpl>& timer = timers_[name];
    if (!timer) {
        timer =
            make<TimerImpl>(proxy_, clock_, make<logger::SubLogger>(name, logger_), prefix_ + name);
    }
    return timer;
}

std::vector<std::string> Timers::timersList() const {
    std::vector<std::string> names;
    // Read from the table, so it also names running timers that nobody has asked for yet.
    for (const auto& row : proxy_->list<dataStorage::UserTimersRecord>().items()) {
        const std::string& name = row->name;
        if (name.starts_with(prefix_)) names.push_back(name.substr(prefix_.size()));
    }
    return names;
}

void Timers::onDestroy() {
    for (const auto& [name, timer] : timers_) timer->destroy();
}

void ServerTimers::init() {
    onTriggered(this, clock_->readyStatus(), [this] {
        // The timers must exist before `filled_` is released, since its listeners call `getTimer`
        // on them.
        timers_ = make<Timers>(proxy_, clock_, logger_, "s:" + group_);
        filled_->release();
        ready_->release();
    });
}

Ref<ITimer> ServerTimers::getTimer(const std::string& name) {
    const auto timer = make<ServerTimerImpl>();
    onTriggered(this, filled_, [this, name, timer] { timer->update(timers_->getTimer(name)); });
    return timer;
}

std::vector<std::string> ServerTimers::timersList() const {
    return timers_ ? timers_->timersList() : std::vector<std::string>();
}

void ServerTimers::onDestroy() {
    if (timers_) timers_->destroy();
}

template <class Group, class Clock>
Ref<Object> GroupProvider<Group, Clock>::apply(const Inject& in) {
    // The class that asks is the key, so its objects share one group; a class without a group name
    // gets an error.
    const Class owner = in.consumer();
    const auto found = groups_.find(owner);
    if (found != groups_.end()) return found->second;
    if (!owner || !owner->timerGroup()) {
        throw Error(format("class %s has not property %s", owner, "TIMER_PROVIDER_GROUP"));
    }
    Injector& injector = in.injector();
    const auto group =
        make<Group>(&injector.get<dataStorage::IDataStorage>()->proxy(), injector.get<Clock>(),
                    make<logger::SubLogger>(owner, injector.get<ILogger>({}, classOf<Group>())),
                    owner->timerGroup());
    groups_.emplace(owner, group);
    return group;
}

// The body of `apply` stands above and not in the header, so each pair of group and clock in use
// has to be instantiated here.
template class GroupProvider<Timers, time::ITime>;
template class GroupProvider<ServerTimers, time::IServerTime>;

}  // namespace model::timers
