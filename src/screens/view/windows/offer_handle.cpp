/*
 * Turns the result of a window into a promise that others can wait for, and lets its holder close
 * the window as long as it has no result. The proxy offers the same before the window is known.
 */
#include "screens/view/windows/offer_handle.h"

#include "utils/errors.h"

namespace view {

void OfferHandle::init() {
    // The handler keeps this object alive until the result comes, even when the opener has dropped
    // it.
    std::exchange(handle_, nullptr)
        ->addResultHandler(nullptr, [self = Ref(this)](IWindow&, const Value& result) {
            self->result_->complete(result);
            self->window_ = nullptr;
            if (const auto onResult = std::exchange(self->onResult_, nullptr)) onResult();
        });
}

void OfferHandle::release() {
    if (window_ && window_->windowResult().value().isNone()) window_->close();
}

void OfferHandleProxy::setHandle(const Ref<IOfferHandle>& handle) {
    if (handle_) throw IllegalOperationError("The window is known already");
    handle_ = handle;
    handle->result()->handle(nullptr, handleToPromise(result_));
}

}  // namespace view
