#include "social/model/social/social_status.h"

namespace model::social {

Ref<IAsyncResult> SocialStatus::send(const std::string& kind, const ISocialProxy& proxy,
                                     const ValueRecord& params) {
    const std::string key = proxy.socialKey();
    if (registered_.contains(key)) return registered_[key];
    const auto result = make<PromiseResult>();
    registered_[key] = result;

    const auto query = service_->resource("social")->resource(kind)->get()->params(params);
    query->param("social_key", key);
    if (!environment_->guest().empty()) query->param("tw_guest", environment_->guest());
    // Only the outcome is logged: the reply may hold secrets of the player.
    make<service::ServiceAsyncResult>(query)->handle(
        this, [this, key, result](const Value& error, const Value& reply) {
            const bool refused = reply.record() && !reply.record()->get("error").isNone();
            if (error.isNone() && !refused) {
                logger_->info("Результат регистрации в {0}: ok", {key});
                return result->complete(reply);
            }
            registered_.erase(key);
            logger_->warn("Registration faulted {0}", {key});
            result->error(error.isNone() ? "error" : error);
        });
    return result;
}

}  // namespace model::social
