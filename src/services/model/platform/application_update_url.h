#pragma once

#include <string>
#include <utility>

#include "platform/system/machine.h"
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

}  // namespace model::platform
