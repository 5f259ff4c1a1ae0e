#pragma once

#include <string>

#include "platform/core/context.h"
#include "platform/system/machine.h"

namespace model::followUs {

/// The game's page in a social network. It is mapped only where the build names one.
class IFollowUsTarget : public virtual Object {
public:
    virtual void navigate() = 0;
};

class FollowToUrl final : public IFollowUsTarget {
public:
    explicit FollowToUrl(std::string address) : address_(std::move(address)) {}
    void navigate() override { machine::openLink(address_); }

private:
    const std::string address_;
};

class FollowUsToUrlConfig final : public IConfig {
public:
    explicit FollowUsToUrlConfig(std::string address) : address_(std::move(address)) {}
    void inject(Inject in) { injector_ = &in.injector(); }
    void configure() override {
        injector_->map<IFollowUsTarget>().toValue(make<FollowToUrl>(address_));
    }

private:
    const std::string address_;
    Injector* injector_ = nullptr;
};

}  // namespace model::followUs
