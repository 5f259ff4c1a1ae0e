#pragma once

#include "platform/core/context.h"
#include "services/model/platform/application_update_url.h"

namespace model::rateApplication {

/// The game's page in the store of the platform. It is mapped only where there is one.
class IRateApplicationNavigator : public virtual Object {
public:
    virtual void navigate() = 0;
};

/// Players rate the game where they also get its next version.
class RateApplicationNavigator final : public IRateApplicationNavigator {
public:
    explicit RateApplicationNavigator(Inject in) : page_(in) {}
    void navigate() override { page_->navigate(NoSuspended::INSTANCE); }

private:
    Ref<platform::IApplicationUpdateUrl> page_;
};

/// Asks players who do well to rate the game. Only for platforms that have a page for it.
class RateApplicationConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::rateApplication
