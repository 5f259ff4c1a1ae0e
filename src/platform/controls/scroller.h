#pragma once

#include "platform/controls/layout_group.h"
#include "platform/controls/scroll_axis.h"

/// A window on a content that is larger than it. The player pushes the content with a finger or the
/// mouse wheel; let go in full swing, it glides on.
///
/// Children and layout are those of a `LayoutGroup`; children count their places on the content.
/// The events are `ScrollStart`, `Scroll` with each step, and `ScrollComplete` at rest.
///
/// Its empty room takes touches, too, as long as there is anything to scroll. While it glides, a
/// touch only stops it: whatever lies under the finger isn't meant.
class Scroller : public LayoutGroup {
public:
    ~Scroller() override;
    void init() override;

    // ---- Where the content stands: 0 is its beginning, the maximum its end. Setting a position
    // ends
    // ---- whatever movement there is.

    double scrollX() const { return x_.position(); }
    double scrollY() const { return y_.position(); }
    double maxScrollX() const;
    double maxScrollY() const;
    void setScrollX(double x) { scrollTo(x, scrollY()); }
    void setScrollY(double y) { scrollTo(scrollX(), y); }
    /// Gets there in that many seconds.
    void scrollTo(double x, double y, double seconds = 0);
    void stopScrolling();
    bool scrolling() const { return scrolling_; }
    /// Whether the player pushes it just now.
    bool dragging() const { return dragging_; }

    // ---- How it moves.

    /// `Auto` scrolls only a content that is larger, `On` gives way at the edges in any case.
    enum class Policy : uint8_t { Auto, On, Off };
    void setHorizontalPolicy(Policy policy);
    void setVerticalPolicy(Policy policy);
    /// Whether the content can be pushed beyond its ends, and swings back.
    void setElastic(bool elastic);
    /// The share of its speed that is left after each millisecond.
    void setDeceleration(double share);
    static constexpr double NORMAL_DECELERATION = 0.998;
    static constexpr double FAST_DECELERATION = 0.99;
    /// Comes to rest only on whole pages, each as large as the view port.
    void setPaging(bool paging);
    /// Units for each notch of the mouse wheel.
    void setWheelStep(double step) { wheelStep_ = step; }
    /// Keeps the content on whole units, so that its pictures stay crisp.
    void setWholeUnits(bool whole);

    /// Whether what lies outside is cut off.
    bool clipping() const { return clipping_; }
    void setClipping(bool clipping);

    void setTouchable(bool touchable) override;
    DisplayObject* hitTest(const Point& point) override;
    void render(Painter& painter) override;
    const PropertyTable* properties() const override;

protected:
    Layout::Result arrange(const ViewPort& port) override;
    void arranged() override;

    /// The content has moved.
    virtual void scrolled();
    /// Where it may come to rest near a position that it would reach by itself.
    virtual Point restNear(const Point& position) const;

    /// What the last layout made of the view port and the content.
    const Layout::Result& extent() const { return extent_; }

private:
    class Motion;

    void touched(TouchEvent& event);
    void turned(WheelEvent& event);
    void drag(const Touch& touch);
    void letGo();
    void advance(double seconds);
    void move();
    void start();
    void finish();
    bool canScroll() const;

    Ref<Motion> motion_;
    Layout::Result extent_;
    ScrollAxis x_;
    ScrollAxis y_;
    Policy horizontal_ = Policy::Auto;
    Policy vertical_ = Policy::Auto;
    double wheelStep_ = 100;
    bool clipping_ = true;
    bool paging_ = false;
    bool wholeUnits_ = false;
    bool scrolling_ = false;
    bool dragging_ = false;
    int touch_ = -1;
};
