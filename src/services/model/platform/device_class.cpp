#include "services/model/platform/device_class.h"

#include <algorithm>

namespace model::platform {

Ref<IDeviceClass> androidDeviceClass(const Window::Screen& screen, double totalMemoryMb) {
    const auto [shorter, longer] = std::minmax(screen.width, screen.height);
    const bool rich = longer >= 960 && shorter >= 540 && screen.dpi >= 240 && totalMemoryMb >= 2048;
    return make<DeviceClass>(DeviceClass::Features{true, false, rich});
}

}  // namespace model::platform
