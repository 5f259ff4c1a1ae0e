#pragma once

#include "platform/display/clock.h"
#include "platform/display/display_object.h"

/// The root of all that is shown. It knows the touches, runs the main clock and draws itself when
/// something has changed.
class Stage final : public Container {
public:
    Stage(double width, double height);

    /// In stage units; one unit is one pixel unless set otherwise.
    double stageWidth() const { return width_; }
    double stageHeight() const { return height_; }
    void setStageSize(double width, double height);
    uint32_t color() const { return color_; }
    void setColor(uint32_t rgb);

    /// Real time that never stops.
    Clock& clock() { return *clock_; }

    /// Every object that reaches or leaves the stage, before its own listeners hear of it.
    Signal<DisplayObject&> objectAdded;
    Signal<DisplayObject&> objectRemoved;

    /// One tick: clocks, then `EnterFrame`.
    void advanceTime(double seconds);

    // ---- Touches, as the window reports them, in stage units. `id` 0 is the mouse.
    void touchBegan(int id, const Point& place);
    void touchMoved(int id, const Point& place);
    void touchEnded(int id, const Point& place);
    /// The system took the touch away: it ends without being a tap.
    void touchCancelled(int id);
    void mouseHovers(const Point& place);

    bool requiresRedraw() const { return requiresRedraw_; }
    void drawn() { requiresRedraw_ = false; }

    Rectangle ownBounds() const override { return {0, 0, width_, height_}; }
    DisplayObject* hitTest(const Point& point) override;

private:
    friend class DisplayObject;

    double width_;
    double height_;
    uint32_t color_ = 0xFFFFFF;
    Ref<Clock> clock_;
    std::vector<Touch> touches_;
    std::vector<Ref<DisplayObject>> frameListeners_;
    bool requiresRedraw_ = true;
};
