#pragma once

#include <string>

namespace config {

/// What a build gets from outside: addresses, keys and secrets. Each is a CMake option and can be
/// replaced when the game starts, by an environment variable of the same name. All are empty unless
/// somebody sets them, and the service behind an empty one is off.
struct BuildSettings {
    static BuildSettings read();

    std::string contentServer;        // POMKI_CONTENT_SERVER
    std::string gameServer;           // POMKI_GAME_SERVER
    std::string geolocation;          // POMKI_GEOLOCATION
    std::string privacyPolicy;        // POMKI_PRIVACY_POLICY
    std::string termsOfService;       // POMKI_TERMS_OF_SERVICE
    std::string makerSite;            // POMKI_MAKER_SITE
    std::string socialPage;           // POMKI_SOCIAL_PAGE
    std::string socialApplicationId;  // POMKI_SOCIAL_APPLICATION_ID
    std::string socialGraph;          // POMKI_SOCIAL_GRAPH
    std::string storePage;            // POMKI_STORE_PAGE
    std::string storePackagePrefix;   // POMKI_STORE_PACKAGE_PREFIX
    std::string analyticsServer;      // POMKI_ANALYTICS_SERVER
    std::string analyticsKey;         // POMKI_ANALYTICS_KEY
    std::string attributionKey;       // POMKI_ATTRIBUTION_KEY
    std::string publisherKitId;       // POMKI_PUBLISHER_KIT_ID
    std::string publisherKitSecret;   // POMKI_PUBLISHER_KIT_SECRET
};

std::string appDescriptorId();
/// The version of the program, laid out by a pattern: "%d.%d" gives "1.2" for 1.2.345.
std::string appDescriptorVersion(const std::string& pattern = "%d.%d.%d.%d");

}  // namespace config
