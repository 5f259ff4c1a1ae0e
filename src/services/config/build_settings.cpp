/*
 * Gathers the settings, each from the environment or else from the configured value, and lays out
 * the program's version by a pattern.
 */
#include "services/config/build_settings.h"

#include <cstdlib>
#include <sstream>

#include "build_options.h"
#include "utils/text/format.h"

namespace config {
namespace {

std::string setting(const char* name, const char* configured) {
    // Only null means that there is no such variable: one that is set but empty still replaces the
    // configured value.
    const char* replaced = std::getenv(name);
    return replaced ? replaced : configured;
}

}  // namespace

BuildSettings BuildSettings::read() {
// `#name` gives the name as text, for the environment, and the plain `name` the configured value.
// The list fills the fields by position, so it must keep their order.
#define SETTING(name) setting(#name, name)
    return {SETTING(POMKI_CONTENT_SERVER),       SETTING(POMKI_GAME_SERVER),
            SETTING(POMKI_GEOLOCATION),          SETTING(POMKI_PRIVACY_POLICY),
            SETTING(POMKI_TERMS_OF_SERVICE),     SETTING(POMKI_MAKER_SITE),
            SETTING(POMKI_SOCIAL_PAGE),          SETTING(POMKI_SOCIAL_APPLICATION_ID),
            SETTING(POMKI_SOCIAL_GRAPH),         SETTING(POMKI_STORE_PAGE),
            SETTING(POMKI_STORE_PACKAGE_PREFIX), SETTING(POMKI_ANALYTICS_SERVER),
            SETTING(POMKI_ANALYTICS_KEY),        SETTING(POMKI_ATTRIBUTION_KEY),
            SETTING(POMKI_PUBLISHER_KIT_ID),     SETTING(POMKI_PUBLISHER_KIT_SECRET)};
#undef SETTING
}

std::string appDescriptorId() {
    return "pomki";
}

std::string appDescriptorVersion(const std::string& pattern) {
    std::vector<Value> parts;
    std::istringstream version(POMKI_VERSION);
    for (std::string part; std::getline(version, part, '.');) parts.push_back(part);
    return utils::formatList(pattern, parts);
}

}  // namespace config
