/*
 * Walks a pet through the states described by assets, telling the receiver which animation to play
 * for each. Two paths lead onward: the end of an animation picks from the current state's jump
 * list, and a game event picks from the states that listen to it. Both keep only states whose
 * rules are active, draw one by priority and go through enter(). There the state becomes current,
 * the undisturbed flag is set to match, the state's signal goes out, and the animation starts
 * last.
 */
#include "pet/model/characterState/simple_states.h"

#include <algorithm>
#include <map>
#include <string>

#include "pet/model/characterState/state_assets.h"
#include "platform/core/logger.h"
#include "player/model/flags/flags.h"
#include "services/model/events/events_subscribe.h"
#include "utils/collections/random_wheel.h"

namespace model::characterState {
namespace {

using State = Ref<StateAsset>;

/// One pet on its way from state to state. An event may bring the next one at any time; otherwise
/// it comes when the animation is over.
class SimpleStates final : public ISuspended {
public:
    SimpleStates(Inject in, ICharacterStatesReciever& receiver)
        : injector_(in.injector()),
          logger_(in),
          states_(in),
          undisturbed_(in.named("unbreakable_animation")),
          dispatched_(in),
          receiver_(&receiver) {}

    void init() override {
        // The rules have to be there before events are heard, because isActive() looks each state
        // up with at(), which throws for one that is missing.
        for (const State& each : states_->list()) {
            rules_[each.get()] = hold(each->rules->createInstance());
        }
        events_ = hold(make<events::EventsSubscribe<StateAsset>>(
            injector_, states_->list(), [](const StateAsset& each) { return each.events; }));
        events_->handleItemsExt([this](const std::vector<State>& states, const std::string& event,
                                       const events::EventArguments&) { happened(states, event); });

        // Begins with the first active state in list order, or with the very first if none is
        // active. The list mustn't be empty.
        const auto first = std::ranges::find_if(
            states_->list(), [this](const State& each) { return isActive(each); });
        enter(first == states_->list().end() ? states_->list().front() : *first, "Started");
    }

    void release() override { destroy(); }

protected:
    void onDestroy() override {
        // Cleared first, so that whatever the release below sets off can't enter another state.
        receiver_ = nullptr;
        if (undisturbedHold_) std::exchange(undisturbedHold_, nullptr)->release();
    }

private:
    bool isActive(const State& state) const {
        return rules_.at(state.get())->active()->triggerValue();
    }

    void enter(const State& state, const std::string& reason) {
        if (!receiver_) return;
        current_ = state;
        // Between two unbreakable states in a row the hold is kept, so the flag doesn't drop for a
        // moment.
        if (state->unbreakable && !undisturbedHold_) {
            undisturbedHold_ = undisturbed_->activate(this);
        } else if (!state->unbreakable && undisturbedHold_) {
            std::exchange(undisturbedHold_, nullptr)->release();
        }
        // Numbered before the signal goes out, because a listener may lead back into enter(). If
        // this entry is 5 and the listener brings entry 6, the check below ends entry 5 before its
        // animation reaches the receiver.
        const int entered = ++entered_;
        logger_->debug("{0} by {1}", {state->name(), reason});
        if (!state->dispath.empty()) {
            logger_->debug("Dispath state event: {0}", {state->dispath});
            dispatched_->call(state->dispath);
        }
        // A listener of the signal may have brought the next state already.
        if (!receiver_ || entered != entered_) return;
        receiver_->playDirectionalAnimation(
            {.place = {0, state->offsetY},
             .animation = state->animation,
             .loop = state->loop,
             .unbreakable = state->unbreakable,
             .bubbleAllowed = state->bubbleAllowed},
            make<SuspendedWithCallback>([self = Weak<SimpleStates>(this), entered] {
                // An end that comes late, or twice, finds a higher number and is ignored; the weak
                // reference covers a pet that is already gone.
                if (self && self->entered_ == entered) self->completed();
            }));
    }

    void completed() {
        std::vector<State> next;
        for (const std::string& each : current_->jump) {
            const State& state = states_->getAsset(each);
            if (isActive(state)) next.push_back(state);
        }
        // With nowhere to go the current state plays again, even if its own rules are no longer
        // active.
        if (next.empty()) next.push_back(current_);
        enterOneOf(next, "the end of " + current_->name());
    }

    void happened(const std::vector<State>& states, const std::string& event) {
        // Events during an unbreakable state are dropped, not kept for later. Only completed()
        // leads out of it.
        if (!receiver_ || current_->unbreakable) return;
        std::vector<State> next;
        std::ranges::copy_if(states, std::back_inserter(next), [this](const State& each) {
            return isActive(each) && each->canJumpFrom(current_->name());
        });
        // If no listening state is active and reachable from the current one, the current
        // animation simply goes on.
        if (!next.empty()) enterOneOf(next, event);
    }

    // Needs at least one state: completed() falls back to the current one, and happened() checks
    // before it calls.
    void enterOneOf(const std::vector<State>& states, const std::string& reason) {
        const State drawn = RandomWheel<State>(states, [](const State& each, size_t) {
                                return each->priority;
                            }).takeObject();
        // When the wheel gives nothing, the first candidate is taken.
        enter(drawn ? drawn : states.front(), reason);
    }

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<StateAssetsList> states_;
    Ref<flags::IDirectionalFlag> undisturbed_;
    Ref<NtfCharacterStateDispatched> dispatched_;
    ICharacterStatesReciever* receiver_;

    std::map<const StateAsset*, rules::IRules*> rules_;
    events::EventsSubscribe<StateAsset>* events_ = nullptr;
    State current_;
    /// Tells the end of the current state from that of an earlier one.
    int entered_ = 0;
    // Set exactly while the current state is unbreakable, and released with this object so that
    // the flag doesn't stay raised.
    Ref<ISuspended> undisturbedHold_;
};

}  // namespace

Ref<ISuspended> SimpleStatesFactory::apply(ICharacterStatesReciever& receiver) {
    // Each call starts a separate walk, with its own current state and rule instances.
    return injector_.create<SimpleStates>(receiver);
}

}  // namespace model::characterState
