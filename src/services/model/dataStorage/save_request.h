#pragma once

#include <functional>

#include "platform/core/signal.h"
#include "utils/request/request.h"

namespace model::dataStorage {

/// Asks for the player's tables to be saved now. Whoever writes them to the device's disk holds the
/// request back until all changes are there, and aborts it when the disk refuses them.
class NtfRequestSave final : public Notice<IRequest&> {
public:
    /// For what may only happen when the next start is sure to know of it. During a transaction it
    /// waits. When the disk refuses, `refused` is called instead: nobody knows for how long.
    void thenDo(Object* owner, std::function<void()> action, std::function<void()> refused) {
        const auto request = make<Request>();
        call(*request);
        request->addCompleteHandler(
            owner, [request = request.get(), action = std::move(action),
                    refused = std::move(refused)] { request->isAborted() ? refused() : action(); });
    }
};

}  // namespace model::dataStorage
