/*
 * Lets a caller wait separately for the drop's flight and for the window's result, whether or not
 * a window was opened: one handle passes on results that others complete, the other has both from
 * the start.
 */
#pragma once

#include <utility>

#include "rewards/model/drop/drop.h"
#include "screens/view/windows/offer_handle.h"

namespace model::drop {

class DropWindowHandle final : public IDropWindowHandle {
public:
    // Takes only the result from the window, which must not be null, and keeps no reference to the
    // window itself.
    DropWindowHandle(Ref<IAsyncResult> landed, const Ref<view::IOfferHandle>& window)
        : landed_(std::move(landed)), result_(window->result()) {}

    Ref<IAsyncResult> dropEffectComplete() const override { return landed_; }
    Ref<IAsyncResult> windowResult() const override { return result_; }

private:
    const Ref<IAsyncResult> landed_;
    const Ref<IAsyncResult> result_;
};

/// The handle of a window that had nothing to show.
class ClosedDropWindowHandle final : public IDropWindowHandle {
public:
    Ref<IAsyncResult> dropEffectComplete() const override { return SuccessedAsyncResult::TRUE; }
    Ref<IAsyncResult> windowResult() const override {
        return make<SuccessedAsyncResult>(view::WindowResult::CLOSE);
    }
};

}  // namespace model::drop
