#pragma once

#include <functional>

#include "platform/core/signal.h"
#include "utils/request/request.h"

namespace model::dataStorage {

/// Asks for the player's tables to be saved now. Whoever writes them to the device's disk holds the
/// request back until all changes are there.
class NtfRequestSave final : public Notice<IRequest&> {
public:
    /// For what may only happen when the next start is sure to know of it. While the disk refuses,
    /// or during a transaction, it waits.
    void thenDo(Object* owner, std::function<void()> action) {
        const auto request = make<Request>();
        call(*request);
        request->addCompleteHandler(owner, std::move(action));
    }
};

}  // namespace model::dataStorage
