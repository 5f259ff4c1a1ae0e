/*
 * Picks the folder and the postfix of an atlas from its name and from `rich_`, which is read from
 * the device class once, at construction.
 */
#include "phone/model/platform/android.h"

#include <algorithm>

#include "services/model/platform/device_class.h"

namespace model::platform {

AndroidAssets::AndroidAssets(Inject in)
    : MobileAssets(in), rich_(in.get<IDeviceClass>()->richGPUMemory()) {}

std::string AndroidAssets::atlasRoot(const std::string& name) const {
    static constexpr std::string_view RICH[] = {"system", "system_interface", "game_atlas_items",
                                                "game_atlas_1"};
    return rich_ && std::ranges::find(RICH, name) != std::end(RICH) ? "images_rgba" : "images_etc1";
}

// A separate list from the one in `atlasRoot()`: on a rich device `bank_atlas` loses its postfix
// but still comes from `images_etc1`.
std::string AndroidAssets::getImagesPostfixOf(const std::string& kind,
                                              const std::string& name) const {
    const bool rich = name == "match3_game_atlas" || name == "bank_atlas";
    return rich_ && rich ? "" : Assets::getImagesPostfixOf(kind, name);
}

}  // namespace model::platform
