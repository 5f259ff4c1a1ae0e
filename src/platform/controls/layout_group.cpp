/*
 * Keeps the size of a container and the places of its children in step with what they depend on.
 * Changes of size, children or layout only mark the group invalid and queue it on the stage;
 * settle then does the work once, however many changes came before. It builds a ViewPort from the
 * group's own and stretched sizes, lets arrange place the children, fits the skins and calls
 * arranged. Reading ownBounds settles an invalid group at once, so a size can be read right after
 * a change.
 */
#include "platform/controls/layout_group.h"

#include <cmath>

#include "platform/display/painter.h"
#include "platform/display/stage.h"

namespace {

/// Whether two sizes are equal. `FREE` equals `FREE`, though it is no number.
bool same(double a, double b) {
    return a == b || (std::isnan(a) && std::isnan(b));
}

}  // namespace

void LayoutGroup::setLayout(Ref<Layout> layout) {
    if (layout_ == layout) return;
    layoutChanges_.remove();
    layout_ = std::move(layout);
    if (layout_) layoutChanges_ = layout_->changed.add(this, [this] { invalidate(); });
    // Children that the last layout has stretched get their own size back.
    for (const Ref<DisplayObject>& each : children())
        ::stretch(*each, ViewPort::FREE, ViewPort::FREE);
    invalidate();
}

// ---- Size.

void LayoutGroup::change(double& member, double value) {
    // A plain == would call FREE different from FREE, and each repeated stretch with FREE would
    // ask for a new layout.
    if (same(member, value)) return;
    member = value;
    invalidate();
}

void LayoutGroup::setWidth(double width) {
    // A scale of 0 goes back to 1, since dividing by it gives infinity or NaN, and NaN reads as
    // FREE. A width of 200 at a scaleX of -2 is kept as 100.
    if (scaleX() == 0) setScaleX(1);
    change(own_.explicitWidth, width / std::abs(scaleX()));
}

void LayoutGroup::setHeight(double height) {
    if (scaleY() == 0) setScaleY(1);
    change(own_.explicitHeight, height / std::abs(scaleY()));
}

void LayoutGroup::stretch(double width, double height) {
    // Kept apart from own_, so that the explicit size counts again once a stretch with FREE ends
    // this one.
    change(stretchedWidth_, width / std::abs(scaleX()));
    change(stretchedHeight_, height / std::abs(scaleY()));
}

Rectangle LayoutGroup::ownBounds() const {
    if (!valid_) const_cast<LayoutGroup*>(this)->settle();
    return {0, 0, width_, height_};
}

Rectangle LayoutGroup::boundsUnder(const Matrix& transform) const {
    return transform.bounds(ownBounds());
}

// ---- Layout.

void LayoutGroup::invalidate() {
    // An invalid group is queued already, or it is off the stage and stageReached queues it later.
    // A new group starts out invalid.
    if (!valid_) return;
    valid_ = false;
    if (stage()) stage()->validateLater(*this);
}

void LayoutGroup::stageReached() {
    if (!valid_) stage()->validateLater(*this);
}

void LayoutGroup::contentChanged() {
    // What the layout itself does to the children asks for no new layout.
    if (!arranging_) invalidate();
}

void LayoutGroup::childRemoved(DisplayObject& child) {
    ::stretch(child, ViewPort::FREE, ViewPort::FREE);
    contentChanged();
}

Layout::Items LayoutGroup::items() const {
    Layout::Items result;
    result.reserve(children().size());
    for (const Ref<DisplayObject>& each : children()) {
        if (each->takesRoom()) result.push_back(each.get());
    }
    return result;
}

Layout::Result LayoutGroup::arrange(const ViewPort& port) {
    const Layout::Items all = items();
    if (layout_) return layout_->layout(all, port);
    // Both start at 0, so a child that ends left of or above the origin adds nothing. Children
    // from 10 to 60 and from 40 to 90 give a width of 90.
    double width = 0, height = 0;
    for (const DisplayObject* each : all) {
        const Rectangle place = each->parentBounds();
        width = std::max(width, place.right());
        height = std::max(height, place.bottom());
    }
    return {port.widthFor(width), port.heightFor(height), width, height};
}

bool LayoutGroup::settle() {
    if (valid_ || arranging_) return false;
    Turn turn;
    // Set before the work, so that an invalidate during it isn't overwritten and leaves the group
    // due for another layout.
    valid_ = true;
    const Point before{width_, height_};
    {
        struct Arranging {
            bool& flag;
            explicit Arranging(bool& member) : flag(member) { flag = true; }
            // Runs when arrange throws, too. With the flag left set, settle and contentChanged
            // would do nothing from then on.
            ~Arranging() { flag = false; }
        } arranging(arranging_);
        ViewPort port = own_;
        if (!std::isnan(stretchedWidth_)) port.explicitWidth = stretchedWidth_;
        if (!std::isnan(stretchedHeight_)) port.explicitHeight = stretchedHeight_;
        const Layout::Result result = arrange(port);
        width_ = result.viewPortWidth;
        height_ = result.viewPortHeight;
        // Both skins get the size, even the one that isn't shown, so setEnabled needs a redraw but
        // no new layout.
        for (DisplayObject* each : {backgroundSkin_.get(), disabledSkin_.get()}) {
            if (!each) continue;
            each->setWidth(width_);
            each->setHeight(height_);
        }
        arranged();
    }
    // By now arranging_ is false again, so a child that changes because of resized asks for a new
    // layout as usual.
    if (before != Point{width_, height_}) {
        setRequiresRedraw();
        resized();
    }
    return true;
}

// ---- Skins.

void LayoutGroup::setBackgroundSkin(Ref<DisplayObject> skin) {
    backgroundSkin_ = std::move(skin);
    setRequiresRedraw();
    invalidate();
}

void LayoutGroup::setDisabledSkin(Ref<DisplayObject> skin) {
    disabledSkin_ = std::move(skin);
    setRequiresRedraw();
    invalidate();
}

DisplayObject* LayoutGroup::skin() const {
    // A disabled group without a disabled skin keeps its background skin.
    return enabled_ || !disabledSkin_ ? backgroundSkin_.get() : disabledSkin_.get();
}

void LayoutGroup::setEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    enabled_ = enabled;
    setRequiresRedraw();
}

bool LayoutGroup::covers(const Point& point) const {
    const DisplayObject* shown = skin();
    return Container::covers(point) || (shown && shown->shown() && ownBounds().contains(point));
}

DisplayObject* LayoutGroup::hitTest(const Point& point) {
    if (!takesTouches()) return nullptr;
    DisplayObject* hit = Container::hitTest(point);
    // Children go first and are hit outside of the bounds, too; the skin counts only within them.
    if (hit || !skin() || !skin()->visible() || !ownBounds().contains(point)) return hit;
    return DisplayObject::hitTest(point);
}

void LayoutGroup::render(Painter& painter) {
    if (DisplayObject* shown = skin()) painter.draw(*shown);
    renderContent(painter);
}

// ---- The end.

void LayoutGroup::dispose() {
    if (disposed()) return;
    // The skins are no children, so Container::dispose doesn't reach them.
    if (backgroundSkin_) backgroundSkin_->dispose();
    if (disabledSkin_) disabledSkin_->dispose();
    Container::dispose();
}

// ---- By name.

const PropertyTable* LayoutGroup::properties() const {
    using T = LayoutGroup;
    static const PropertyTable table =
        PropertyTable(Container::properties())
            .add<&T::layout, &T::setLayout>("layout")
            .add<&T::minWidth, &T::setMinWidth>("minWidth")
            .add<&T::minHeight, &T::setMinHeight>("minHeight")
            .add<&T::maxWidth, &T::setMaxWidth>("maxWidth")
            .add<&T::maxHeight, &T::setMaxHeight>("maxHeight")
            .add<&T::backgroundSkin, &T::setBackgroundSkin>("backgroundSkin")
            .add<&T::disabledSkin, &T::setDisabledSkin>("disabledSkin")
            .add<&T::enabled, &T::setEnabled>("enabled");
    return &table;
}
