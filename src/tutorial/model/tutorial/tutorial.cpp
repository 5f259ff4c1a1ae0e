/*
 * Runs tutorial steps one at a time. A named step is watched until its start signal puts it into
 * waiting_, updateQueue() takes the first that still holds, and start() runs its command through a
 * Handle. The command sets its lock and reports its end on that handle, which leads to end(),
 * where the step is recorded or registered again and the next one gets its turn. Bare commands
 * come in by runStep() and queueStep() and leave no record.
 */
#include "tutorial/model/tutorial/tutorial.h"

#include <algorithm>

#include "platform/controls/label.h"
#include "player/model/profile/profile_data.h"
#include "services/config/config_environment.h"
#include "services/model/logger/logger.h"
#include "tutorial/model/tutorial/step_watch.h"
#include "utils/text/format.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"

namespace model::tutorial {

/// One run of a step.
class Tutorial::Handle final : public ITutorialHandle {
public:
    Handle(Tutorial& engine, Step step) : engine_(&engine), step_(std::move(step)) {}

    void execute(Injector& injector) {
        // The command is given this handle, through which it sets its target and says when it is
        // over.
        command_ = step_.command.make(injector, Given().put<ITutorialHandle>(Ref(this)));
        if (step_.item) {
            step_.item->remove();
            step_.item->onStart();
        }
        command_->execute();
    }

    const Step& step() const { return step_; }
    ITutorialLock* target() const { return target_.get(); }
    const Ref<SuspendedSet>& flags() const { return flags_; }

    Ref<ISuspended> setTarget(const Ref<ITutorialLock>& lock) override {
        // A command may still call after its step has ended; it then gets an empty hold and
        // changes nothing.
        if (ended_) return NoSuspended::INSTANCE;
        if (target_) throw Error(format("Tutorial %s still active", target_->toString()));
        changeTarget(lock);
        return make<SuspendedWithCallback>([self = Ref(this), lock] {
            // A late release must not wipe out a newer lock, so only the lock that this hold was
            // made for is taken away.
            if (self->target_ == lock) self->changeTarget(nullptr);
        });
    }
    Ref<ISuspended> putFlag(const Value& flag) override { return flags_->put(flag); }
    Ref<journal::IEventContext> eventContext() override {
        // Made on first use and then shared by the whole run; a bare command has a null name.
        if (!context_) {
            const Value name = step_.item ? Value(step_.item->name()) : Value(nullptr);
            context_ = make<journal::IEventContext>(
                "tutorial", std::vector<ValueRecord::Field>{{"name", name}});
        }
        return context_;
    }
    void complete() override { end(End::COMPLETED); }
    void abort() override { end(End::ABORTED); }
    void end(End how) {
        // The first call decides how the step ends: after abort(), a complete() does nothing.
        if (std::exchange(ended_, true) || !engine_) return;
        // The end is put off by a timer, since it destroys the command, which may be the very
        // caller. A command that completes inside execute() is also in running_ by then. The
        // callback keeps the handle alive until it has run.
        Timers::once(engine_.get(), 0,
                     [engine = engine_.get(), self = Ref(this), how] { engine->end(*self, how); });
    }
    /// The command goes, and with it all that still waits on its behalf.
    void forget() {
        ended_ = true;
        target_ = nullptr;
        // Emptied before destroy(), so a call that comes back here meanwhile finds no command to
        // destroy twice.
        if (command_) std::exchange(command_, nullptr)->destroy();
    }

private:
    void changeTarget(const Ref<ITutorialLock>& lock) {
        target_ = lock;
        // During execute() this handle isn't in running_ yet, so the notice carries null; start()
        // sends another afterwards.
        if (engine_) engine_->notify("currentTutorial", engine_->currentTutorial());
    }

    const Weak<Tutorial> engine_;
    const Step step_;
    Ref<Command> command_;
    Ref<ITutorialLock> target_;
    const Ref<SuspendedSet> flags_ = make<SuspendedSet>();
    Ref<journal::IEventContext> context_;
    bool ended_ = false;
};

Tutorial::Tutorial(Inject in)
    : injector_(in.injector()), logger_(in), completed_(in), request_(in) {}

void Tutorial::init() {
    // Set up before the check for lessons, because bare commands can run without them and need the
    // watch, too.
    hold(injector_.create<StepWatch>(static_cast<ITutorial&>(*this), [this] { breakOff(); }));
    injector_.get<logger::NtfErrorHappend>()->add(this, [this] { noteError(); });
    // Without lessons no named step is registered.
    if (!injector_.get<config::ConfigEnvironment>()->lessons()) return;
    onTriggered(this, injector_.get<profile::IProfileData>()->readyStatus(),
                [this] { registerSteps(); });
}

void Tutorial::onDestroy() {
    if (running_) running_->forget();
}

ITutorialLock* Tutorial::currentTutorial() const {
    return running_ ? running_->target() : nullptr;
}

// ---- Steps that are known by name.

void Tutorial::registerSteps() {
    // Fetched only now, as the record needs the profile's tables. end() uses it for named steps
    // alone, and those can't run before this.
    record_ = injector_.get<ICompletedTutorial>();
    for (const Ref<TutorialItem>& each : request_->items()) {
        // The record's trigger moves a step between the two states: not past means watched, past
        // means settled. Completing a step therefore reaches settle() by way of the record.
        hold(make<TriggerHandler>(record_->getTrigger({each->name()}), [this, each](bool past) {
                 past ? settle(*each) : watch(*each);
             })->keepValueOnRelease());
    }
    holds_->triggerSignal().add(this, [this] { updateQueue(); });
    updateQueue();
}

void Tutorial::watch(TutorialItem& item) {
    logger_->debug("Register {0}", {item.name()});
    item.startSignal.add(this, [this](TutorialItem& ready) { enqueue(ready); });
    item.register_(injector_);
    watched_.push_back(&item);
}

void Tutorial::settle(TutorialItem& item) {
    // A step that the player is past from the start was never watched.
    if (std::erase(watched_, &item) > 0) {
        item.remove();
        item.startSignal.removeAll();
        // Guarded so that a listener that throws can't keep createAfter() from being called.
        uncaught::guard([&] { completed_->call(item.name()); });
    }
    logger_->info("Deactivate {0}", {item.name()});
    item.createAfter(injector_);
}

void Tutorial::enqueue(TutorialItem& item) {
    const auto isIt = [&item](const Step& step) { return step.item == &item; };
    // A start signal may fire repeatedly; a step that runs or waits already isn't queued twice.
    if ((running_ && isIt(running_->step())) || std::ranges::any_of(waiting_, isIt)) return;
    logger_->debug("{0} waits for its turn", {item.name()});
    waiting_.push_back({&item, item.command()});
    updateQueue();
}

// ---- Steps of others.

bool Tutorial::runStep(const StepCommand& command) {
    // Only a step that runs or is starting stands in the way. Neither the holds nor the queue are
    // asked, so a bare command can overtake waiting steps.
    if (running_ || starting_) return false;
    start({nullptr, command});
    return true;
}

void Tutorial::queueStep(const StepCommand& command) {
    if (!runStep(command)) waiting_.push_back({nullptr, command});
}

// ---- One after the other.

void Tutorial::updateQueue() {
    // While somebody holds the queue nothing is taken from it; the trigger of holds_ calls here
    // again when that changes.
    if (running_ || starting_ || !holds_->triggerValue()) return;
    // A step whose moment has passed is left out. It comes back when its conditions come true
    // again.
    while (!waiting_.empty() && waiting_.front().item && !waiting_.front().item->check()) {
        waiting_.pop_front();
    }
    if (waiting_.empty()) return;
    // Copied, because pop_front() destroys the entry.
    const Step next = waiting_.front();
    waiting_.pop_front();
    start(next);
}

void Tutorial::start(const Step& step) {
    logger_->warn("Start {0}", {nameOf(step)});
    const auto handle = make<Handle>(*this, step);
    // Covers the time in which the command executes but running_ is still empty. Whatever it sets
    // off can then only queue up, not start a second step.
    starting_ = true;
    const bool works = uncaught::guard([&] { handle->execute(injector_); });
    starting_ = false;

    // Set even when the command has failed, so that complete() below goes the usual way through
    // end() and cleans up.
    running_ = handle;
    flags_->add(handle->flags());
    notify("active", true);
    // Repeats what setTarget() may have announced too early, now with the lock that the command
    // has set.
    notify("currentTutorial", currentTutorial());
    // A step that has failed would fail again, so it counts as done.
    if (!works) handle->complete();
}

void Tutorial::end(Handle& handle, End how) {
    const Step step = handle.step();
    logger_->warn(how == End::COMPLETED ? "Complete {0}" : "Interrupted {0}", {nameOf(step)});
    // A step that was broken off is neither recorded nor registered again. The others are: a
    // completed one goes into the record, an aborted one listens for its conditions anew.
    if (step.item && how != End::BROKEN_OFF) {
        // running_ is still set here, so what the record sets off can't start another step. An
        // error mustn't stop the cleaning up below.
        uncaught::guard([&] {
            how == End::COMPLETED ? record_->complete(step.item->name())
                                  : step.item->register_(injector_);
        });
    }
    flags_->remove(handle.flags());
    // Emptied before the notices and before updateQueue(), which would otherwise return at once
    // and leave the queue standing.
    running_ = nullptr;
    handle.forget();
    notify("currentTutorial", nullptr);
    notify("active", false);
    updateQueue();
}

const PropertyTable* Tutorial::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&Tutorial::active>("active").add<&Tutorial::currentTutorial>(
            "currentTutorial");
    // The names have to match those given to notify(), which listeners compare as text.
    return &table;
}

/// Ends a step that leaves the player nothing to touch. It may come back when the game is started
/// again.
void Tutorial::breakOff() {
    if (!running_) return;
    logger_->warn("{0} leaves the player nothing to touch", {nameOf(running_->step())});
    running_->end(End::BROKEN_OFF);
}

/// Ends the step after an error: the player has to get at whatever tells him of that.
void Tutorial::noteError() {
    // Bare commands run on after an error.
    if (!running_ || !running_->step().item) return;
    logger_->warn("Complete tutorial {0} because error", {nameOf(running_->step())});
    // Completed rather than aborted, so it is recorded and doesn't start again.
    running_->complete();
}

std::string Tutorial::nameOf(const Step& step) {
    return step.item ? step.item->toString() : Value(step.command.type).toText();
}

Ref<DisplayObject> Tutorial::createDeveloperPanelItem(Injector&) {
    const auto label = make<Label>();
    // The plain pointer keeps the handler from holding the label alive.
    const auto show = [this, label = label.get()] {
        const ITutorialLock* lock = currentTutorial();
        label->setText(format("tutorial : %s", lock ? lock->toString() : "null"));
    };
    propertyChangedSignal().add(label.get(), show);
    show();
    return label;
}

}  // namespace model::tutorial
