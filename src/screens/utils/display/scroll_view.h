#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <variant>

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
    using Fault = std::function<void()>;

    explicit ScrollView(Scroller* scroller) : scroller_(scroller) {}
    void init() override;

    /// Answers once: with `success` when it is the turn of `target`, with `fault` when the world or
    /// this view has gone before. Only a target that has ended itself isn't called.
    void capture(Object* target, Success success, Fault fault);

protected:
    void onDestroy() override;

private:
    struct Request {
        std::optional<Weak<Object>> target;
        Success success;
        Fault fault;

        bool wanted() const { return !target || target->get(); }
    };

    void serveNext(const Ref<ISuspended>& turn);

    const Weak<Scroller> scroller_;
    std::deque<Request> waiting_;
    /// One for each request.
    const Ref<SuspendedQueue<std::monostate>> turns_ = make<SuspendedQueue<std::monostate>>(
        [this](std::monostate, const Ref<ISuspended>& turn) { serveNext(turn); });
};
using IScrollView = ScrollView;

}  // namespace utils
