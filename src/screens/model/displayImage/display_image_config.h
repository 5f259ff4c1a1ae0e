#pragma once

#include "platform/core/context.h"
#include "screens/model/displayImage/just_image.h"

namespace model::displayImage {

/// Maps the factories that make stored pictures again.
class DisplayImageConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        map<JustImageFactory>().toSingleton();
        map<IImageFactory>(JustImage::FACTORY).toMapping<JustImageFactory>();
        map<IImageFactory>(NoImage::FACTORY).toSingleton<NoImageFactory>();
    }
};

}  // namespace model::displayImage
