#pragma once

#include <functional>

#include "platform/controls/scroller.h"
#include "utils/package.h"
#include "utils/workflow/async_queue.h"

namespace utils {

/// A scrolling world in the hands of a scripted scene. The player can't move it until this is
/// released. Places are shares of the way that it can scroll, 0 to 1.
class ScrollHandle final : public ISuspended {
public:
    ScrollHandle(const Weak<Scroller>& scroller, Ref<ISuspended> turn)
        : scroller_(scroller), turn_(std::move(turn)) {}
    void init() override { scroller_->setTouchable(false); }

    /// Not a number once it is released.
    double x() const;
    double y() const;
    void moveTo(double x, double y);
    /// Where to move to for an object of the world, or a place beside it.
    Point getReleativePositionOf(const DisplayObject& object, double dx = 0, double dy = 0) const;

    void release() override;

private:
    Weak<Scroller> scroller_;
    Ref<ISuspended> turn_;
};
using IScrollHandle = ScrollHandle;

/// Lends a scrolling world to scenes, one after another. It begins at the middle of its lower edge.
class ScrollView final : public virtual Object {
public:
    using Success = std::function<void(const Ref<IScrollHandle>&)>;

    explicit ScrollView(Scroller* scroller) : scroller_(scroller) {}
    void init() override;

    /// `success` is called when it is the turn of `target`, unless that has ended by then.
    void capture(Object* target, Success success);

private:
    struct Request {
        Weak<Object> target;
        Success success;
    };

    void serve(const Request& request, const Ref<ISuspended>& turn);

    const Weak<Scroller> scroller_;
    const Ref<SuspendedQueue<Request>> requests_ =
        make<SuspendedQueue<Request>>(std::bind_front(&ScrollView::serve, this));
};
using IScrollView = ScrollView;

}  // namespace utils
