#include "analytics/model/firebasePushNotifications/push_notifications.h"

#include "platform/core/logger.h"
#include "platform/core/time.h"
#include "platform/system/phone_services.h"
#include "screens/view/application/application_view.h"
#include "services/model/dataStorageRemote/data_connection.h"
#include "services/model/service/service.h"
#include "utils/functional/next_frame.h"
#include "utils/trigger/on_triggered.h"

namespace model::firebasePushNotifications {
namespace {

class FirebasePushNotificationsMediator final : public Mediator {
public:
    explicit FirebasePushNotificationsMediator(Inject in)
        : messaging_(in), connection_(in), service_(in), network_(in), logger_(in) {}

    void init() override {
        callInNextFrame(this, [this] {
            if (!messaging_->initialize()) return logger_->warn("No push messages on this device");
            onTriggered(this, connection_->ready(), [this] {
                attempt();
                network_->add(this, [this] { attempt(); });
            });
        });
    }

private:
    void attempt() {
        if (started_) return;
        if (messaging_->phone() == PhoneKind::ANDROID) {
            const std::string obstacle = messaging_->whyUnavailable();
            if (!obstacle.empty()) return logger_->debug("No push messages: {0}", {obstacle});
        }
        started_ = true;
        messaging_->startMessaging();
        messaging_->tokenRefreshed.add(this, [this](const std::string& token) { send(token); });
        if (messaging_->token().empty()) {
            poll_ = Timers::every(this, POLL_PERIOD, [this] {
                if (messaging_->token().empty()) return;
                poll_->release();
                send(messaging_->token());
            });
        } else {
            send(messaging_->token());
        }
    }

    void send(const std::string& token) {
        if (token.empty()) return;
        const auto query = service_->resource("social/firebase")->get()->param("token", token);
        make<service::ServiceAsyncResult>(query)->handle(
            this, [this](const Value& error, const Value& reply) {
                const ValueRecord* result = error.isNone() ? service::resultOf(reply) : nullptr;
                logger_->debug("Push token delivered: {0}",
                               {result && result->get("success").toBool()});
            });
    }

    static constexpr double POLL_PERIOD = 5000;

    Ref<PushMessaging> messaging_;
    Ref<dataStorageRemote::IDataConnection> connection_;
    Ref<service::IService> service_;
    Ref<service::NtfInternetStatusChanged> network_;
    Ref<ILogger> logger_;
    bool started_ = false;
    Ref<Timer> poll_;
};

}  // namespace

void FirebasePushNotificationsConfig::configure() {
    mediator<view::IApplicationView, FirebasePushNotificationsMediator>();
}

}  // namespace model::firebasePushNotifications
