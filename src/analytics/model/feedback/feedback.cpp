#include "analytics/model/feedback/feedback.h"

#include "platform/core/encoding/json.h"
#include "platform/system/machine.h"
#include "utils/errors.h"

namespace model::feedback {
namespace {

class FeedbackToURLPerformer final : public IFeedbackPerformer {
public:
    explicit FeedbackToURLPerformer(std::string address) : address_(std::move(address)) {}
    void execute(const std::string&, const std::string&) override { machine::openLink(address_); }

private:
    const std::string address_;
};

}  // namespace

void FeedbackFacade::open() {
    if (!avaliable()) throw IllegalOperationError("There is no way to write to us");
    performer_->execute(connection_ ? connection_->userLogin() : "Unknown",
                        toJson(Value::makeRecord({{"clientVersion", version_->buildNumber},
                                                  {"platform", platform_->name()}})));
}

void FeedbackToURLConfig::configure() {
    context_->configure<FeedbackConfig>();
    context_->injector().map<IFeedbackPerformer>().toValue(make<FeedbackToURLPerformer>(address_));
}

}  // namespace model::feedback
