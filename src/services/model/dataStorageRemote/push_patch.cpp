#include "services/model/dataStorageRemote/push_patch.h"

#include "platform/core/encoding/json.h"

namespace model::dataStorageRemote {

void PushPatch::execute() {
    if (!connection_->ready()->triggerValue()) return;
    hold_ = request_->suspend(this);
    post();
}

void PushPatch::post() {
    const Ref<PushPatch> self = this;
    const auto query = connection_->tableResource()->post()->bodyJSON(request_->patch.patch());
    query->send(make<Responder>(
        [self](const Value& status, const Value& reply) { self->takeReply(status, reply); },
        [self](const Value& status, const Value& reply) { self->takeFault(status, reply); }));
}

void PushPatch::takeReply(const Value& status, const Value& reply) {
    const ValueRecord* result = service::resultOf(reply);
    if (!result || !request_->patch.apply(*logger_, *result)) return takeFault(status, reply);
    end({true, result->get("patchTime").toNumber()});
}

void PushPatch::takeFault(const Value& status, const Value& reply) {
    constexpr int repetitions = 3;
    if (++faults_ <= repetitions) {
        logger_->warn("Request result is faulted {0}", {faults_});
        return post();
    }
    // What is in the patch stays out of the log: purchases have their tokens there.
    logger_->warn("Error {0} for request\n{1}", {status, toJson(reply)});
    end({});
}

void PushPatch::end(const PatchResult& result) {
    // Tell of the end before the next patch may be sent: after a lost one there must be none, since
    // it would build on that.
    uncaught::guard([&] { completed_->call(result); });
    hold_->release();
}

void FakePushPatch::execute() {
    logger_->warn("FAKE PATCH: {0}", {toJson(request_->patch.patch())});
}

}  // namespace model::dataStorageRemote
