/*
 * A request completes in two ways, both through one signal: its trigger turns true, or it is
 * aborted, which counts only once.
 */
#include "utils/request/request.h"

namespace utils {

void Request::init() {
    free_->triggerSignal().add(this, [this](ITrigger& free) {
        if (free.triggerValue()) completed_.dispatch();
    });
}

Ref<ISuspended> Request::suspend(Object* owner) {
    // Captures the request, so that it lives as long as the hold can be released.
    return make<SuspendedWithCallback>(
        [self = Ref(this), hold = free_->suspend(owner)] { hold->release(); });
}

void Request::addCompleteHandler(Object* owner, std::function<void()> handler) {
    if (aborted_ || free_->triggerValue()) {
        handler();
    } else {
        completed_.addOnce(owner, std::move(handler));
    }
}

void Request::abort() {
    if (!std::exchange(aborted_, true)) completed_.dispatch();
}

}  // namespace utils
