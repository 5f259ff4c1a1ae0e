#pragma once

#include <map>

#include "platform/core/injector.h"
#include "platform/core/logger.h"
#include "platform/system/settings.h"
#include "services/model/settings/settings_io.h"

namespace model::settings {

/// Values that stay on this device. Each class that asks for them has its own, so no two meet:
///
///     settings_(in)                   // kept for good
///     secrets_(in.named("secure"))    // the same, but nobody else can read them
///     session_(in.named("session"))   // forgotten with the end of the program
class ILocalSettings : public virtual ISettingsIO {};

/// Keeps texts in one of the platform's stores.
class LocalSettings final : public ILocalSettings {
public:
    LocalSettings(Settings::Kind kind, const std::string& name, Ref<ILogger> logger);

    Value read(const std::string& key) const override;
    /// Of secrets, only the names get into the log. An empty secret is none.
    void write(const std::string& key, const Value& value) override;
    bool readBool(const std::string& key) const override { return readString(key) == "true"; }
    std::string toString() const override { return "LocalSettings(" + name_ + ")"; }

private:
    const std::string name_;
    const Ref<Settings> store_;
    const Ref<ILogger> logger_;  // for secrets only
};

class LocalSettingsProvider final : public IProvider {
public:
    explicit LocalSettingsProvider(bool secure) : secure_(secure) {}
    Ref<Object> apply(const Inject& in) override;

private:
    const bool secure_;
};

class SessionSettingsProvider final : public IProvider {
public:
    Ref<Object> apply(const Inject& in) override;

private:
    std::map<Class, Ref<ILocalSettings>> stores_;
};

}  // namespace model::settings
