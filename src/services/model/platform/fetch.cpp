#include "services/model/platform/fetch.h"

#include "platform/core/error.h"

namespace model::platform {

Ref<IAsyncResult> fetch(const std::string& url, const UrlVariables& variables, double limitMs) {
    HttpRequest request = HttpRequest::get(url, variables);
    request.contentType = "text/plain;charset=utf-8";
    request.limitMs = limitMs;
    const auto result = make<PromiseResult>();
    Http::send(request, nullptr, [result](const HttpReply& reply) {
        if (reply.succeeded()) {
            result->complete(textOf(reply.body));
        } else {
            result->error(errorValue(Error(reply.error, reply.errorId)));
        }
    });
    return result;
}

}  // namespace model::platform
