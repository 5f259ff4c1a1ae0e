#pragma once

#include <string>

#include "datafiles/assets/xml/platform_connection_type.h"
#include "platform/core/context.h"
#include "services/config/client_version.h"
#include "services/model/dataStorageRemote/data_connection.h"

namespace model::feedback {

/// Lets the player write to us.
class IFeedbackFacade : public virtual Object {
public:
    /// Whether this platform has any way to.
    virtual bool avaliable() const = 0;
    /// Only where it is.
    virtual void open() = 0;
};

/// The way itself: a form, a page. It is mapped only where the build names one.
class IFeedbackPerformer : public virtual Object {
public:
    /// `userInfo` is JSON about the client.
    virtual void execute(const std::string& userIdentity, const std::string& userInfo) = 0;
};

class FeedbackFacade final : public IFeedbackFacade {
public:
    explicit FeedbackFacade(Inject in)
        : performer_(in.optional()),
          version_(in),
          platform_(in.get<assets::PlatformConnectionType>()),
          connection_(in.optional()) {}

    bool avaliable() const override { return performer_ != nullptr; }
    void open() override;

private:
    Ref<IFeedbackPerformer> performer_;
    Ref<config::IClientVersion> version_;
    Ref<assets::PlatformConnectionType> platform_;
    Ref<dataStorageRemote::IDataConnection> connection_;
};

class FeedbackConfig final : public Config {
public:
    using Config::Config;
    void configure() override { map<IFeedbackFacade>().toSingleton<FeedbackFacade>(); }
};

/// Players write to us on a page of the web.
class FeedbackToURLConfig final : public IConfig {
public:
    explicit FeedbackToURLConfig(std::string address) : address_(std::move(address)) {}
    void inject(Inject in) { context_ = in.get<Context>().get(); }
    void configure() override;

private:
    const std::string address_;
    Context* context_ = nullptr;
};

}  // namespace model::feedback
