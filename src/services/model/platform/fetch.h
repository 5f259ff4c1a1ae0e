#pragma once

#include "platform/system/http.h"
#include "utils/async/async_result.h"
#include "utils/package.h"

namespace model::platform {

/// A text from the web. The result fails as the request does, also when it takes longer than that.
Ref<IAsyncResult> fetch(const std::string& url, const UrlVariables& variables = {},
                        double limitMs = 60'000);

}  // namespace model::platform
