#pragma once

#include <string>
#include <utility>

#include "platform/core/injector.h"
#include "platform/system/machine.h"
#include "services/config/build_settings.h"
#include "services/config/client_version.h"
#include "utils/text/format.h"
#include "utils/workflow/suspended.h"

namespace model::platform {

/// Where the player gets the next version of the game. Only platforms with a store have it.
class IApplicationUpdateUrl : public virtual Object {
public:
    /// Leads the player there, then releases the handle.
    virtual void navigate(const Ref<ISuspended>& handle) = 0;
};

/// A page on the web.
class WebUpdateUrl final : public IApplicationUpdateUrl {
public:
    explicit WebUpdateUrl(std::string address) : address_(std::move(address)) {}

    void navigate(const Ref<ISuspended>& handle) override {
        machine::openLink(address_);
        handle->release();
    }

private:
    const std::string address_;
};

/// Opens addresses that only the device itself understands, "market://…".
class INativeLinks : public virtual Object {
public:
    virtual void open(const std::string& address) = 0;
};

class AndroidUpdateUrl final : public IApplicationUpdateUrl {
public:
    explicit AndroidUpdateUrl(Inject in)
        : links_(in),
          package_(in.value<config::BuildSettings>().storePackagePrefix +
                   in.get<config::IClientVersion>()->applicationId) {}

    void navigate(const Ref<ISuspended>& handle) override {
        links_->open(format("market://details?id=%s", package_));
        handle->release();
    }

private:
    Ref<INativeLinks> links_;
    const std::string package_;
};

}  // namespace model::platform
