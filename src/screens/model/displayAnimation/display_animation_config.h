/*
 * Binds the shared objects behind animated figures and ties their preloading to the request for
 * static data.
 */
#pragma once

#include "platform/core/context.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/displayAnimation/preload_skeleton_data.h"

namespace model::displayAnimation {

/// Animated figures.
class DisplayAnimationConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        command<NtfRequestStaticData, PreloadSkeletonData>();
        map<HiddenWork>().toSingleton();
        // The preloading fills this cache and the factory looks in it, so both must get the same
        // one.
        map<CharactersCache>().toSingleton();
        map<IDisplayAnimationsFactory>().toSingleton();
    }
};

}  // namespace model::displayAnimation
