#include "services/model/service/error_reports.h"

#include <cstdlib>

#include "platform/core/call_stack.h"
#include "platform/core/encoding/json.h"
#include "platform/core/error.h"
#include "platform/core/time.h"
#include "platform/system/file.h"
#include "platform/system/machine.h"

namespace model::service {
namespace {

constexpr const char* PERMITTED = "permitted";
constexpr size_t MOST_WAITING = 20;

}  // namespace

std::string nameOf(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Error& known) {
        return known.name();
    } catch (...) {
        return "Error";
    }
}

std::string anonymous(std::string text) {
    text = withoutSecrets(std::move(text));
    const auto replace = [&](const std::string& folder, std::string_view with) {
        for (size_t at = 0; (at = text.find(folder, at)) != text.npos; at += with.size()) {
            text.replace(at, folder.size(), with);
        }
    };
    replace(File::storage().path() + "/", "");
    replace(File::installation().path() + "/", "");
    if (const char* home = std::getenv("HOME"); home && home[0] != 0) {
        replace(std::string(home) + "/", "~/");
    }
    return text;
}

void ErrorReports::permit() {
    if (isPermitted()) return;
    memory_->write(PERMITTED, {1});
    for (const std::string& each : std::exchange(waiting_, {})) post(each);
}

bool ErrorReports::isPermitted() const {
    return !memory_ || memory_->read(PERMITTED);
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
                           {"message", anonymous(message)},
                           {"name", name},
                           {"stack", anonymous(stack)}});
    const Value item = Value::makeRecord({{"event", "error"}, {"body", body}});
    const std::string json = toJson(Value::makeRecord({{"items", Value::makeList({item})}}));
    if (isPermitted()) {
        post(json);
    } else if (waiting_.size() < MOST_WAITING) {
        waiting_.push_back(json);
    }
}

void ErrorReports::post(const std::string& json) {
    transport_->send({"/log", json, CONTENT_TYPE, {{"version", build_}}}, this,
                     [](const HttpReply&) {});
}

}  // namespace model::service
