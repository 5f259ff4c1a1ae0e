#pragma once

#include <deque>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "platform/core/error.h"
#include "platform/core/observable.h"
#include "screens/model/displayImage/image.h"
#include "services/model/settings/settings_io.h"
#include "utils/collections/viewed_array_list.h"

namespace model::characterWishes {

/// Something that the pet wants right now.
class IWish : public virtual Object {
public:
    /// Whether the pet has got what it wanted.
    virtual bool completed() const = 0;
    /// For the bubble over its head; the same one as long as the wish lasts.
    virtual Ref<displayImage::IImage> image() const = 0;
    /// The player has tapped that bubble.
    virtual void applyAction() = 0;
};

/// A wish that the pet acts out.
class IPerformedWish : public virtual Object {
public:
    virtual void start(bool performed, const Ref<ISuspended>& done) = 0;
};

/// Takes wishes to be acted out, one after another.
class IWishPerformer : public virtual Object {
public:
    virtual void perform(const Ref<IPerformedWish>& wish) = 0;
};

/// A kind of wish: hunger, weariness.
class IWishFactory : public virtual Object {
public:
    /// From now on, until the handle is released, it holds a wish in `wishes` whenever the pet has
    /// one.
    virtual Ref<ISuspended> produce(const Ref<settings::ISettingsIO>& storage,
                                    const Ref<ISuspendable>& wishes,
                                    const Ref<IWishPerformer>& performer) = 0;
};

/// What the pet wants. Modules bring their kinds of wishes when `NtfRequestCharacterWishes` is
/// sent.
class CharacterWishes final : public virtual Object {
public:
    ListOf<IWish> wishesList() const { return wishes_; }
    /// A wish that has just left the list.
    Signal<IWish&> onWishCompleted;
    Signal<IWish&> onWishFaulted;
    /// The one that is acted out, or null.
    const Ref<ObservableValue<Ref<IPerformedWish>>>& performedWish() const { return performed_; }

    void register_(const std::string& name, const Ref<IWishFactory>& kind);
    /// Begins to follow the pet's needs. No kind of wish can be added after this.
    void start(const Ref<settings::ISettingsIO>& storage);

protected:
    void onDestroy() override;

private:
    class Performer;

    void performNext();

    bool started_ = false;
    std::map<std::string, Ref<IWishFactory>> kinds_;
    std::vector<Ref<ISuspended>> running_;
    const Ref<SuspendedList> wishes_ = make<SuspendedList>();
    std::deque<Ref<IPerformedWish>> waiting_;
    const Ref<ObservableValue<Ref<IPerformedWish>>> performed_ =
        make<ObservableValue<Ref<IPerformedWish>>>();
};
using ICharacterWishes = CharacterWishes;
using ICharacterWishRequest = CharacterWishes;

class NtfRequestCharacterWishes final : public Notice<ICharacterWishRequest&> {};

/// A kind was registered twice.
class DuplicateWishesError final : public Error {
public:
    using Error::Error;
};

}  // namespace model::characterWishes
