#include "platform/system/desktop_messages.h"

#include <SDL.h>
#include <libnotify/notify.h>

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <string_view>

/// Programs reach the service over the bus of the session. This only looks for the bus: to connect
/// to it would start one where there is none.
bool DesktopMessages::available() const {
    if (std::getenv("DBUS_SESSION_BUS_ADDRESS")) return true;
    const char* session = std::getenv("XDG_RUNTIME_DIR");
    std::error_code unreadable;
    return session && std::filesystem::exists(std::filesystem::path(session) / "bus", unreadable);
}

void DesktopMessages::show(const std::string& title, const std::string& text) {
    if (!available() || (!notify_is_initted() && !notify_init(program_.c_str()))) return;
    const std::unique_ptr<NotifyNotification, void (*)(void*)> message(
        notify_notification_new(title.c_str(), text.c_str(), icon_.c_str()), &g_object_unref);
    notify_notification_show(message.get(), nullptr);
}

void DesktopMessages::showFailure(const std::string& program, const std::string& reason) {
    // With this driver nobody sits before a screen.
    const char* driver = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    if (driver && std::string_view(driver) == "offscreen") return;
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, program.c_str(), reason.c_str(), nullptr);
}
