/*
 * Keeps what a build sets at the start and derives other values on demand: the build number from
 * the full version, the addresses from patterns into which the short version is put. Setters
 * return the object itself, so that calls can be chained. A second address for the same root, or a
 * second resource of the same name, is an error.
 */
#include "services/config/config_environment.h"

#include "platform/core/properties.h"
#include "utils/text/format.h"

namespace config {

ConfigEnvironment::ConfigEnvironment(ApplicationMode* mode, std::string applicationId,
                                     std::string version, std::string fullVersion)
    : mode_(mode),
      profile_(std::move(applicationId)),
      version_(std::move(version)),
      fullVersion_(std::move(fullVersion)) {}

int ConfigEnvironment::buildNumber() const {
    size_t start = 0;
    for (int i = 0; i < 2; ++i) {
        const size_t dot = fullVersion_.find('.', start);
        if (dot == std::string::npos) return 0;
        start = dot + 1;
    }
    return toInt32(textToNumber(fullVersion_.substr(start, fullVersion_.find('.', start) - start)));
}

Ref<ClientVersion> ConfigEnvironment::toClientVersion() const {
    return make<ClientVersion>(profile_, textToNumber(version_), buildNumber(), developerMode_);
}

ConfigEnvironment& ConfigEnvironment::setLogIgnore(const std::vector<Class>& classes) {
    // Repeated calls add up; none replaces the classes named before.
    logIgnore_.insert(logIgnore_.end(), classes.begin(), classes.end());
    return *this;
}

ConfigEnvironment& ConfigEnvironment::setOnce(std::string& root, const std::string& pattern,
                                              const char* name) {
    // An empty root counts as not yet set, so after an empty pattern another one is still
    // accepted.
    if (!root.empty()) throw Error(std::string(name) + " already mapped");
    return set(root, pattern);
}

std::string ConfigEnvironment::withVersion(const std::string& pattern) const {
    return format(pattern, version_);
}

ConfigEnvironment& ConfigEnvironment::registerEmbeded(const Ref<IEmbededStorage>& storage) {
    embeded_.push_back(storage);
    for (const std::string& name : storage->getNames()) {
        // This name stands for no resource, so several storages may have it.
        if (name == "_") continue;
        // `emplace()` leaves an existing entry as it is, so on a clash `found` still names the
        // earlier storage for the message.
        const auto [found, isNew] = embededNames_.emplace(name, storage);
        if (!isNew) {
            throw Error(format("Duplicate resource %s in %s and %s", name, found->second, storage));
        }
    }
    return *this;
}

const PropertyTable* ConfigEnvironment::properties() const {
    using Self = ConfigEnvironment;
    static const PropertyTable table = PropertyTable()
                                           .add<&Self::mode>("mode")
                                           .add<&Self::profile>("profile")
                                           .add<&Self::version>("version")
                                           .add<&Self::fullVersion>("fullVersion")
                                           .add<&Self::buildNumber>("buildNumber")
                                           .add<&Self::build>("build")
                                           .add<&Self::developerMode>("developerMode")
                                           .add<&Self::resourceRoot>("resourceRoot")
                                           .add<&Self::servicesRoot>("servicesRoot")
                                           .add<&Self::enableSound>("enableSound")
                                           .add<&Self::forcedScaleFactor>("forcedScaleFactor")
                                           .add<&Self::readonly>("readonly")
                                           .add<&Self::guest>("guest");
    return &table;
}

}  // namespace config
