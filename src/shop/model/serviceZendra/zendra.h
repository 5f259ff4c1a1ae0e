#pragma once

#include <string>

#include "platform/core/context.h"
#include "platform/system/native_extension.h"
#include "platform/system/store_billing.h"
#include "services/model/platform/application_active_status.h"
#include "utils/package.h"
#include "utils/trigger/trigger_handler.h"

namespace model::serviceZendra {

/// The publisher's kit: it wants to know when the player plays and what he has bought. The build
/// maps its native side under this class's `ID`.
class ZendraExtension final : public virtual Object {
public:
    static constexpr const char* ID = "com.tarnwick.zendra";

    explicit ZendraExtension(Inject in) : native_(in.optional().named(ID)) {}
    void init() override;

    /// Counts as started from then on, whatever the native side does.
    void start(const std::string& appId, const std::string& appSecret);
    bool initialized() const { return initialized_; }

    void activate() { native_->call("ActivateFunction", {}); }
    void deactivate() { native_->call("DeactivateFunction", {}); }
    /// Tells the kit of a purchase, without its payload.
    void sendPaymentInfo(StorePurchase purchase);

private:
    Ref<NativeExtension> native_;
    bool initialized_ = false;
};

/// Brings the kit into a build that has its id and its secret.
class ZendraConfig final : public IConfig {
public:
    ZendraConfig(std::string appId, std::string appSecret)
        : appId_(std::move(appId)), appSecret_(std::move(appSecret)) {}
    void inject(Inject in) { context_ = in.get<Context>().get(); }
    void configure() override;

private:
    const std::string appId_;
    const std::string appSecret_;
    Context* context_ = nullptr;
};

/// Tells the kit whether the player looks at the game.
class ZendraMediator final : public Mediator {
public:
    explicit ZendraMediator(Inject in) : kit_(in), active_(in) {}
    void init() override {
        follower_ = make<TriggerHandler>(active_, [this](bool active) {
            if (active) {
                kit_->activate();
            } else {
                kit_->deactivate();
            }
        });
    }

protected:
    void onDestroy() override {
        if (follower_) follower_->release();
    }

private:
    Ref<ZendraExtension> kit_;
    Ref<platform::IApplicationActiveStatus> active_;
    Ref<TriggerHandler> follower_;
};

}  // namespace model::serviceZendra
