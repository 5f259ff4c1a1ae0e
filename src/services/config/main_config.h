#pragma once

#include "services/config/notify.h"
#include "services/model/logger/logger.h"

namespace config {

/// The log, and the signals of the start and of the end. A configuration that binds commands to
/// those signals applies this one first.
class MainConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        Config::configure<model::logger::LoggerConfig>();
        map<NtfInit>().toSingleton();
        map<NtfDeactivate>().toSingleton();
    }
};

}  // namespace config
