#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/platform_connection_type.h"
#include "datafiles/model/text/locale.h"
#include "platform/core/logger.h"
#include "services/config/client_version.h"
#include "services/model/service/service.h"
#include "services/model/service/transport.h"

namespace model::service {

/// The game server's client. It has three requests under way at most, and of those that wait the
/// newest goes first. After three replies in a row that didn't come from the server it counts as
/// out of reach for five minutes, and only forced queries are sent.
///
/// The password and the session stay in here: no caller gets to see them, so none can log them.
class ServicesPool final : public IService {
public:
    explicit ServicesPool(Inject in);
    void init() override;

    void connect(const std::string& login, const std::string& password) override;
    void activate() override;

    Ref<ITrigger> connectionStatus() const override { return connected_; }
    Ref<ITrigger> loginError() const override { return loginError_; }
    Ref<ITrigger> loginSuccess() const override { return loginSuccess_; }

protected:
    void onDestroy() override { waiting_.clear(); }

private:
    struct Call {
        Ref<Query> query;
        Ref<IResponder> responder;
    };

    void enqueue(Ref<Query> query, Ref<IResponder> responder) override;
    void dispatch();
    void tryAgainAfterPause();
    HttpRequest requestOf(const Query& query) const;
    void end(const Ref<IResponder>& responder, const HttpReply& reply);
    void takeEnvelope(ValueRecord* envelope);
    void countFailure();

    Ref<ITransport> transport_;
    Ref<config::IClientVersion> version_;
    Ref<assets::PlatformConnectionType> platform_;
    Ref<text::ILocale> locale_;
    Ref<NtfServiceXDataRecieved> xData_;
    Ref<ILogger> logger_;

    std::vector<Call> waiting_;
    int underWay_ = 0;
    UrlVariables loginParams_;
    std::string sessionId_;
    int failures_ = 0;
    double disconnectMs_ = 0;
    const Ref<Trigger> connected_ = make<Trigger>(true);
    const Ref<Trigger> loginError_ = make<Trigger>();
    const Ref<Trigger> loginSuccess_ = make<Trigger>();
};

}  // namespace model::service
