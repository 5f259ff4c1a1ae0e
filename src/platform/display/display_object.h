#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/properties.h"
#include "platform/core/signal.h"
#include "platform/display/display_event.h"
#include "platform/display/geometry.h"
#include "platform/display/layout_data.h"

class Container;
class Painter;
class Stage;

enum class BlendMode : uint8_t { Auto, Normal, Additive, None };

/// Everything that can be seen: it has a place in its parent's space, can be turned, stretched,
/// faded, masked and touched.
///
/// Its place is that of its pivot. A scale of 0 hides an object altogether: it isn't drawn, isn't
/// hit and takes no room. Alpha 0 only makes it invisible, touches still find it.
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
    void setPosition(double x, double y) {
        setX(x);
        setY(y);
    }
    void setPosition(const Point& place) { setPosition(place.x, place.y); }
    void setPivot(double x, double y);
    void setPivotX(double x) { setPivot(x, pivotY_); }
    void setPivotY(double y) { setPivot(pivotX_, y); }
    /// Puts the pivot at a share of the object's own size: (0.5, 0.5) is its centre.
    void alignPivot(double horizontal = 0.5, double vertical = 0.5);
    virtual void setScaleX(double scale);
    virtual void setScaleY(double scale);
    void setScale(double scale) {
        setScaleX(scale);
        setScaleY(scale);
    }
    void setRotation(double radians);
    /// Values above 1 are legal and show as 1.
    virtual void setAlpha(double alpha);
    virtual void setVisible(bool visible);
    virtual void setTouchable(bool touchable);
    void setBlendMode(BlendMode mode);
    /// By the word that layouts use: "auto", "normal", "add" or "none".
    std::string blendModeName() const;
    void setBlendModeName(const std::string& name);
    virtual void setName(const std::string& name);

    /// The size in the parent's space. Setting it stretches a plain object, a mirrored one stays
    /// mirrored; a control lays itself out anew instead.
    virtual double width() const { return parentBounds().width; }
    virtual double height() const { return parentBounds().height; }
    virtual void setWidth(double width);
    virtual void setHeight(double height);

    /// Shows the object only where the mask shows. A mask without a parent lies in the object's own
    /// space; one in the tree keeps its own place. An object that serves as a mask is neither drawn
    /// nor touched itself.
    DisplayObject* mask() const { return mask_.get(); }
    void setMask(Ref<DisplayObject> mask);
    bool isMask() const { return masked_ > 0; }
    /// Whether this object's mask counts pixel by pixel, as opaque as it is there. Other masks have
    /// hard edges and cost less.
    virtual bool hasPixelMask() const { return false; }

    /// Whether there is anything to draw; alpha apart.
    bool shown() const { return visible_ && scaleX_ != 0 && scaleY_ != 0 && masked_ == 0; }

    // ---- Spaces.

    /// The upright rectangle around the object, in the space of any object of the same tree. Null
    /// means the space of its topmost ancestor.
    virtual Rectangle bounds(const DisplayObject* space) const;
    /// The upright rectangle around the object in its parent's space.
    Rectangle parentBounds() const { return boundsUnder(transform()); }
    /// The rectangle around it in its own space. This is what subclasses measure.
    virtual Rectangle ownBounds() const = 0;

    /// From the own space to the parent's.
    const Matrix& transform() const {
        if (!transformValid_) updateTransform();
        return transform_;
    }
    /// From the own space to another object's; null is the topmost ancestor's.
    Matrix transformTo(const DisplayObject* space) const;
    /// Global is the space of the topmost ancestor: the stage's, for what is on it.
    Point localToGlobal(const Point& point) const { return transformTo(nullptr).apply(point); }
    Point globalToLocal(const Point& point) const {
        return transformTo(nullptr).inverted().apply(point);
    }

    /// The object that a touch at this point (in the own space) hits, or null. Untouchable, hidden
    /// and masked-out parts are never hit.
    virtual DisplayObject* hitTest(const Point& point);
    /// Whether the object's shape covers a point of the own space: a rectangle, unless a subclass
    /// knows better. Masks are asked too, touchable or not.
    virtual bool covers(const Point& point) const { return ownBounds().contains(point); }

    // ---- Layouts, which place objects and need to know their sizes.

    const LayoutData& layoutData() const;
    void setLayoutData(const LayoutData& data);
    /// The layout data, to be changed in part: `panel->changeLayoutData().bottom = 28`. The parent
    /// lays its children out anew before the next picture.
    LayoutData& changeLayoutData();
    bool includeInLayout() const { return !layoutData_ || layoutData_->included; }
    void setIncludeInLayout(bool included);
    /// Whether its neighbours make room for it. Masks and what is hidden by scale 0 need none.
    virtual bool takesRoom() const {
        return includeInLayout() && scaleX_ != 0 && scaleY_ != 0 && masked_ == 0;
    }

    /// Brings the sizes and places of all that is inside up to date. This happens by itself before
    /// each picture; who needs them earlier asks for it.
    virtual void validate();

    // ---- The tree.

    Container* parent() const { return parent_; }
    /// The stage, or null while the object isn't on it.
    Stage* stage() const { return stage_; }
    /// The topmost ancestor, or the object itself.
    DisplayObject* root();
    /// Whether the object is `ancestor` or lies somewhere inside it.
    bool isInside(const DisplayObject* ancestor) const;
    void removeFromParent(bool dispose = false);
    /// The object itself or the first one inside it of that name, parents before their children.
    virtual DisplayObject* findByName(const std::string& name);

    /// Ends the object's use: first that of its children, then its listeners leave. Pooled objects
    /// override it and go back to their pool. This isn't deletion, and repeating it does nothing.
    virtual void dispose();
    bool disposed() const { return disposed_; }

    // ---- Events.

    /// `handler` takes a `DisplayEvent&` or nothing.
    template <class F>
    Slot on(DisplayEvent::Type type, Object* owner, F&& handler) {
        return signal(type).add(owner, std::forward<F>(handler));
    }
    /// The same for events that are a class of their own:
    ///
    ///     object->on<TouchEvent>(this, [this](TouchEvent& event) { … });
    template <class E, class F>
    Slot on(Object* owner, F handler) {
        return on(E::TYPE, owner, [handler = std::move(handler)](DisplayEvent& event) mutable {
            handler(static_cast<E&>(event));
        });
    }
    void removeAllListeners();
    bool hasListeners(DisplayEvent::Type type) const;
    void dispatchEvent(DisplayEvent& event);
    void dispatch(DisplayEvent::Type type, bool bubbles = false, const Value& data = {});

    // ---- Drawing.

    /// Draws the object in its own space; place, alpha, mask and blend mode are set already.
    virtual void render(Painter& painter) = 0;

    /// Says that the picture has changed. The setters do it by themselves.
    void setRequiresRedraw() { ++changes_; }
    /// Counts what was changed on any object. One count serves all, because what is drawn may hang
    /// on things that are on no stage: masks, and sources of shadows.
    static uint64_t changes() { return changes_; }

    const PropertyTable* properties() const override;

protected:
    DisplayObject() = default;
    ~DisplayObject() override;

    void onDestroy() override;

    /// The upright rectangle around the object under a transform. Containers measure each child
    /// under it, so that turned ones aren't measured too large.
    virtual Rectangle boundsUnder(const Matrix& transform) const {
        return transform.bounds(ownBounds());
    }

    /// The size may have changed: the layout around the object learns of it, and so does who
    /// listens for `Resize`.
    void resized();

    /// Called when the object has come to a stage, before anybody is told.
    virtual void stageReached() {}

    /// Lays out the object itself. Tells whether there was anything to do.
    virtual bool settle() { return false; }

    /// Sets everything back to how a new object has it, for objects that come out of a pool.
    void resetToDefaults();

private:
    friend class Container;
    friend class Stage;

    using Objects = std::vector<DisplayObject*>;

    // For the property table. The layout data reads as a record of what is given.
    Value layoutDataValue() const;
    void setLayoutDataValue(const Value& value);

    void updateTransform() const;
    void placeChanged();
    bool maskCovers(const Point& point) const;

    DisplaySignal* findSignal(DisplayEvent::Type type) const;
    DisplaySignal& signal(DisplayEvent::Type type);
    void call(DisplayEvent& event);

    /// The object and all that is inside it.
    virtual void listSubtree(Objects& list) { list.push_back(this); }
    void reachStage(Stage& stage);
    void tellLeavingStage();

    // The members that are read for each drawing stand together.
    mutable Matrix transform_;
    double alpha_ = 1;
    double scaleX_ = 1, scaleY_ = 1;
    mutable bool transformValid_ = true;
    bool visible_ = true;
    BlendMode blendMode_ = BlendMode::Auto;
    bool touchable_ = true;
    uint16_t masked_ = 0;  // how many objects it serves as a mask
    bool disposed_ = false;
    bool toldOfStage_ = false;
    bool leaving_ = false;
    Ref<DisplayObject> mask_;

    double x_ = 0, y_ = 0;
    double pivotX_ = 0, pivotY_ = 0;
    double rotation_ = 0;
    Container* parent_ = nullptr;
    Stage* stage_ = nullptr;
    std::unique_ptr<LayoutData> layoutData_;
    std::vector<std::unique_ptr<DisplaySignal>> signals_;
    std::string name_;

    static inline uint64_t changes_ = 0;
};

/// Holds other objects, which are drawn in their order: the last one is on top.
class Container : public DisplayObject {
public:
    Container() = default;

    int numChildren() const { return static_cast<int>(children_.size()); }
    const std::vector<Ref<DisplayObject>>& children() const { return children_; }

    /// Puts the child on top. One that has a parent leaves it first; one that is here already
    /// moves.
    void addChild(const Ref<DisplayObject>& child) { addChildAt(child, numChildren()); }
    /// An index beyond the last child means on top.
    void addChildAt(const Ref<DisplayObject>& child, int index);
    /// Nothing happens when it is no direct child.
    void removeChild(DisplayObject* child, bool dispose = false);
    void removeChildAt(int index, bool dispose = false) { removeChild(childAt(index), dispose); }
    void removeChildren(bool dispose = false);

    /// An index outside the children is a `RangeError`.
    DisplayObject* childAt(int index) const;
    /// The first direct child of that name, or null.
    DisplayObject* childByName(const std::string& name) const;
    DisplayObject* findByName(const std::string& name) override;
    /// -1 when it is no direct child.
    int childIndex(const DisplayObject* child) const;
    /// The index counts once the child has left its old place; beyond the last means on top.
    void setChildIndex(DisplayObject* child, int index);
    bool contains(const DisplayObject* object) const { return object && object->isInside(this); }
    /// A stable sort: equal ones keep their order. Cheap, and no change, when they stand well
    /// already, so it can be asked for in each frame.
    void sortChildren(
        const std::function<bool(const DisplayObject&, const DisplayObject&)>& before);

    /// A touch on any child counts as a touch on the container itself.
    void setTouchGroup(bool group) { touchGroup_ = group; }

    Rectangle ownBounds() const override { return boundsUnder({}); }
    DisplayObject* hitTest(const Point& point) override;
    bool covers(const Point& point) const override;
    void render(Painter& painter) override;
    void dispose() override;

protected:
    ~Container() override;

    Rectangle boundsUnder(const Matrix& transform) const override;

    /// Where a point of the own space lies in a child's.
    virtual Point pointInChild(const DisplayObject& child, const Point& point) const {
        return child.transform().inverted().apply(point - shift_);
    }

    /// How far all children are moved without a change of their places: for what scrolls.
    const Point& shift() const { return shift_; }
    void setShift(const Point& shift);

    /// Hooks for containers that arrange their children.
    virtual void childAdded(DisplayObject&) {}
    virtual void childRemoved(DisplayObject&) {}
    virtual void childrenReordered() {}
    /// The size of a child, or where a layout shall put it, has changed.
    virtual void childResized(DisplayObject&) {}

private:
    friend class DisplayObject;

    void listSubtree(Objects& list) override;
    void detach(DisplayObject& child);

    std::vector<Ref<DisplayObject>> children_;
    Point shift_;
    bool touchGroup_ = false;
};
