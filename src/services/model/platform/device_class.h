#pragma once

#include "platform/system/window.h"

namespace model::platform {

/// Margins that the content keeps free.
struct Indents {
    double top = 0;
    double right = 0;
    double bottom = 0;
    double left = 0;
};

/// What the device can do.
class DeviceClass final : public virtual Object {
public:
    struct Features {
        bool allowsClipboard;
        bool allowsFullScreen;
        /// The graphics card has room for pictures in full quality.
        bool richGPUMemory;
        /// Where notches and round corners would hide something.
        Indents screenSafeAreaIndents = {};
    };

    explicit DeviceClass(const Features& features) : features_(features) {}

    bool allowsClipboard() const { return features_.allowsClipboard; }
    bool allowsFullScreen() const { return features_.allowsFullScreen; }
    bool richGPUMemory() const { return features_.richGPUMemory; }
    const Indents& screenSafeAreaIndents() const { return features_.screenSafeAreaIndents; }

private:
    const Features features_;
};
using IDeviceClass = DeviceClass;

inline Ref<IDeviceClass> desktopDeviceClass() {
    return make<DeviceClass>(DeviceClass::Features{true, true, true});
}
/// Phones and tablets differ a lot. 0 MB means that nobody knows.
Ref<IDeviceClass> androidDeviceClass(const Window::Screen& screen, double totalMemoryMb);

}  // namespace model::platform
