#pragma once

#include "platform/controls/layout_group.h"
#include "services/model/settings/local_settings.h"
#include "services/model/time/time.h"

class TextureButton;

namespace view {

/// Lets developers start the server's clock without a server, and skip hours, days and weeks.
class ServerTimeDevelopPanel final : public LayoutGroup {
public:
    explicit ServerTimeDevelopPanel(Inject in) : time_(in), device_(in), settings_(in) {}
    void init() override;

private:
    TextureButton& addButton(const std::string& text, std::function<void()> action);
    void startFromDevice();

    Ref<model::time::IServerTime> time_;
    Ref<model::time::ITime> device_;
    Ref<model::settings::ILocalSettings> settings_;
};

}  // namespace view
