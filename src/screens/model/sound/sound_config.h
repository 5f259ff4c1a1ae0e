#pragma once

#include "platform/core/context.h"

namespace model::sound {

/// Music, ambience and effects, or silence for a build without sound. The platform maps
/// `ISoundUnitFactory`, which plays them.
class SoundConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

/// In a window everything is played by the mixer.
class SoundDesktopConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

/// Phones play effects out of the system's pool, and nothing else.
class SoundAndroidConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::sound
