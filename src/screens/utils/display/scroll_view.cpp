#include "screens/utils/display/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "platform/core/error.h"
#include "platform/core/time.h"

namespace utils {
namespace {

double shareOf(double part, double whole) {
    return whole == 0 ? 0 : part / whole;
}

double positionAt(double share, double most) {
    return std::isnan(share) ? 0 : share * most;
}

/// Where a world stands, as shares of the way that it can scroll: at first at the middle of its
/// lower edge. It is there again when the screen changes its size.
class RelativePlace final : public virtual Object {
public:
    explicit RelativePlace(Scroller& scroller) : scroller_(scroller) {}
    void init() override {
        scroller_.on(DisplayEvent::Type::Scroll, this, [this] { moved(); });
        scroller_.on(DisplayEvent::Type::Resize, this, [this] { restore(); });
    }

    void restore() {
        way_ = way();
        scroller_.scrollTo(share_.x * way_.x, share_.y * way_.y);
    }

private:
    Point way() const { return {scroller_.maxScrollX(), scroller_.maxScrollY()}; }
    void moved() {
        // A new size pushes the world before `restore` hears of it.
        if (way_ != way()) return;
        if (way_.x > 0) share_.x = scroller_.scrollX() / way_.x;
        if (way_.y > 0) share_.y = scroller_.scrollY() / way_.y;
    }

    Scroller& scroller_;
    Point share_{0.5, 1};
    Point way_;
};

}  // namespace

double ScrollHandle::x() const {
    return scroller_ ? shareOf(scroller_->scrollX(), scroller_->maxScrollX()) : NAN;
}

double ScrollHandle::y() const {
    return scroller_ ? shareOf(scroller_->scrollY(), scroller_->maxScrollY()) : NAN;
}

void ScrollHandle::moveTo(double x, double y) {
    if (!scroller_) return;
    scroller_->scrollTo(positionAt(x, scroller_->maxScrollX()),
                        positionAt(y, scroller_->maxScrollY()));
}

Point ScrollHandle::getReleativePositionOf(const DisplayObject& object, double dx,
                                           double dy) const {
    if (!scroller_) return {NAN, NAN};
    const Point centre = object.bounds(scroller_.get()).centre() +
                         Point{scroller_->scrollX() + dx, scroller_->scrollY() + dy};
    const auto share = [](double place, double most, double size) {
        return std::clamp(shareOf(place - most, size - most), 0.0, 1.0);
    };
    return {share(centre.x, scroller_->maxScrollX(), scroller_->width()),
            share(centre.y, scroller_->maxScrollY(), scroller_->height())};
}

void ScrollHandle::release() {
    if (scroller_) scroller_->setTouchable(true);
    scroller_ = {};
    if (const Ref<ISuspended> turn = std::exchange(turn_, nullptr)) turn->release();
}

void ScrollView::init() {
    // By then the world is built and knows its size.
    Timers::once(this, 0, [this] {
        if (scroller_) {
            scroller_->root()->validate();  // what is around it says how large it is
            hold(make<RelativePlace>(*scroller_))->restore();
        }
        turns_->start();
    });
}

void ScrollView::capture(Object* target, Success success, Fault fault) {
    if (destroyed()) return fault();
    waiting_.push_back({std::nullopt, std::move(success), std::move(fault)});
    if (target) waiting_.back().target.emplace(target);
    turns_->push({});
}

void ScrollView::serveNext(const Ref<ISuspended>& turn) {
    if (waiting_.empty()) return;  // an answer has ended the view
    const Request request = std::move(waiting_.front());
    waiting_.pop_front();
    if (request.wanted() && scroller_ && !scroller_->disposed()) {
        request.success(make<ScrollHandle>(scroller_, turn));
        return;
    }
    if (request.wanted()) uncaught::guard(request.fault);
    turn->release();
}

void ScrollView::onDestroy() {
    turns_->destroy();
    for (const Request& each : std::exchange(waiting_, {})) {
        if (each.wanted()) uncaught::guard(each.fault);
    }
}

}  // namespace utils
