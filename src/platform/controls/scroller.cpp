#include "platform/controls/scroller.h"

#include <cmath>

#include "platform/display/painter.h"
#include "platform/display/stage.h"
#include "platform/display/words.h"

template <>
inline constexpr std::string_view WORDS<Scroller::Policy>[] = {"auto", "on", "off"};

template <>
inline Scroller::Policy fromValue(const Value& value) {
    return fromWord<Scroller::Policy>(value);
}

namespace {

/// How far a finger moves before it means to scroll.
constexpr double DRAG_DISTANCE = 12;

constexpr double SNAP_SECONDS = 0.4;
constexpr double WHEEL_SECONDS = 0.2;

}  // namespace

/// Moves the content with the stage's clock.
class Scroller::Motion final : public IAnimatable {
public:
    explicit Motion(Scroller& scroller) : scroller_(&scroller) {}

    void begin(Clock& clock) {
        clock_ = &clock;
        clock.add(this);
    }
    void end() {
        if (clock_) clock_->remove(this);
    }
    void advanceTime(double seconds) override {
        if (scroller_) {
            scroller_->advance(seconds);
        } else {
            end();
        }
    }

private:
    Weak<Scroller> scroller_;
    Weak<Clock> clock_;
};

void Scroller::init() {
    motion_ = make<Motion>(*this);
    window_ = make<Quad>(1, 1);
    on<TouchEvent>(this, [this](TouchEvent& event) { touched(event); });
    on<WheelEvent>(this, [this](WheelEvent& event) { turned(event); });
}

// ---- Settings.

void Scroller::setHorizontalPolicy(Policy policy) {
    horizontal_ = policy;
    invalidate();
}

void Scroller::setVerticalPolicy(Policy policy) {
    vertical_ = policy;
    invalidate();
}

void Scroller::setElastic(bool elastic) {
    elastic_ = elastic;
    x_.setElastic(elastic);
    y_.setElastic(elastic);
}

void Scroller::setDeceleration(double share) {
    deceleration_ = share;
    x_.setDeceleration(share);
    y_.setDeceleration(share);
}

void Scroller::setClipping(bool clipping) {
    clipping_ = clipping;
    setRequiresRedraw();
}

// ---- Where the content stands.

double Scroller::rounded(double position) const {
    return wholeUnits_ ? std::round(position) : position;
}

double Scroller::maxScrollX() const {
    ownBounds();  // lays it out if need be
    return x_.maximum();
}

double Scroller::maxScrollY() const {
    ownBounds();
    return y_.maximum();
}

bool Scroller::canScrollX() const {
    return horizontal_ == Policy::On || x_.maximum() > 0;
}

bool Scroller::canScrollY() const {
    return vertical_ == Policy::On || y_.maximum() > 0;
}

void Scroller::scrollTo(double x, double y, double seconds) {
    ownBounds();
    touch_ = NO_TOUCH;
    dragging_ = false;
    x_.moveTo(x, stage() ? seconds : 0);
    y_.moveTo(y, stage() ? seconds : 0);
    keepMoving();
    move();
}

Layout::Result Scroller::arrange(const ViewPort& port) {
    ViewPort content = port;
    content.scrollable = true;
    content.scrollX = scrollX();
    content.scrollY = scrollY();
    extent_ = arrangeContent(content);
    const auto beyond = [](Policy policy, double contentSize, double size) {
        return policy == Policy::Off ? 0 : contentSize - size;
    };
    x_.setMaximum(beyond(horizontal_, extent_.contentWidth, extent_.viewPortWidth));
    y_.setMaximum(beyond(vertical_, extent_.contentHeight, extent_.viewPortHeight));
    return extent_;
}

void Scroller::arranged() {
    window_->setWidth(extent_.viewPortWidth);
    window_->setHeight(extent_.viewPortHeight);
    move();
}

void Scroller::move() {
    const Point place{-scrollX(), -scrollY()};
    if (place == shift()) return;
    setShift(place);
    if (layout() && layout()->requiresLayoutOnScroll()) invalidate();
    contentMoved();
    dispatch(DisplayEvent::Type::Scroll);
}

Point Scroller::restNear(const Point& place) const {
    if (!paging_ || !dragging_) return place;  // a click turns no page
    const auto page = [](double before, double wanted, double size) {
        if (!(size > 0)) return wanted;
        return size * std::clamp(std::round(wanted / size), before - 1, before + 1);
    };
    return {page(pageBefore_.x, place.x, extent_.viewPortWidth),
            page(pageBefore_.y, place.y, extent_.viewPortHeight)};
}

// ---- Movement.

void Scroller::keepMoving() {
    const bool moving = dragging_ || x_.moving() || y_.moving();
    if (moving && stage()) motion_->begin(stage()->clock());
    if (moving == scrolling_) return;
    scrolling_ = moving;
    if (!moving) {
        motion_->end();
        contentRests();
    }
    dispatch(moving ? DisplayEvent::Type::ScrollStart : DisplayEvent::Type::ScrollComplete);
}

void Scroller::advance(double seconds) {
    if (!stage()) {
        touch_ = NO_TOUCH;
        dragging_ = false;
        x_.stop();
        y_.stop();
    }
    x_.advance(seconds);
    y_.advance(seconds);
    move();
    keepMoving();
}

void Scroller::touched(TouchEvent& event) {
    if (touch_ != NO_TOUCH) {
        for (const Touch& each : event.touches) {
            if (each.id == touch_) follow(each, event);
        }
        return;
    }
    const Touch* began = event.touch(this, Touch::Phase::Began);
    if (!began) return;
    touch_ = began->id;
    finger_ = began->location(*this);
    pageBefore_ = {std::round(scrollX() / std::max(extent_.viewPortWidth, 1.0)),
                   std::round(scrollY() / std::max(extent_.viewPortHeight, 1.0))};
    // A touch stops a list that is still gliding.
    if (scrolling_) {
        x_.push(0);
        y_.push(0);
    }
}

void Scroller::follow(const Touch& touch, TouchEvent& event) {
    if (touch.phase == Touch::Phase::Ended) return letGo();
    if (touch.phase != Touch::Phase::Moved) return;
    const Point place = touch.location(*this);
    const Point way = place - finger_;
    if (!dragging_) {
        if (way.length() < DRAG_DISTANCE) return;
        // Where this scroller can't go, it leaves the touch to one around it: a row does so in a
        // column.
        const bool sideways = std::abs(way.x) > std::abs(way.y);
        if (!(sideways ? canScrollX() : canScrollY())) return letGo();
        dragging_ = true;
    } else {
        if (canScrollX()) x_.push(-way.x);
        if (canScrollY()) y_.push(-way.y);
        move();
    }
    finger_ = place;
    keepMoving();
    event.stopPropagation();
}

void Scroller::letGo() {
    touch_ = NO_TOUCH;
    x_.letGo();
    y_.letGo();
    const Point goal{x_.destination(), y_.destination()};
    const Point rest = restNear(goal);
    dragging_ = false;
    if (rest.x != goal.x) x_.moveTo(rest.x, SNAP_SECONDS);
    if (rest.y != goal.y) y_.moveTo(rest.y, SNAP_SECONDS);
    keepMoving();
}

void Scroller::turned(WheelEvent& event) {
    // A wheel that only turns up and down serves what only scrolls sideways, too.
    const bool down = canScrollY();
    Point way = event.notches * wheelStep_;
    if (!down && way.x == 0) way = {-way.y, 0};
    const Point before{x_.destination(), y_.destination()};
    if (way.x != 0 && canScrollX()) x_.moveTo(before.x + way.x, WHEEL_SECONDS);
    if (way.y != 0 && down) y_.moveTo(before.y - way.y, WHEEL_SECONDS);
    if (Point{x_.destination(), y_.destination()} == before) return;
    keepMoving();
    event.stopPropagation();
}

// ---- What one sees and touches.

bool Scroller::covers(const Point& point) const {
    const bool inside = ownBounds().contains(point);
    if (inside && (canScrollX() || canScrollY())) return true;
    return (inside || !clipping_) && LayoutGroup::covers(point);
}

DisplayObject* Scroller::hitTest(const Point& point) {
    const bool inside = ownBounds().contains(point);
    if (!enabled() || (clipping_ && !inside)) return nullptr;
    const bool gliding = inside && (x_.gliding() || y_.gliding());
    DisplayObject* hit = gliding ? nullptr : LayoutGroup::hitTest(point);
    if (hit || !inside || !(canScrollX() || canScrollY())) return hit;
    return DisplayObject::hitTest(point);
}

void Scroller::renderContent(Painter& painter) {
    const bool cut = clipping_ && (canScrollX() || canScrollY());
    if (cut) painter.pushMask(*window_, window_->transform());
    LayoutGroup::renderContent(painter);
    if (cut) painter.popMask();
}

// ---- By name.

std::string Scroller::horizontalPolicyWord() const {
    return wordOf(horizontal_);
}

std::string Scroller::verticalPolicyWord() const {
    return wordOf(vertical_);
}

const PropertyTable* Scroller::properties() const {
    using T = Scroller;
    static const PropertyTable table =
        PropertyTable(LayoutGroup::properties())
            .add<&T::scrollX, &T::setScrollX>("scrollX")
            .add<&T::scrollY, &T::setScrollY>("scrollY")
            .add<&T::horizontalPolicyWord, &T::setHorizontalPolicy>("horizontalPolicy")
            .add<&T::verticalPolicyWord, &T::setVerticalPolicy>("verticalPolicy")
            .add<&T::elastic, &T::setElastic>("elastic")
            .add<&T::deceleration, &T::setDeceleration>("deceleration")
            .add<&T::wholeUnits, &T::setWholeUnits>("wholeUnits")
            .add<&T::clipping, &T::setClipping>("clipping");
    return &table;
}
