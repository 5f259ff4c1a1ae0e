#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/core/logger.h"
#include "services/config/application_mode.h"
#include "services/config/client_version.h"
#include "services/config/embeded_storage.h"

namespace config {

/// What a build decides before anything else runs. Its root class fills this once; configurations
/// read it through a handler, which runs when all of them have been named:
///
///     context().addConfigHandler<ConfigEnvironment>(
///         [&injector = injector()](ConfigEnvironment& env) { … });
class ConfigEnvironment final : public virtual Object {
public:
    /// "1.2" is a version, "1.2.345" the full one.
    ConfigEnvironment(ApplicationMode* mode, std::string applicationId, std::string version,
                      std::string fullVersion);

    ApplicationMode* mode() const { return mode_; }
    /// The application id.
    const std::string& profile() const { return profile_; }
    const std::string& version() const { return version_; }
    const std::string& fullVersion() const { return fullVersion_; }
    /// The third part of the full version; 0 when there is none.
    int buildNumber() const;
    const std::string& build() const { return build_; }
    Ref<ClientVersion> toClientVersion() const;

    /// The gravest messages have the smallest levels; this is the highest that is logged.
    LogLevel logLevel() const { return logLevel_; }
    ConfigEnvironment& setLogLevel(LogLevel level) { return set(logLevel_, level); }
    /// Classes of which only errors are logged.
    const std::vector<Class>& logIgnore() const { return logIgnore_; }
    ConfigEnvironment& setLogIgnore(const std::vector<Class>& classes);

    /// Where resources are downloaded from, and the address of the game server. Empty means that
    /// there is none. A "%s" in the pattern is the version. Each can be set once.
    std::string resourceRoot() const { return withVersion(resourceRoot_); }
    ConfigEnvironment& setResourceRoot(const std::string& pattern) {
        return setOnce(resourceRoot_, pattern, "resourceRoot");
    }
    std::string servicesRoot() const { return withVersion(servicesRoot_); }
    ConfigEnvironment& setServicesRoot(const std::string& pattern) {
        return setOnce(servicesRoot_, pattern, "servicesRoot");
    }

    /// In the order in which they are searched. No two may have the same resource.
    const std::vector<Ref<IEmbededStorage>>& embededList() const { return embeded_; }
    ConfigEnvironment& registerEmbeded(const Ref<IEmbededStorage>& storage);

    bool developerMode() const { return developerMode_; }
    ConfigEnvironment& setDeveloperMode() { return set(developerMode_, true); }
    bool enableSound() const { return enableSound_; }
    ConfigEnvironment& setNoSound() { return set(enableSound_, false); }
    /// The scale of the pictures; 0 lets the screen decide.
    int forcedScaleFactor() const { return forcedScaleFactor_; }
    ConfigEnvironment& setScaleFactor(int factor) { return set(forcedScaleFactor_, factor); }
    /// Whether the tutorial teaches the player anything by itself. Tests of other things have none.
    bool lessons() const { return lessons_; }
    ConfigEnvironment& setNoLessons() { return set(lessons_, false); }
    /// The player's data is written nowhere.
    bool readonly() const { return readonly_; }
    ConfigEnvironment& setReadonly() { return set(readonly_, true); }
    /// Sent along when the player logs into a social network.
    const std::string& guest() const { return guest_; }
    ConfigEnvironment& setGuest(const std::string& id) { return set(guest_, id); }

    /// Texts may name any of these values.
    const PropertyTable* properties() const override;

private:
    template <class T>
    ConfigEnvironment& set(T& member, const T& value) {
        member = value;
        return *this;
    }
    ConfigEnvironment& setOnce(std::string& root, const std::string& pattern, const char* name);
    std::string withVersion(const std::string& pattern) const;

    ApplicationMode* const mode_;
    const std::string profile_;
    const std::string version_;
    const std::string fullVersion_;
    const std::string build_ = "12.12.2018";
    LogLevel logLevel_ = LogLevel::Info;
    std::vector<Class> logIgnore_;
    std::string resourceRoot_;
    std::string servicesRoot_;
    std::vector<Ref<IEmbededStorage>> embeded_;
    std::map<std::string, Ref<IEmbededStorage>> embededNames_;
    bool developerMode_ = false;
    bool enableSound_ = true;
    int forcedScaleFactor_ = 0;
    bool lessons_ = true;
    bool readonly_ = false;
    std::string guest_;
};

}  // namespace config
