#pragma once

#include <functional>

#include "screens/view/windows/queue/windows_queue.h"
#include "utils/async/async_results.h"

namespace view {

/// An open window in the hands of whoever asked for it. Releasing closes it, with "close".
class IOfferHandle : public virtual ISuspended {
public:
    /// Succeeds with what the window closed with.
    virtual Ref<IAsyncResult> result() const = 0;
};

/// The handle of a window in the queue.
class OfferHandle final : public IOfferHandle {
public:
    /// `onResult` is called when everybody else has heard of the result.
    OfferHandle(Ref<IWindow> window, Ref<IWindowHandle> handle, std::function<void()> onResult = {})
        : window_(std::move(window)), handle_(std::move(handle)), onResult_(std::move(onResult)) {}
    void init() override;

    Ref<IAsyncResult> result() const override { return result_; }
    void release() override;

private:
    Ref<IWindow> window_;
    Ref<IWindowHandle> handle_;
    std::function<void()> onResult_;
    const Ref<PromiseResult> result_ = make<PromiseResult>();
};

/// The usual way to open a window and hear how it ended.
inline Ref<IOfferHandle> offer(IWindowsQueue& queue, const Ref<IWindow>& window) {
    return make<OfferHandle>(window, queue.appendWindow(window));
}

/// Stands for the handle of a window that is still to come. Until then a release does nothing.
class OfferHandleProxy final : public IOfferHandle {
public:
    /// Can be called once.
    void setHandle(const Ref<IOfferHandle>& handle);

    Ref<IAsyncResult> result() const override { return result_; }
    void release() override {
        if (handle_) handle_->release();
    }

private:
    Ref<IOfferHandle> handle_;
    const Ref<PromiseResult> result_ = make<PromiseResult>();
};

}  // namespace view
