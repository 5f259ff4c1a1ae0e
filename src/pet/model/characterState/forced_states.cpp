#include "pet/model/characterState/forced_states.h"

#include <algorithm>
#include <utility>

#include "platform/core/time.h"

namespace model::characterState {
namespace {

class Cycle final : public ISuspended {
public:
    Cycle(const Point& place, std::vector<std::string> animations,
          ICharacterStatesReciever& receiver)
        : place_(place), animations_(std::move(animations)), receiver_(&receiver) {}
    void init() override { playNext(); }

    void release() override { receiver_ = nullptr; }

private:
    void playNext() {
        if (!receiver_ || animations_.empty()) return;
        const std::string next = animations_.front();
        std::ranges::rotate(animations_, animations_.begin() + 1);
        receiver_->playDirectionalAnimation({.place = place_, .animation = next},
                                            make<SuspendedWithCallback>([self = Weak<Cycle>(this)] {
                                                if (self) self->playNext();
                                            }));
    }

    const Point place_;
    std::vector<std::string> animations_;
    ICharacterStatesReciever* receiver_;
};

/// One pet that follows its own states, unless others are forced on it. Its own go on meanwhile,
/// unseen.
class ForcibleStates final : public ISuspended, public ICharacterStatesReciever {
public:
    ForcibleStates(ICharacterStatesReciever& pet, Ref<ICharacterStatesFactory> states,
                   Ref<SuspendedList> forces)
        : pet_(&pet), states_(std::move(states)), forces_(std::move(forces)) {}

    void init() override {
        own_ = states_->apply(*this);
        changes_ = forces_->collectionChanged().add(this, [this] { obey(); });
        obey();
    }

    void playDirectionalAnimation(const CharacterAct& act, const Ref<ISuspended>& done) override {
        ownDone_ = done;
        // The act before this one is over, so a force that had to wait for its end begins now.
        busy_ = false;
        if (own_ && !force_) obey();
        if (!force_) {
            busy_ = act.unbreakable;
            pet_->playDirectionalAnimation(act, done);
        } else if (act.unbreakable) {
            // Nobody sees this act, so it ends at once and keeps nobody waiting: the pet can be fed
            // again.
            Timers::once(this, 0, [done] { done->release(); });
        }
    }

    void release() override {
        changes_.remove();
        if (forced_) std::exchange(forced_, nullptr)->release();
        if (own_) std::exchange(own_, nullptr)->release();
    }

protected:
    void onDestroy() override { release(); }

private:
    class ForcedPet final : public ICharacterStatesReciever {
    public:
        explicit ForcedPet(ICharacterStatesReciever& pet) : pet_(pet) {}
        void playDirectionalAnimation(const CharacterAct& act,
                                      const Ref<ISuspended>& done) override {
            pet_.playDirectionalAnimation({.place = act.place, .animation = act.animation}, done);
        }

    private:
        ICharacterStatesReciever& pet_;
    };

    void obey() {
        if (busy_) return;
        const Ref<ICharacterStatesFactory> wanted(
            forces_->getItemAt(forces_->length() - 1).object<ICharacterStatesFactory>());
        if (wanted == force_) return;
        force_ = wanted;
        if (forced_) std::exchange(forced_, nullptr)->release();
        if (force_) {
            forced_ = force_->apply(*forcedPet_);
        } else if (ownDone_) {
            // The pet's own act was cut off, or never seen: the next one begins.
            Ref(ownDone_)->release();
        }
    }

    ICharacterStatesReciever* const pet_;
    const Ref<ICharacterStatesFactory> states_;
    const Ref<SuspendedList> forces_;
    const Ref<ForcedPet> forcedPet_ = make<ForcedPet>(*pet_);
    Slot changes_;

    Ref<ISuspended> own_;
    /// Ends what its own states want now.
    Ref<ISuspended> ownDone_;
    /// The pet does something that mustn't be disturbed.
    bool busy_ = false;

    Ref<ICharacterStatesFactory> force_;
    Ref<ISuspended> forced_;
};

class ForcibleStatesFactory final : public ICharacterStatesFactory {
public:
    ForcibleStatesFactory(Ref<ICharacterStatesFactory> own, Ref<SuspendedList> forces)
        : own_(std::move(own)), forces_(std::move(forces)) {}

    Ref<ISuspended> apply(ICharacterStatesReciever& receiver) override {
        return make<ForcibleStates>(receiver, own_, forces_);
    }

private:
    const Ref<ICharacterStatesFactory> own_;
    const Ref<SuspendedList> forces_;
};

}  // namespace

Ref<ISuspended> CharacterForcedStates::force(const Ref<ICharacterStatesFactory>& states) {
    return forces_->suspend(states.get());
}

Ref<ICharacterStatesFactory> CharacterForcedStates::factory(
    const Ref<ICharacterStatesFactory>& own) {
    return make<ForcibleStatesFactory>(own, forces_);
}

Ref<ISuspended> CycledStateFactory::apply(ICharacterStatesReciever& receiver) {
    return make<Cycle>(place_, animations_, receiver);
}

}  // namespace model::characterState
