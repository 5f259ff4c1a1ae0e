#include "social/model/socialFacebook/facebook_connection.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "social/model/social/social_config.h"
#include "utils/async/async_results.h"
#include "utils/errors.h"
#include "utils/functional/next_frame.h"
#include "utils/workflow/finally.h"

namespace model::socialFacebook {
namespace {

constexpr const char* LOGGED_IN = "loggined";
constexpr const char* API_VERSION = "v2.8";
const SocialNetwork::Permissions PERMISSIONS = {"public_profile", "user_friends"};

bool grantsAll(const SocialNetwork::Token& token) {
    return std::ranges::all_of(PERMISSIONS, [&](const std::string& each) {
        return std::ranges::find(token.permissions, each) != token.permissions.end();
    });
}

/// What lies at the end of a way through records; empty where it breaks off.
std::string textAt(const ValueRecord& element, std::initializer_list<const char*> way) {
    Value found = Ref<ValueRecord>(const_cast<ValueRecord*>(&element));
    for (const char* each : way) found = found.record() ? found.record()->get(each) : Value();
    return found.isText() || found.isNumber() ? found.toText() : "";
}

/// Addresses come from outside: only pages of the web, and the game's own pictures by their plain
/// names, are ever loaded.
std::string photoSource(const std::string& address, const IAssets& assets) {
    if (address.starts_with("https://") || address.starts_with("http://")) return address;
    const bool isName = !address.empty() && address.find_first_of("/\\:?#%") == address.npos;
    return isName ? assets.imageFileSource(address) : "";
}

/// Logs the player in, without a dialog if he has agreed to everything before.
class FbLogin final : public IAsyncResultProducer {
public:
    FbLogin(Ref<SocialNetwork> network, Ref<ITrigger> ready, Ref<ILogger> logger)
        : network_(std::move(network)), ready_(std::move(ready)), logger_(std::move(logger)) {}

    Ref<IAsyncResult> produce() override {
        logger_->debug("login request");
        if (!ready_->triggerValue()) return make<FaultedAsyncResult>("Facebook not ready");
        const std::optional<SocialNetwork::Token> token = network_->currentToken();
        if (token && grantsAll(*token)) return SuccessedAsyncResult::TRUE;
        logger_->debug("login call");
        const auto result = make<PromiseResult>();
        network_->login(PERMISSIONS, [result, logger = logger_](const auto& answer) {
            finish(answer, *result, *logger);
        });
        return result;
    }

private:
    static void finish(const SocialNetwork::LoginAnswer& answer, PromiseResult& result,
                       ILogger& logger) {
        if (answer.cancelled) {
            logger.debug("login canceled");
            return result.error(errorValue(SilentError("Canceled")));
        }
        if (!answer.error.empty() || !answer.token) {
            logger.warn("login error {0}", {answer.error});
            return result.error(answer.error);
        }
        if (!answer.declined.empty()) {
            logger.warn("permissions declined: {0}",
                        {Value::makeList({answer.declined.begin(), answer.declined.end()})});
        }
        result.complete(true);
    }

    const Ref<SocialNetwork> network_;
    const Ref<ITrigger> ready_;
    const Ref<ILogger> logger_;
};

/// Hands on a reply of the network. Anything but a record without an "error" is a failure.
void readReply(const std::string& reply, IPromise& result, ILogger& logger) {
    const Value parsed = parseJson(reply);
    const ValueRecord* record = parsed.record();
    if (!record) throw NoMatchError("The reply is no record");
    const Value error = record->get("error");
    if (error.isNone()) return result.complete(parsed);
    logger.warn("error {0}", {toJson(error)});
    result.error(errorValue(SilentError(toJson(error))));
}

/// Names the player's friends, once he is logged in.
class RequestFriends final : public Command {
public:
    explicit RequestFriends(Inject in) : request_(in), connection_(in), assets_(in) {}

    void execute() override {
        if (!connection_->logginedStatus()->triggerValue()) return;
        request_->execute(FacebookSocialProxy::KEY, [this](const auto& hold, const auto& append) {
            connection_->graph("me/friends", "GET", {{"fields", "name,id,picture.type(large)"}})
                ->handle(
                    nullptr, [hold, append, assets = assets_](const Value&, const Value& reply) {
                        const Finally done([&] { hold->release(); });
                        const Value data = reply.record() ? reply.record()->get("data") : Value();
                        if (!data.list()) return;
                        for (const Value& each : data.list()->items) {
                            const ValueRecord* element = each.record();
                            if (!element || textAt(*element, {"id"}).empty()) continue;
                            append(make<FacebookFriend>(*element, *assets));
                        }
                    });
        });
    }

private:
    Ref<social::ISocialFriendsRequest> request_;
    Ref<IFacebookConnection> connection_;
    Ref<IAssets> assets_;
};

class RegisterFacebookSocialProxy final : public Command {
public:
    explicit RegisterFacebookSocialProxy(Inject in) : request_(in) {}
    void execute() override { request_->registerProxyClass<FacebookSocialProxy>(); }

private:
    Ref<social::SocialProxyRequest> request_;
};

}  // namespace

FacebookConnection::FacebookConnection(Inject in)
    : network_(in.optional()),
      logger_(in),
      settings_(in),
      status_(in),
      build_(in.value<config::BuildSettings>()),
      login_(make<CachedAsyncResultProducer>(make<FbLogin>(network_, ready_, logger_))) {}

void FacebookConnection::init() {
    loggedIn_->setTriggerValue(settings_->readBoolDef(LOGGED_IN, false));
    if (!network_) return;
    callInNextFrame(this, [this] {
        network_->init(build_.socialApplicationId, [ready = ready_, logger = logger_] {
            logger->debug("init");
            ready->setTriggerValue(true);
        });
    });
}

Ref<IAsyncResult> FacebookConnection::login() {
    return make<AsyncResultProxy>(login_->produce(), this,
                                  [this](const Value& error, const Value&) {
                                      if (error.isNone()) registerLogin();
                                  });
}

void FacebookConnection::registerLogin() {
    const std::optional<SocialNetwork::Token> token = network_->currentToken();
    if (!token || token->text.empty() || !proxy_) return;
    status_->socialLogin(*proxy_, *Value::makeRecord({{"token", token->text}}).record());
    settings_->writeBool(LOGGED_IN, true);
    loggedIn_->setTriggerValue(true);
}

Ref<IAsyncResult> FacebookConnection::graph(const std::string& method,
                                            const std::string& requestMethod,
                                            const UrlVariables& params) {
    logger_->debug("request {0}", {method});
    const auto result = make<PromiseResult>();
    login()->handle(this, [=, this](const Value& error, const Value&) {
        if (!error.isNone()) return result->error(error);
        const std::string address = build_.socialGraph + "/" + API_VERSION + "/" + method;
        network_->graph(address, requestMethod, params,
                        promiseCall(result, [method, logger = logger_](const Ref<IPromise>& promise,
                                                                       const std::string& reply) {
                            logger->debug("response {0}: {1} bytes", {method, reply.size()});
                            readReply(reply, *promise, *logger);
                        }));
    });
    return result;
}

std::string FacebookSocialProxy::logo() const {
    return assets_->imageFileSource(connectedStatus()->triggerValue() ? "social_facebook_logo.png"
                                                                      : "social_facebook.png");
}

FacebookFriend::FacebookFriend(const ValueRecord& element, const IAssets& assets)
    : id_(textAt(element, {"id"})),
      name_(textAt(element, {"name"})),
      photo_(photoSource(textAt(element, {"picture", "data", "url"}), assets)) {}

void SocialFacebookConfig::configure() {
    Config::configure<social::SocialConfig>();
    command<social::NtfRequestSocialProxy, RegisterFacebookSocialProxy>();
    command<social::NtfRequestSocialFriends, RequestFriends>();
    map<IFacebookConnection>().toSingleton();
}

}  // namespace model::socialFacebook
