/*
 * Keeps the list of what the pet wants, and a queue of wishes to be acted out one at a time. Kinds
 * are registered first; start then lets each of them put its wishes into the shared list and gives
 * them all the same performer. A wish that leaves the list is reported as completed or faulted by
 * what it says of itself at that moment.
 */
#include "pet/model/characterWishes/character_wishes.h"

#include <ranges>

#include "services/model/settings/typed_settings.h"
#include "utils/errors.h"

namespace model::characterWishes {

class CharacterWishes::Performer final : public IWishPerformer {
public:
    explicit Performer(CharacterWishes& wishes) : wishes_(&wishes) {}

    void perform(const Ref<IPerformedWish>& wish) override {
        if (!wishes_) return;
        wishes_->waiting_.push_back(wish);
        wishes_->performNext();
    }

private:
    const Weak<CharacterWishes> wishes_;
};

void CharacterWishes::register_(const std::string& name, const Ref<IWishFactory>& kind) {
    if (started_) throw IllegalOperationError("Already started");
    if (!kinds_.emplace(name, kind).second) throw DuplicateWishesError(name);
}

void CharacterWishes::start(const Ref<settings::ISettingsIO>& storage) {
    if (std::exchange(started_, true)) throw IllegalOperationError("Already started");
    wishes_->itemRemoved().add(this, [this](IListView&, const Value& item, int) {
        auto& wish = *item.object<IWish>();
        (wish.completed() ? onWishCompleted : onWishFaulted).dispatch(wish);
    });
    const auto performer = make<Performer>(*this);
    for (const auto& [name, kind] : kinds_) {
        running_.push_back(kind->produce(
            make<settings::SettingsWithPrefix>(storage, "wish:" + name), wishes_, performer));
    }
}

void CharacterWishes::performNext() {
    if (performed_->value() || waiting_.empty()) return;
    const Ref<IPerformedWish> next = waiting_.front();
    waiting_.pop_front();
    // Set before start, since the wish may be done at once: the callback then clears the value and
    // goes on to the next. Set afterwards, it would keep a finished wish and block the queue.
    performed_->setValue(next);
    next->start(true, make<SuspendedWithCallback>([self = Weak<CharacterWishes>(this)] {
                    if (!self) return;
                    self->performed_->setValue(nullptr);
                    self->performNext();
                }));
}

void CharacterWishes::onDestroy() {
    // The end of the game takes away all wishes, but none of them counts as missed.
    onWishCompleted.removeAll();
    onWishFaulted.removeAll();
    for (const Ref<ISuspended>& each : running_ | std::views::reverse) each->release();
}

}  // namespace model::characterWishes
