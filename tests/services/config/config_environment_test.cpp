/*
 * Checks how a ConfigEnvironment reads the build number out of a full version, puts the version
 * into addresses, refuses to set an address twice and refuses an embedded name that two storages
 * claim. A helper builds a fresh environment for every case, because addresses and storages stay
 * in the object once they are set.
 */
#include "services/config/config_environment.h"

#include <gtest/gtest.h>

namespace config {
namespace {

Ref<ConfigEnvironment> environment(const std::string& fullVersion = "1.2.345") {
    return make<ConfigEnvironment>(ApplicationMode::NORMAL, "pomki", "1.2", fullVersion);
}

// Storage has nothing but names: hasAsset denies everything and getAsset gives an empty span, so a
// clash can be found through getNames alone.
class Storage final : public IEmbededStorage {
public:
    explicit Storage(std::vector<std::string> names) : names_(std::move(names)) {}
    std::vector<std::string> getNames() const override { return names_; }
    bool hasAsset(const std::string&) const override { return false; }
    std::span<const uint8_t> getAsset(const std::string&) const override { return {}; }

private:
    std::vector<std::string> names_;
};

TEST(ConfigEnvironmentTest, KnowsTheVersion) {
    for (const auto& [version, build] : std::vector<std::pair<std::string, int>>{
             {"1.2.345", 345}, {"1.2", 0}, {"1", 0}, {"1.2.x", 0}, {"1.2.3.4", 3}}) {
        EXPECT_EQ(environment(version)->buildNumber(), build) << version;
    }
    const Ref<IClientVersion> client = environment()->setDeveloperMode().toClientVersion();
    EXPECT_EQ(client->applicationId, "pomki");
    EXPECT_EQ(client->number, 1.2);
    EXPECT_EQ(client->buildNumber, 345);
    EXPECT_TRUE(client->developerMode);
}

TEST(ConfigEnvironmentTest, AddressesAreSetOnceAndMayNameTheVersion) {
    const auto env = environment();
    EXPECT_EQ(env->resourceRoot(), "");
    env->setResourceRoot("https://content/static/%s").setServicesRoot("https://game/api");
    // The short version "1.2" replaces %s, not the full "1.2.345".
    EXPECT_EQ(env->resourceRoot(), "https://content/static/1.2");
    EXPECT_EQ(env->getProperty("servicesRoot"), Value("https://game/api"));
    // The same address again throws too, so what counts is the second call and not a changed
    // value.
    EXPECT_THROW(env->setServicesRoot("https://game/api"), Error);
}

TEST(ConfigEnvironmentTest, EachEmbeddedResourceIsInOneStorage) {
    const auto env = environment();
    env->registerEmbeded(make<Storage>(std::vector<std::string>{"a.png", "_"}));
    // Both storages name "_" and this still passes, while a second "a.png" below throws.
    env->registerEmbeded(make<Storage>(std::vector<std::string>{"b.png", "_"}));
    EXPECT_THROW(env->registerEmbeded(make<Storage>(std::vector<std::string>{"a.png"})), Error);
}

}  // namespace
}  // namespace config
