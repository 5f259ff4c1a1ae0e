#include "social/model/gifts/gifts.h"

#include "platform/core/encoding/json.h"
#include "rewards/model/offersDaily/daily.h"
#include "utils/errors.h"

namespace model::gifts {

Gifts::Gifts(Inject in) : service_(in) {
    autoused_["daily_bonus"] = [&injector = in.injector()](const ValueRecord& data) {
        injector.get<offersDaily::IDaily>()->giveDaily(data.get("order").toInt());
    };
}

void Gifts::update() {
    const Ref<ISuspended> asking = busy_->suspend(this);
    make<service::ServiceAsyncResult>(service_->resource("gifts")->get())
        ->handle(this, [this, asking](const Value&, const Value& reply) {
            if (const ValueRecord* result = service::resultOf(reply)) list(*result);
            asking->release();
        });
}

void Gifts::list(const ValueRecord& result) {
    std::string metaIds;
    const Value gifts = result.get("list");
    if (!gifts.list()) return;
    for (const Value& each : gifts.list()->items) {
        const ValueRecord* gift = each.record();
        if (!gift || !autoused_.contains(gift->get("type").toText())) continue;
        metaIds += (metaIds.empty() ? "" : ",") + gift->get("meta_id").toText();
    }
    if (!metaIds.empty()) recieve(metaIds);
}

void Gifts::recieve(const std::string& metaIds) {
    const Ref<ISuspended> taking = busy_->suspend(this);
    const auto query = service_->resource("gifts/receive")->get()->param("gifts", metaIds);
    make<service::ServiceAsyncResult>(query)->handle(
        this, [this, taking](const Value&, const Value& reply) {
            const ValueRecord* result = service::resultOf(reply);
            const Value gifts = result ? result->get("list") : Value();
            const std::vector<Value> none;
            for (const Value& each : gifts.list() ? gifts.list()->items : none) {
                // One that makes no sense mustn't keep the others back.
                uncaught::guard([&] {
                    const ValueRecord* gift = each.record();
                    if (!gift) return;
                    const auto use = autoused_.find(gift->get("type").toText());
                    const Value data = parseJson(gift->get("data").toText());
                    if (use != autoused_.end() && data.record()) use->second(*data.record());
                });
            }
            taking->release();
        });
}

void GiftsConfig::configure() {
    map<IGifts>().toSingleton();
}

}  // namespace model::gifts
