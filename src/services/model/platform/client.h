#pragma once

#include <optional>
#include <string>

#include "platform/core/encoding/url.h"
#include "services/config/client_version.h"
#include "services/model/service/service.h"
#include "services/model/settings/local_settings.h"
#include "services/model/time/time.h"

namespace model::platform {

// Where the game runs, for whom, and under whose eyes.

/// Approves in builds for developers.
class IsDeveloper final : public Guard {
public:
    explicit IsDeveloper(Inject in) : version_(in) {}
    bool approve() override { return version_->developerMode; }

private:
    Ref<config::IClientVersion> version_;
};

/// Settings that the game server chose for this client, as it sent them last.
class ClientEnvironment final : public settings::ISettingsO {
public:
    explicit ClientEnvironment(Inject in);

    void updateFromServer(const Value& environment);
    Signal<> changed;

    Value read(const std::string& key) const override { return values_->get(key); }

private:
    Ref<settings::ILocalSettings> settings_;
    Ref<ILogger> logger_;
    Ref<ValueRecord> values_;
};
using IClientEnvironment = ClientEnvironment;

class RecieveClientEnvironment final : public Command {
public:
    explicit RecieveClientEnvironment(Inject in) : request_(in), environment_(in) {}
    void execute() override {
        request_->recieve("environment", [this](const Value& environment) {
            environment_->updateFromServer(environment);
        });
    }

private:
    Ref<service::IServiceXDataRequest> request_;
    Ref<IClientEnvironment> environment_;
};

/// Roughly where the player is, by the address of their connection. A web service tells it, once a
/// week.
class ClientLocation final : public virtual Object {
public:
    explicit ClientLocation(Inject in);
    void init() override;

    /// True when the place is known, or known to be unknown.
    Ref<ITrigger> ready() const { return ready_; }
    std::string city() const { return stored("city"); }
    std::string country() const { return stored("country"); }
    std::string region() const { return stored("regionName"); }

private:
    std::string stored(const std::string& key) const;
    void ask(const std::string& address);
    void take(const std::string& reply);

    Ref<settings::ILocalSettings> settings_;
    Ref<ILogger> logger_;
    Ref<time::ITime> time_;
    const std::string service_;
    const Ref<ReleasebleTrigger> ready_ = make<ReleasebleTrigger>(false);
};
using IClientLocation = ClientLocation;

/// The web page that the game is embedded in.
struct HostingPage {
    /// What the page calls the game.
    std::string id;
    std::string url;
    std::string domain;
    std::string path;
    /// "?level=3"
    std::string query;
};

/// The address at which the player found the game. Outside of the web there is none, and all of it
/// is empty.
class ApplicationLocation final : public virtual Object {
public:
    explicit ApplicationLocation(Inject in)
        : ApplicationLocation(in.get<ILogger>(), in.optional().value<HostingPage>()) {}
    ApplicationLocation(Ref<ILogger> logger, HostingPage page);

    const std::string& externalName() const { return page_.id; }
    const std::string& url() const { return page_.url; }
    const std::string& domain() const { return page_.domain; }
    const std::string& path() const { return page_.path; }
    const UrlVariables& queryVariables() const { return variables_; }
    std::optional<std::string> getQueryVariable(const std::string& name) const;

private:
    const HostingPage page_;
    UrlVariables variables_;
};
using IApplicationLocation = ApplicationLocation;

/// The advertisement that brought the player here.
class IUserTrafficSource : public virtual Object {
public:
    /// True once the answer has come, an empty one too.
    virtual Ref<ITrigger> ready() const = 0;
    virtual const std::string& afStatus() const = 0;
    virtual const std::string& mediaSource() const = 0;
};

}  // namespace model::platform
