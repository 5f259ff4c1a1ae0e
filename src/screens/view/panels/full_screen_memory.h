#pragma once

#include "platform/core/context.h"
#include "services/model/platform/device_class.h"
#include "services/model/settings/local_settings.h"

namespace view {

/// Starts the game as the player left it: on the whole screen, or in its window.
class FullScreenMemory final : public Mediator {
public:
    explicit FullScreenMemory(Inject in) : window_(in), device_(in), settings_(in) {}

    void init() override {
        if (!device_->allowsFullScreen()) return;
        if (settings_->readBoolDef(key, false)) window_->setFullScreen(true);
        window_->fullScreenChanged.add(
            this, [this] { settings_->writeBool(key, window_->fullScreen()); });
    }

private:
    static constexpr const char* key = "fullScreen";

    Ref<Window> window_;
    Ref<model::platform::DeviceClass> device_;
    Ref<model::settings::ILocalSettings> settings_;
};

}  // namespace view
