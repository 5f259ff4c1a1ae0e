#pragma once

#include "platform/controls/layout_group.h"
#include "platform/controls/scroll_axis.h"
#include "platform/display/images.h"

/// A window on a content that may be larger. The player pushes the content with a finger or with
/// the mouse wheel; let go in full swing, it glides on.
///
/// Children and layout are those of a `LayoutGroup`; places count on the content. Events:
/// `ScrollStart`, `Scroll` with each step, and `ScrollComplete` at rest.
///
/// As long as there is anything to scroll its empty room takes touches, too. While it glides a
/// touch only stops it: whatever lies under the finger isn't meant.
class Scroller : public LayoutGroup {
public:
    void init() override;

    // ---- Where the content stands, from 0 to its maximum. Setting a position ends any movement.

    double scrollX() const { return rounded(x_.position()); }
    double scrollY() const { return rounded(y_.position()); }
    double maxScrollX() const;
    double maxScrollY() const;
    void setScrollX(double x) { scrollTo(x, scrollY()); }
    void setScrollY(double y) { scrollTo(scrollX(), y); }
    /// Gets there in that many seconds.
    void scrollTo(double x, double y, double seconds = 0);
    void stopScrolling() { scrollTo(scrollX(), scrollY()); }
    /// Whether the player pushes the content, or it moves by itself.
    bool scrolling() const { return scrolling_; }

    // ---- How it scrolls.

    /// `Auto` scrolls a content that is too large, `On` gives way at the edges of any.
    enum class Policy : uint8_t { Auto, On, Off };
    void setHorizontalPolicy(Policy policy);
    void setVerticalPolicy(Policy policy);
    /// Whether the content can be pushed beyond its ends and swings back.
    bool elastic() const { return elastic_; }
    void setElastic(bool elastic);
    /// The share of its speed that is left after each millisecond.
    double deceleration() const { return deceleration_; }
    void setDeceleration(double share);
    static constexpr double NORMAL_DECELERATION = 0.998;
    static constexpr double FAST_DECELERATION = 0.99;
    /// Comes to rest only where a page begins; a page is as large as the window.
    void setPaging(bool paging) { paging_ = paging; }
    /// How far a notch of the mouse wheel goes.
    void setWheelStep(double step) { wheelStep_ = step; }
    /// Keeps to whole units, so that pictures stay crisp.
    bool wholeUnits() const { return wholeUnits_; }
    void setWholeUnits(bool whole) { wholeUnits_ = whole; }
    /// Whether what lies outside of the window is cut off.
    bool clipping() const { return clipping_; }
    void setClipping(bool clipping);

    bool covers(const Point& point) const override;
    DisplayObject* hitTest(const Point& point) override;
    const PropertyTable* properties() const override;

protected:
    Layout::Result arrange(const ViewPort& port) override;
    /// Places the content, and tells how large it is.
    virtual Layout::Result arrangeContent(const ViewPort& port) {
        return LayoutGroup::arrange(port);
    }
    void arranged() override;
    void renderContent(Painter& painter) override;

    /// The content has moved, or come to rest. Everybody else is told after it.
    virtual void contentMoved() {}
    virtual void contentRests() {}
    /// Where the content shall come to rest that would stop at `place` by itself.
    virtual Point restNear(const Point& place) const;

    const Layout::Result& extent() const { return extent_; }

private:
    class Motion;

    // For the property table.
    std::string horizontalPolicyWord() const;
    std::string verticalPolicyWord() const;

    double rounded(double position) const;
    bool canScrollX() const;
    bool canScrollY() const;
    void touched(TouchEvent& event);
    void follow(const Touch& touch, TouchEvent& event);
    void letGo();
    void turned(WheelEvent& event);
    void advance(double seconds);
    void move();
    void keepMoving();

    Ref<Motion> motion_;
    Ref<Quad> window_;
    Layout::Result extent_;
    ScrollAxis x_;
    ScrollAxis y_;
    Policy horizontal_ = Policy::Auto;
    Policy vertical_ = Policy::Auto;
    double wheelStep_ = 100;
    double deceleration_ = NORMAL_DECELERATION;
    bool elastic_ = true;
    bool clipping_ = true;
    bool paging_ = false;
    bool wholeUnits_ = false;
    bool scrolling_ = false;

    int touch_ = NO_TOUCH;
    bool dragging_ = false;
    Point finger_;
    Point pageBefore_;

    static constexpr int NO_TOUCH = -1;
};
