#pragma once

#include <vector>

#include "pet/model/characterState/character_states.h"
#include "utils/collections/viewed_array_list.h"

namespace model::characterState {

/// Lets others decide for a while what the pet does: a quest that has made it cry.
///
///     hold(forced_->force(make<CycledStateFactory>(Point{0, 460}, animations)));
class CharacterForcedStates final : public virtual Object {
public:
    /// Makes every pet, now or later, follow `states` until the handle is released. Of several, the
    /// latest that is still held counts. An act that mustn't be disturbed is played to its end
    /// before.
    [[nodiscard]] Ref<ISuspended> force(const Ref<ICharacterStatesFactory>& states);

    /// A pet that does as `own` says while nobody forces it.
    Ref<ICharacterStatesFactory> factory(const Ref<ICharacterStatesFactory>& own);

private:
    const Ref<SuspendedList> forces_ = make<SuspendedList>();
};
using ICharacterForcedStates = CharacterForcedStates;

/// Plays some animations in turn, over and over.
class CycledStateFactory final : public ICharacterStatesFactory {
public:
    CycledStateFactory(const Point& place, std::vector<std::string> animations)
        : place_(place), animations_(std::move(animations)) {}

    Ref<ISuspended> apply(ICharacterStatesReciever& receiver) override;

private:
    const Point place_;
    const std::vector<std::string> animations_;
};

}  // namespace model::characterState
