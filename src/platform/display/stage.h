#pragma once

#include <algorithm>
#include <vector>

#include "platform/display/clock.h"
#include "platform/display/display_object.h"

/// The root of all that is shown. It knows the touches, who has the focus, and runs the main clock.
class Stage final : public Container {
public:
    Stage(double width, double height);

    /// In stage units. The display gives each pixel one.
    double stageWidth() const { return width_; }
    double stageHeight() const { return height_; }
    /// Listeners hear of it through `Resize`.
    void setStageSize(double width, double height);
    uint32_t color() const { return color_; }
    void setColor(uint32_t rgb);

    /// Real time that never stops.
    Clock& clock() { return *clock_; }
    /// One tick: first the clock, then `EnterFrame` with the seconds; then all is validated.
    void advanceTime(double seconds);

    /// Every object that reaches or leaves the stage, before its own listeners hear of it.
    Signal<DisplayObject&> objectAdded;
    Signal<DisplayObject&> objectRemoved;

    // ---- Touches, as the window reports them, in stage units. `id` 0 is the mouse.

    void touchBegan(int id, const Point& place);
    void touchMoved(int id, const Point& place);
    void touchEnded(int id, const Point& place);
    /// The system took the touch away.
    void touchCancelled(int id);
    /// The mouse moves without a button.
    void mouseHovers(const Point& place);
    void wheelTurned(const Point& place, const Point& notches);
    /// Without several fingers, only the first one counts until it is lifted.
    void setMultiTouch(bool several) { multiTouch_ = several; }

    /// What the mouse looks like.
    enum class Cursor : uint8_t { Arrow, Hand };
    Cursor cursor() const { return cursor_; }
    void setCursor(Cursor cursor);
    Signal<> cursorChanged;

    // ---- The focus: the one object that the player types into.

    DisplayObject* focus() const { return focus_.get(); }
    /// Null is nobody. A touch elsewhere takes the focus away, and so does leaving the stage.
    void setFocus(DisplayObject* object);
    Signal<> focusChanged;
    void keyPressed(KeyInput& input);
    void textEntered(const TextInput& input);

    // ---- What has to be brought in order before it is drawn.

    /// Has the object validated before the next picture, after those further out.
    void validateLater(DisplayObject& object);
    /// Validates all objects that wait, and those that this makes wait in turn.
    void validate() override;

    bool requiresRedraw() const { return drawnChanges_ != changes(); }
    void drawn() { drawnChanges_ = changes(); }

    Rectangle ownBounds() const override { return {0, 0, width_, height_}; }
    /// A touch that hits nothing else hits the stage itself.
    DisplayObject* hitTest(const Point& point) override;

protected:
    void onDestroy() override;

private:
    friend class DisplayObject;

    void tellFramesTo(DisplayObject& object);

    /// How far a finger may stray in a tap, and how far apart two quick taps may lie.
    double tapReach() const { return 0.02 * std::min(width_, height_); }
    std::vector<Weak<DisplayObject>> pathTo(const Point& place);
    Touch* findTouch(int id);
    void moveTouch(Touch& touch, const Point& place) const;
    void endTouch(int id, const Point& place, bool cancelled);
    void tell(const Touch& changed, const std::vector<Weak<DisplayObject>>& path);

    double width_;
    double height_;
    uint32_t color_ = 0xFFFFFF;
    Ref<Clock> clock_;
    std::vector<Touch> touches_;
    Touch mouse_;  // while no button is down
    Touch lastTap_;
    bool multiTouch_ = true;
    Cursor cursor_ = Cursor::Arrow;
    Weak<DisplayObject> focus_;
    std::vector<Weak<DisplayObject>> frameListeners_;
    std::vector<Weak<DisplayObject>> invalid_;
    uint64_t drawnChanges_ = ~uint64_t{0};
};
