#include "services/model/service/error_reports.h"

#include "platform/core/call_stack.h"
#include "platform/core/encoding/json.h"
#include "platform/core/error.h"
#include "platform/core/time.h"
#include "platform/system/machine.h"

namespace model::service {

std::string nameOf(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Error& known) {
        return known.name();
    } catch (...) {
        return "Error";
    }
}

void ErrorReports::sendError(const std::exception_ptr& error) {
    if (claim(error)) sendErrorRaw(messageOf(error), nameOf(error), callsTo(error));
}

void ErrorReports::sendErrorRaw(const std::string& message, const std::string& name,
                                const std::string& stack) {
    const Value body =
        Value::makeRecord({{"meta_local_time", TimeSource::current().utcMs()},
                           {"meta_client_version", build_},
                           {"meta_platform", machine::operatingSystem().substr(0, 10)},
                           {"message", withoutSecrets(message)},
                           {"name", name},
                           {"stack", withoutSecrets(stack)}});
    const Value item = Value::makeRecord({{"event", "error"}, {"body", body}});
    const std::string json = toJson(Value::makeRecord({{"items", Value::makeList({item})}}));
    transport_->send({"/log", json, CONTENT_TYPE, {{"version", build_}}}, this,
                     [](const HttpReply&) {});
}

}  // namespace model::service
