/*
 * Turns touches into clicks and draws the button's answer to them. `touched()` starts a press and
 * remembers its finger and place; `follow()` then drops the press or ends it in `click()`. Changes
 * of `pressed_` and `hovered_` go through `touchChanged()` to `downChanged()`, which puts `Look`
 * on the stage's clock until the shrinking has played out. `ContainerButton` adds measuring around
 * loose children, and `TextureButton` puts a state between touch and look, from which it picks its
 * picture.
 */
#include "platform/controls/button.h"

#include <cmath>
#include <utility>

#include "platform/controls/control_style.h"
#include "platform/display/easing.h"
#include "platform/display/painter.h"
#include "platform/display/stage.h"

namespace {

/// How far the finger may stray from the button, and the button move under the finger.
constexpr double PATIENCE = 50;

// The limit itself still counts as near: for a button from x 100 to 200, a finger at 50 or 250
// holds the press, and one at 49 or 251 loses it.
bool hasStrayed(const Point& finger, const Rectangle& button) {
    return finger.x < button.x - PATIENCE || finger.x > button.right() + PATIENCE ||
           finger.y < button.y - PATIENCE || finger.y > button.bottom() + PATIENCE;
}

/// Goes down in 1/7 s, and up again in as long.
constexpr double PRESSES_PER_SECOND = 7;
/// Slow machines show a slower press, not a shorter one.
constexpr double LONGEST_STEP = 1.0 / 60;

}  // namespace

// ---- How a button shrinks under the finger.

/// Shrinks the button while it is pressed. A tap may end before the button is all the way down: it
/// then goes there first, and comes up afterwards.
class Button::Look final : public IAnimatable {
public:
    explicit Look(Button& button) : button_(&button) {}

    void downChanged() {
        const bool down = button_->down();
        // Remembers the press even if `down()` turns false before the next frame, so that a very
        // short tap is still seen.
        if (down) goingDown_ = true;
        if (Stage* stage = button_->stage()) {
            clock_ = &stage->clock();
            clock_->add(this);
        } else {
            // Without a stage there is no clock to animate by, so the look jumps straight to its
            // end.
            settle(down);
        }
    }

    void advanceTime(double seconds) override {
        // The button may be destroyed or taken off the stage in mid-animation. The look then
        // settles at once and leaves the clock.
        if (!button_ || !button_->stage()) {
            settle(button_ && button_->down());
            if (clock_) clock_->remove(this);
            return;
        }
        // At 60 frames a second a step is 7/60, about 0.117, so the button is down after nine
        // frames. A frame of 0.1 s also counts as 1/60 s.
        const double step = PRESSES_PER_SECOND * std::min(seconds, LONGEST_STEP);
        const bool down = button_->down();
        // A tap that ends at progress 0.35 still climbs to 1, because `goingDown_` holds until
        // then. From the next frame on `down()` decides, and progress falls back to 0.
        if (goingDown_ || down) {
            progress_ = std::min(progress_ + step, 1.0);
            goingDown_ = progress_ < 1;
        } else {
            progress_ = std::max(progress_ - step, 0.0);
        }
        button_->setRequiresRedraw();
        // The exact comparison works because `min` and `max` above clamp progress to precisely 1
        // or 0.
        if (!goingDown_ && progress_ == (down ? 1 : 0)) clock_->remove(this);
    }

    bool atRest() const { return progress_ == 0; }
    // Width and height follow different curves, so the button wobbles on its way. Coming up,
    // progress runs from 1 to 0 through the `easeIn` curves, which mirrors the `easeOut` ones:
    // both ways swing at their end. Fully down, 0.9 gives 1 - 0.1 * 1 = 0.9 on both axes.
    Point scale(double whenDown) const {
        const bool down = goingDown_ || button_->down();
        const double x = (down ? easing::easeOutBounce : easing::easeInBounce)(progress_);
        const double y = (down ? easing::easeOutBack : easing::easeInBack)(progress_);
        return {1 - (1 - whenDown) * x, 1 - (1 - whenDown) * y};
    }

private:
    void settle(bool down) {
        progress_ = down ? 1 : 0;
        goingDown_ = false;
    }

    Weak<Button> button_;
    Weak<Clock> clock_;
    double progress_ = 0;
    bool goingDown_ = false;
};

void Button::downChanged() {
    look_->downChanged();
}

void Button::setScaleWhenDown(double scale) {
    scaleWhenDown_ = scale;
    setRequiresRedraw();
}

void Button::render(Painter& painter) {
    if (look_->atRest() || scaleWhenDown_ == 1) {
        LayoutGroup::render(painter);
        return;
    }
    const Point centre = ownBounds().centre();
    const Point scale = look_->scale(scaleWhenDown_);
    // The offset keeps the centre in place. With the centre at x 100 and a scale of 0.9 it is 10,
    // and 100 * 0.9 + 10 is 100 again.
    painter.drawAt({scale.x, 0, 0, scale.y, centre.x * (1 - scale.x), centre.y * (1 - scale.y)}, 1,
                   [&] { LayoutGroup::render(painter); });
}

// ---- What counts as a press.

void Button::init() {
    // `downChanged()` uses `look_` unchecked, so a subclass has to call `Button::init()` before
    // anything that may report a change.
    look_ = make<Look>(*this);
    on<TouchEvent>(this, [this](TouchEvent& event) { touched(event); });
}

DisplayObject* Button::hitTest(const Point& point) {
    return locked() ? nullptr : LayoutGroup::hitTest(point);
}

void Button::touched(const TouchEvent& event) {
    const Touch* any = event.touch(this);
    if (stage()) stage()->setCursor(any ? Stage::Cursor::Hand : Stage::Cursor::Arrow);
    // A lifted finger is no longer over the button; the mouse still is.
    const bool hovered = any && (any->id == 0 || any->phase != Touch::Phase::Ended);
    if (hovered_ != hovered) {
        hovered_ = hovered;
        touchChanged();
    }
    // While pressed, the button looks through all touches for the finger that began the press,
    // since that finger may have left it. Other fingers can neither end this press nor start
    // another.
    if (pressed_) {
        for (const Touch& each : event.touches) {
            if (each.id == touch_) follow(each);
        }
        return;
    }
    const Touch* began = event.touch(this, Touch::Phase::Began);
    if (!began || !isMeant(*began)) return;
    touch_ = began->id;
    const Rectangle place = bounds(nullptr);
    placeWhenPressed_ = {place.x, place.y};
    setPressed(true);
}

// Walks the path of the touch until it meets this button. Another button met earlier keeps the
// press to itself unless it is a face: a `TextureButton` inside a `ContainerButton` presses both,
// a `ContainerButton` inside another just the inner one.
bool Button::isMeant(const Touch& touch) const {
    for (const Weak<DisplayObject>& each : touch.path) {
        if (each.get() == this) return true;
        const auto* inner = dynamic_cast<const Button*>(each.get());
        if (inner && !inner->isFace()) return false;
    }
    return false;
}

void Button::follow(const Touch& touch) {
    // Some buttons take touches far beyond their bounds.
    const bool strayed = touch.phase == Touch::Phase::Moved &&
                         hasStrayed(touch.position, bounds(nullptr)) &&
                         !covers(globalToLocal(touch.position));
    // Checked before the end of the touch, so lifting the finger after the list has scrolled away
    // is no click.
    if (strayed || hasMoved() || isCutOff() || touch.cancelled) {
        setPressed(false);
    } else if (touch.phase == Touch::Phase::Ended) {
        // Released before the click is sent, so handlers already find `pressed()` false.
        setPressed(false);
        click();
    }
}

// Compares with the place noted when the press began. Pressed at y 300, the button may scroll to
// 350; at 351 the press is lost, as it is when the button has left the stage.
bool Button::hasMoved() const {
    const Rectangle place = bounds(nullptr);
    return !stage() || std::abs(place.x - placeWhenPressed_.x) > PATIENCE ||
           std::abs(place.y - placeWhenPressed_.y) > PATIENCE;
}

bool Button::isCutOff() const {
    for (const DisplayObject* each = this; each; each = each->parent()) {
        const auto* group = dynamic_cast<const LayoutGroup*>(each);
        if (!each->touchable() || (group && !group->takesTouches())) return true;
    }
    return false;
}

void Button::setPressed(bool pressed) {
    pressed_ = pressed;
    touchChanged();
}

void Button::click() {
    // The button may have become locked between the press and the lifting of the finger.
    if (locked()) return;
    Turn turn;
    dispatch(DisplayEvent::Type::Triggered, true);
    onClick();
    clicked.dispatch(*this);
}

const PropertyTable* Button::properties() const {
    // Built once, starting from the parent's table, so the inherited properties stay available.
    static const PropertyTable table =
        PropertyTable(LayoutGroup::properties())
            .add<&Button::scaleWhenDown, &Button::setScaleWhenDown>("scaleWhenDown");
    return &table;
}

const SignalTable* Button::signals() const {
    static const SignalTable table = SignalTable().add<&Button::clicked>("clicked");
    return &table;
}

// ---- Buttons made of their children.

void ContainerButton::init() {
    Button::init();
    // The layout around it has to learn of pictures that arrive deep inside, too.
    on(DisplayEvent::Type::Added, this, [this] { invalidate(); });
    on(DisplayEvent::Type::Removed, this, [this] { invalidate(); });
}

void ContainerButton::setVisible(bool visible) {
    if (visible == this->visible()) return;
    Button::setVisible(visible);
    resized();
}

void ContainerButton::setKeepsRoom(bool keeps) {
    // A visible button has the same size either way, so the layout needs to hear of the change
    // just while it is hidden.
    if (std::exchange(keepsRoom_, keeps) != keeps && !visible()) resized();
}

Rectangle ContainerButton::ownBounds() const {
    if (!hasSize()) return {};
    // Has to come before `isBox_` is read, because `arrange()` is what sets it.
    const Rectangle box = Button::ownBounds();  // arranges it if need be
    return isBox_ ? box : aroundChildren();
}

Layout::Result ContainerButton::arrange(const ViewPort& port) {
    isBox_ =
        layout() || backgroundSkin() || isSet(port.explicitWidth) || isSet(port.explicitHeight);
    if (isBox_) return Button::arrange(port);
    // Without a box the children stay where they lie, and the button reports the size of the area
    // around them.
    const Rectangle content = aroundChildren();
    return {content.width, content.height, content.width, content.height};
}

void ContainerButton::setEnabled(bool enabled) {
    if (enabled == this->enabled()) return;
    Button::setEnabled(enabled);
    setAlpha(enabled ? 1 : 0.5);
}

// ---- Buttons made of pictures.

TextureButton::TextureButton(Ref<Texture> up, const std::string& text, Ref<Texture> down,
                             Ref<Texture> over, Ref<Texture> disabled)
    : textures_{std::move(up), std::move(down), std::move(over), std::move(disabled)},
      face_(make<Image>()) {
    const ControlStyle& style = ControlStyle::current();
    label_ = make<TextField>(0, 0, text, style.font, style.fontSize, style.textColor);
    label_->setWordWrap(false);
}

void TextureButton::init() {
    Button::init();
    if (!texture(State::Up)) {
        box_ = make<Quad>(1, 1);
        setBackgroundSkin(box_);
    }
    // The picture is added before the label, so the text is drawn on top of it.
    addChild(face_);
    addChild(label_);
    showState();
}

void TextureButton::setState(State state) {
    if (state_ == state) return;
    state_ = state;
    showState();
}

void TextureButton::setTexture(State state, Ref<Texture> texture) {
    textures_[static_cast<size_t>(state)] = std::move(texture);
    showState();
}

void TextureButton::touchChanged() {
    // A disabled button stays in `Disabled` whatever the finger does.
    if (!enabled()) return;
    setState(pressed() ? State::Down : hovered() ? State::Over : State::Up);
}

void TextureButton::setEnabled(bool enabled) {
    Button::setEnabled(enabled);
    setState(enabled ? State::Up : State::Disabled);
}

void TextureButton::showState() {
    const Ref<Texture>& own = texture(state());
    face_->setTexture(own ? own : texture(State::Up));
    // Half transparency stands in for a missing `Disabled` picture; a button that has one shows it
    // at full strength.
    const bool faded = state() == State::Disabled && !own;
    face_->setAlpha(faded ? 0.5 : 1);
    label_->setAlpha(faded ? 0.5 : 1);
    if (box_) {
        const ControlStyle& style = ControlStyle::current();
        box_->setColor(down() ? style.chosenColor : style.boxColor);
        box_->setAlpha(faded ? 0.5 : 1);
    }
    invalidate();
    // `down()` is derived from the state here, so a change of state has to be passed on to the
    // look.
    downChanged();
}

Layout::Result TextureButton::arrange(const ViewPort& port) {
    const Ref<Texture>& up = texture(State::Up);
    const ControlStyle& style = ControlStyle::current();
    const double naturalWidth = up ? up->width() : label_->textBounds().width + style.rowHeight;
    const double naturalHeight = up ? up->height() : style.rowHeight;
    const double width = port.widthFor(naturalWidth), height = port.heightFor(naturalHeight);
    if (const Ref<Texture>& shown = face_->texture()) {
        // The pictures of all states keep their proportions to each other.
        face_->readjustSize();
        // Scaled by the `Up` picture, whichever is shown. If `Up` is 200 wide and the button 100,
        // a `Down` picture of 180 is drawn 90 wide and starts at x 5.
        face_->setScaleX(up ? width / naturalWidth : 1);
        face_->setScaleY(up ? height / naturalHeight : 1);
        face_->setPosition((width - shown->width() * face_->scaleX()) / 2,
                           (height - shown->height() * face_->scaleY()) / 2);
    }
    label_->setWidth(width);
    label_->setHeight(height);
    return {width, height, width, height};
}

const PropertyTable* TextureButton::properties() const {
    static const PropertyTable table =
        PropertyTable(Button::properties())
            .add<&TextureButton::text, &TextureButton::setText>("text");
    return &table;
}
