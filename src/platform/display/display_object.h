#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/core/signal.h"
#include "platform/display/display_event.h"
#include "platform/display/geometry.h"

class Container;
class Painter;
class Stage;

enum class BlendMode : uint8_t { Auto, Normal, Additive, None };

/// Everything that can be seen: it has a place in its parent's space, can be turned, stretched,
/// faded, masked and touched.
///
/// Its place is that of its pivot. A scale of 0 hides an object altogether: it isn't drawn, isn't
/// hit and takes no room in a layout. Alpha 0 only makes it invisible, touches still find it.
class DisplayObject : public virtual Object {
public:
    // ---- Place and look.

    double x() const { return x_; }
    double y() const { return y_; }
    double pivotX() const { return pivotX_; }
    double pivotY() const { return pivotY_; }
    double scaleX() const { return scaleX_; }
    double scaleY() const { return scaleY_; }
    /// The horizontal scale; setting it sets both.
    double scale() const { return scaleX_; }
    /// In radians, clockwise.
    double rotation() const { return rotation_; }
    double alpha() const { return alpha_; }
    bool visible() const { return visible_; }
    bool touchable() const { return touchable_; }
    BlendMode blendMode() const { return blendMode_; }
    const std::string& name() const { return name_; }

    virtual void setX(double x);
    virtual void setY(double y);
    void setPosition(double x, double y);
    void setPosition(const Point& place) { setPosition(place.x, place.y); }
    void setPivot(double x, double y);
    /// Puts the pivot at a share of the object's own size: (0.5, 0.5) is its centre.
    void alignPivot(double horizontal = 0.5, double vertical = 0.5);
    virtual void setScaleX(double scale);
    virtual void setScaleY(double scale);
    void setScale(double scale);
    void setRotation(double radians);
    /// Values above 1 are legal and show as 1.
    virtual void setAlpha(double alpha);
    virtual void setVisible(bool visible);
    virtual void setTouchable(bool touchable);
    void setBlendMode(BlendMode mode);
    virtual void setName(const std::string& name);

    /// The size in the parent's space. Setting it stretches a plain object; a control lays itself
    /// out anew instead.
    virtual double width() const;
    virtual double height() const;
    virtual void setWidth(double width);
    virtual void setHeight(double height);

    /// Shows the object only where the mask shows. A mask without a parent lies in the object's own
    /// space; one on the stage keeps its own place.
    DisplayObject* mask() const { return mask_.get(); }
    void setMask(Ref<DisplayObject> mask);

    // ---- Spaces.

    /// The upright rectangle around the object, in the space of any object on the same tree. Null
    /// means the space of its topmost ancestor.
    Rectangle bounds(const DisplayObject* space) const;
    /// The same in its own space; this is what subclasses measure.
    virtual Rectangle ownBounds() const = 0;
    Rectangle parentBounds() const { return transform().bounds(ownBounds()); }

    /// From the own space to the parent's.
    const Matrix& transform() const;
    /// From the own space to another object's; null is the topmost ancestor's.
    Matrix transformTo(const DisplayObject* space) const;
    Point localToGlobal(const Point& point) const;
    Point globalToLocal(const Point& point) const;

    /// The object that a touch at this point (in the own space) hits, or null. Untouchable, hidden
    /// and masked-out parts are never hit.
    virtual DisplayObject* hitTest(const Point& point);

    // ---- The tree.

    Container* parent() const { return parent_; }
    /// The stage, or null while the object isn't on it.
    Stage* stage() const;
    DisplayObject* root() const;
    bool isInside(const DisplayObject* ancestor) const;
    void removeFromParent(bool dispose = false);

    /// Ends its use: children too, listeners leave, pooled objects go back to their pool. This
    /// isn't deletion, and repeating it does nothing.
    virtual void dispose();
    bool disposed() const { return disposed_; }

    // ---- Events.

    /// `handler` takes a `DisplayEvent&` (a `TouchEvent&` through `onTouch`) or nothing.
    template <class F>
    Slot on(DisplayEvent::Type type, Object* owner, F&& handler) {
        return signal(type).add(owner, std::forward<F>(handler));
    }
    template <class F>
    Slot onTouch(Object* owner, F handler) {
        return on(DisplayEvent::Type::Touch, owner,
                  [handler = std::move(handler)](DisplayEvent& event) {
                      handler(static_cast<TouchEvent&>(event));
                  });
    }
    void removeAllListeners();
    bool hasListeners(DisplayEvent::Type type) const;
    void dispatchEvent(DisplayEvent& event);
    void dispatch(DisplayEvent::Type type, bool bubbles = false, const Value& data = {});

    // ---- Drawing.

    /// Draws the object in its own space; place, alpha, mask and blend mode are set already.
    virtual void render(Painter& painter) = 0;
    /// Tells the stage that the picture has changed. The setters do it by themselves.
    void setRequiresRedraw();

    const PropertyTable* properties() const override;

protected:
    DisplayObject();
    ~DisplayObject() override;

    /// Something that `transform()` or the size depends on has changed.
    void placeChanged();

    void resetToDefaults();

private:
    friend class Container;
    friend class Painter;

    StoppableSignal<DisplayEvent&>& signal(DisplayEvent::Type type);
    virtual void setParent(Container* parent);

    double x_ = 0, y_ = 0;
    double pivotX_ = 0, pivotY_ = 0;
    double scaleX_ = 1, scaleY_ = 1;
    double rotation_ = 0;
    double alpha_ = 1;
    bool visible_ = true;
    bool touchable_ = true;
    bool disposed_ = false;
    BlendMode blendMode_ = BlendMode::Auto;
    mutable bool transformValid_ = false;
    mutable Matrix transform_;
    Container* parent_ = nullptr;
    Ref<DisplayObject> mask_;
    std::string name_;

    struct Listeners;
    std::unique_ptr<Listeners> listeners_;
};

/// Holds other objects, which are drawn in their order: the last one is on top.
class Container : public DisplayObject {
public:
    Container() = default;

    int numChildren() const { return static_cast<int>(children_.size()); }
    const std::vector<Ref<DisplayObject>>& children() const { return children_; }

    /// An object that has a parent leaves it first. One that is here already moves.
    void addChild(const Ref<DisplayObject>& child);
    void addChildAt(const Ref<DisplayObject>& child, int index);
    void removeChild(DisplayObject* child, bool dispose = false);
    void removeChildAt(int index, bool dispose = false);
    void removeChildren(bool dispose = false);

    DisplayObject* childAt(int index) const;
    /// The first direct child of that name, or null.
    DisplayObject* childByName(const std::string& name) const;
    /// Depth first, this object included.
    DisplayObject* findByName(const std::string& name);
    /// -1 when it is no direct child.
    int childIndex(const DisplayObject* child) const;
    void setChildIndex(DisplayObject* child, int index);
    bool contains(const DisplayObject* object) const { return object && object->isInside(this); }
    /// A stable sort: equal ones keep their order.
    void sortChildren(
        const std::function<bool(const DisplayObject&, const DisplayObject&)>& before);

    /// A touch on any child counts as a touch on the container itself.
    bool touchGroup() const { return touchGroup_; }
    void setTouchGroup(bool group) { touchGroup_ = group; }

    Rectangle ownBounds() const override;
    DisplayObject* hitTest(const Point& point) override;
    void render(Painter& painter) override;
    void dispose() override;

protected:
    /// Hooks for containers that arrange their children.
    virtual void childAdded(DisplayObject&) {}
    virtual void childRemoved(DisplayObject&) {}

private:
    std::vector<Ref<DisplayObject>> children_;
    bool touchGroup_ = false;
};
