#pragma once

#include <string>

#include "platform/controls/clip_binding.h"
#include "platform/controls/layout_group.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"

/// What all buttons share: what counts as a press, and how a button gives way under the finger.
///
/// A press begins when a finger comes down on the button or on anything inside. It is dropped for
/// good when the finger strays more than 50 units from the button, or the button moves that far
/// under the finger, as in a list that scrolls, or when it or anything around it takes touches no
/// more. Lifting the finger before that is a click.
class Button : public LayoutGroup, public ISignalSource {
public:
    void init() override;

    /// Sent with each click, after the event `Triggered`.
    Signal<Button&> clicked;

    /// How small the button is drawn while it is pressed; 1 leaves it as it is. Its size, and where
    /// it can be touched, don't change.
    double scaleWhenDown() const { return scaleWhenDown_; }
    void setScaleWhenDown(double scale);

    bool pressed() const { return pressed_; }
    /// Whether it looks pressed.
    virtual bool down() const { return pressed_; }

    /// A locked button is neither touched nor clicked: touches go to what lies below.
    virtual bool locked() const { return false; }

    DisplayObject* hitTest(const Point& point) override;
    void render(Painter& painter) override;
    const PropertyTable* properties() const override;
    const SignalTable* signals() const override;

protected:
    /// Called at each click, before `clicked` is sent.
    virtual void onClick() {}
    /// Whether pressing this button also presses the one that it lies in.
    virtual bool isFace() const { return false; }

    bool hovered() const { return hovered_; }
    /// `pressed()` or `hovered()` has changed.
    virtual void touchChanged() { downChanged(); }
    /// To be called whenever `down()` has changed.
    void downChanged();

private:
    class Look;

    void touched(const TouchEvent& event);
    void follow(const Touch& touch);
    bool isMeant(const Touch& touch) const;
    bool hasMoved() const;
    bool isCutOff() const;
    void setPressed(bool pressed);
    void click();

    Ref<Look> look_;
    double scaleWhenDown_ = 0.9;
    bool pressed_ = false;
    bool hovered_ = false;
    int touch_ = 0;
    Point placeWhenPressed_;
};

/// A button whose face is made of its children. It keeps clicks to itself when it lies inside
/// another one.
///
/// It is measured around its children as they are now, wherever they lie. Only a size, a layout or
/// a skin of its own makes it a box like other groups. While it is hidden it takes no room.
class ContainerButton : public Button {
public:
    void init() override;

    void setVisible(bool visible) override;
    /// Keeps the button's size and its room in the layout while it is hidden: a shadow is drawn in
    /// its place then.
    void setKeepsRoom(bool keeps);
    Rectangle ownBounds() const override;
    bool takesRoom() const override { return hasSize() && Button::takesRoom(); }

    /// Disabled, it is half transparent.
    void setEnabled(bool enabled) override;

protected:
    Layout::Result arrange(const ViewPort& port) override;

private:
    bool hasSize() const { return visible() || keepsRoom_; }
    Rectangle aroundChildren() const { return Container::boundsUnder({}); }

    bool keepsRoom_ = false;
    bool isBox_ = false;
};

/// A button that shows a picture for each of its states, and a text in its middle. Without a
/// picture it is a plain box, as tools have them. It can be the face of a container button: both
/// are clicked then.
class TextureButton : public Button {
public:
    enum class State : uint8_t { Up, Down, Over, Disabled };

    /// A state without a picture of its own shows the one for `Up`.
    explicit TextureButton(Ref<Texture> up = nullptr, const std::string& text = {},
                           Ref<Texture> down = nullptr, Ref<Texture> over = nullptr,
                           Ref<Texture> disabled = nullptr);
    void init() override;

    virtual State state() const { return state_; }
    virtual void setState(State state);
    const Ref<Texture>& texture(State state) const { return textures_[static_cast<size_t>(state)]; }
    void setTexture(State state, Ref<Texture> texture);

    const std::string& text() const { return label_->text(); }
    void setText(const std::string& text) { label_->setText(text); }
    /// The text in the middle, for its font, size and colour.
    TextField& label() const { return *label_; }

    bool down() const override { return state() == State::Down; }
    void setEnabled(bool enabled) override;
    const PropertyTable* properties() const override;

protected:
    bool isFace() const override { return true; }
    void touchChanged() override;
    Layout::Result arrange(const ViewPort& port) override;
    /// Shows what belongs to the state. To be called when `state()` has changed by itself.
    void showState();

private:
    Ref<Texture> textures_[4];
    State state_ = State::Up;
    Ref<Image> face_;
    Ref<Quad> box_;
    Ref<TextField> label_;
};
