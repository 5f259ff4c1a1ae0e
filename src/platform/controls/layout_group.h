#pragma once

#include "platform/controls/layout.h"

/// A container that has a size, and a layout that places its children. It is as large as its
/// content needs, unless it has a size of its own or its place stretches it.
///
/// It lays itself out anew before the next picture when a child comes, goes, or changes its size,
/// its scale or its `LayoutData`. That a child is moved, or that something changes inside of a
/// plain container, it doesn't notice. Its size is up to date whenever it is read.
///
/// Without a layout its children keep their places, and it reaches from (0, 0) to the farthest of
/// them. It never clips: children may lie outside, and are drawn and touched there. Only children
/// and skins are touched, never its empty room.
class LayoutGroup : public Container {
public:
    const Ref<Layout>& layout() const { return layout_; }
    void setLayout(Ref<Layout> layout);

    // ---- Its size. The width and the height count in the parent's units, all others in its own.

    /// `FREE` leaves the size to the content again.
    void setWidth(double width) override;
    void setHeight(double height) override;
    double explicitWidth() const { return own_.explicitWidth; }
    double explicitHeight() const { return own_.explicitHeight; }
    /// The limits for the size that the content asks for.
    double minWidth() const { return own_.minWidth; }
    double minHeight() const { return own_.minHeight; }
    double maxWidth() const { return own_.maxWidth; }
    double maxHeight() const { return own_.maxHeight; }
    void setMinWidth(double width) { change(own_.minWidth, width); }
    void setMinHeight(double height) { change(own_.minHeight, height); }
    void setMaxWidth(double width) { change(own_.maxWidth, width); }
    void setMaxHeight(double height) { change(own_.maxHeight, height); }
    /// The size that the parent's layout gives this group. It goes before all others; `FREE` gives
    /// none.
    void stretch(double width, double height);
    Rectangle ownBounds() const override;

    // ---- Its skins: stretched to its size, drawn under the children, and no children themselves.
    // ---- A touch on a skin is one on the group.

    DisplayObject* backgroundSkin() const { return backgroundSkin_.get(); }
    void setBackgroundSkin(Ref<DisplayObject> skin);
    /// Shown instead of the background skin while the group is disabled.
    DisplayObject* disabledSkin() const { return disabledSkin_.get(); }
    void setDisabledSkin(Ref<DisplayObject> skin);

    /// Neither a disabled group nor anything inside takes touches.
    bool enabled() const { return enabled_; }
    virtual void setEnabled(bool enabled);
    /// Whether the group takes touches. A subclass may have further reasons not to.
    virtual bool takesTouches() const { return enabled_; }

    /// Asks for a new layout, after a change that the group doesn't notice.
    void invalidate();

    bool covers(const Point& point) const override;
    DisplayObject* hitTest(const Point& point) override;
    void render(Painter& painter) override;
    void dispose() override;
    const PropertyTable* properties() const override;

protected:
    /// Those of its children that take room.
    Layout::Items items() const;
    /// Places what is inside and says how large that makes the group.
    virtual Layout::Result arrange(const ViewPort& port);
    /// Called when the group has its size and its children have their places.
    virtual void arranged() {}
    /// Draws what lies on the skin.
    virtual void renderContent(Painter& painter) { Container::render(painter); }

    Rectangle boundsUnder(const Matrix& transform) const override;
    bool settle() override;
    void stageReached() override;
    void childAdded(DisplayObject&) override { contentChanged(); }
    void childRemoved(DisplayObject& child) override;
    void childrenReordered() override { contentChanged(); }
    void childResized(DisplayObject&) override { contentChanged(); }

private:
    void change(double& member, double value);
    void contentChanged();
    DisplayObject* skin() const;

    Ref<Layout> layout_;
    Slot layoutChanges_;
    ViewPort own_;
    double stretchedWidth_ = ViewPort::FREE;
    double stretchedHeight_ = ViewPort::FREE;
    double width_ = 0;
    double height_ = 0;
    bool valid_ = false;
    bool arranging_ = false;
    bool enabled_ = true;
    Ref<DisplayObject> backgroundSkin_;
    Ref<DisplayObject> disabledSkin_;
};
