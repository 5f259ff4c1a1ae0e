#pragma once

#include <string>

#include "platform/core/signal.h"
#include "platform/display/geometry.h"
#include "utils/package.h"
#include "utils/workflow/suspended.h"

namespace model::characterState {

/// What the pet is told to do next.
struct CharacterAct {
    Point place;
    std::string animation;
    bool loop = false;
    /// It mustn't be disturbed meanwhile.
    bool unbreakable = false;
    /// It may show its wishes meanwhile.
    bool bubbleAllowed = false;
};

/// The pet's body. It does what it was told last, and releases `done` when that animation has come
/// to its end.
class ICharacterStatesReciever : public virtual Object {
public:
    virtual void playDirectionalAnimation(const CharacterAct& act, const Ref<ISuspended>& done) = 0;
};

/// A way for the pet to behave.
class ICharacterStatesFactory : public virtual Object {
public:
    /// Tells the receiver what to do until the handle is released, which the receiver has to see to
    /// before it ends.
    virtual Ref<ISuspended> apply(ICharacterStatesReciever& receiver) = 0;
};

/// A state was entered that has something to tell: the pet is "asleep", or "awake".
class NtfCharacterStateDispatched final : public Notice<const std::string&> {};

}  // namespace model::characterState
