#pragma once

#include "pet/model/characterState/character_states.h"
#include "platform/core/injector.h"

namespace model::characterState {

/// The pet's own behaviour: the states of character.xml.
class SimpleStatesFactory final : public ICharacterStatesFactory {
public:
    explicit SimpleStatesFactory(Inject in) : injector_(in.injector()) {}

    /// It begins with the first state whose rules hold.
    Ref<ISuspended> apply(ICharacterStatesReciever& receiver) override;

private:
    Injector& injector_;
};

}  // namespace model::characterState
