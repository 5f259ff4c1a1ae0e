#pragma once

#include "pet/model/character/small_pet.h"
#include "platform/core/context.h"

namespace model::character {

class CharacterConfig final : public Config {
public:
    using Config::Config;
    void configure() override {
        map<ICharacterInfo>().toSingleton();
        map<IAnimationPlayerProducer>().toSingleton();
    }
};

}  // namespace model::character
