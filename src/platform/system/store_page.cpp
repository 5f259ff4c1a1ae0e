#include "platform/system/store_page.h"

#include <SDL.h>

bool openStorePage(const std::string& package) {
    return SDL_OpenURL(("market://details?id=" + package).c_str()) == 0;
}
