/*
 * Holds children in drawing order and keeps three things in step: the list, each child's
 * `parent_`, and the `stage_` of everything below. Adding first takes the child out of its old
 * parent, then links it and tells listeners; removing tells listeners first and unlinks last, in
 * `detach`. Listeners may move the same child again while they are told, so both paths look at its
 * state anew after each event. Drawing runs through the list forwards, hit tests backwards.
 */
#include <algorithm>

#include "platform/core/error.h"
#include "platform/display/display_object.h"
#include "platform/display/painter.h"

Container::~Container() {
    for (const Ref<DisplayObject>& each : children_) {
        // Children may live longer than the container when others hold them, and `parent_` is a
        // plain pointer that would be left dangling.
        if (each->parent_ == this) each->parent_ = nullptr;
    }
}

// ---- Children.

void Container::addChildAt(const Ref<DisplayObject>& child, int index) {
    if (!child) throw Error("Nothing to add to " + toString());
    if (isInside(child.get())) throw Error(toString() + " can't hold itself");
    if (child->parent_ == this) {
        // A child that is already here only changes its place, without any event.
        setChildIndex(child.get(), index);
        return;
    }
    Turn turn;
    const Ref<DisplayObject> added = child;  // the caller's may be the one in the old parent's list
    added->removeFromParent();
    if (added->parent_) return;  // somebody who was told of the removal took it

    // Worked out after the removal, whose listeners may have changed this list. Among four
    // children, -3 becomes 0 and 99 becomes 4.
    const size_t place = std::clamp<size_t>(std::max(index, 0), 0, children_.size());
    children_.insert(children_.begin() + static_cast<ptrdiff_t>(place), added);
    added->parent_ = this;
    added->setRequiresRedraw();
    childAdded(*added);
    added->dispatch(DisplayEvent::Type::Added, true);
    // A listener may have taken the child away again, or it may have reached the stage by now.
    if (added->parent_ == this && stage_ && !added->stage_) added->reachStage(*stage_);
}

void Container::removeChild(DisplayObject* child, bool dispose) {
    if (!child || child->parent_ != this) return;
    Turn turn;
    // The list may hold the last other `Ref`, and `detach` lets go of it while the child is still
    // needed below.
    const Ref<DisplayObject> removed = child;
    // A listener that hears of the removal may remove the child itself, or put it elsewhere. That
    // inner removal then does the whole work, and leaves nothing to do here.
    try {
        if (!child->leaving_) {
            // Marks a removal under way. A second call for the same child skips the event and goes
            // on to `detach`, which resets the mark, and so the outer call sees that it is done.
            child->leaving_ = true;
            child->dispatch(DisplayEvent::Type::Removed, true);
        }
        if (child->leaving_ && child->stage_) child->tellLeavingStage();
    } catch (...) {
        // A listener that throws doesn't stop the removal: the child is taken out before the error
        // goes on.
        if (child->leaving_) detach(*child);
        throw;
    }
    if (child->leaving_) detach(*child);
    // A child that a listener has put elsewhere is in use again and isn't disposed.
    if (dispose && !child->parent_) child->dispose();
}

void Container::detach(DisplayObject& child) {
    // Must come before `parent_` is reset, because `childIndex` answers -1 for a child of somebody
    // else.
    children_.erase(children_.begin() + childIndex(&child));
    child.parent_ = nullptr;
    child.leaving_ = false;
    if (child.stage_) {
        Objects gone;
        child.listSubtree(gone);
        for (DisplayObject* each : gone) each->stage_ = nullptr;
    }
    setRequiresRedraw();
    childRemoved(child);
}

void Container::removeChildren(bool dispose) {
    Turn turn;
    // Works on a copy, as each removal changes the list. Children that a listener has removed
    // meanwhile are skipped by `removeChild`.
    const std::vector<Ref<DisplayObject>> all = children_;
    for (auto each = all.rbegin(); each != all.rend(); ++each) removeChild(each->get(), dispose);
}

DisplayObject* Container::childAt(int index) const {
    if (index < 0 || index >= numChildren()) {
        throw RangeError("No child " + std::to_string(index) + " among " +
                         std::to_string(numChildren()) + " of " + toString());
    }
    return children_[static_cast<size_t>(index)].get();
}

DisplayObject* Container::childByName(const std::string& name) const {
    for (const Ref<DisplayObject>& each : children_) {
        if (each->name_ == name) return each.get();
    }
    return nullptr;
}

// Looks at itself first, then goes through each child's whole subtree before the next child;
// `childByName` sees direct children only.
DisplayObject* Container::findByName(const std::string& name) {
    if (name_ == name) return this;
    for (const Ref<DisplayObject>& each : children_) {
        if (DisplayObject* found = each->findByName(name)) return found;
    }
    return nullptr;
}

int Container::childIndex(const DisplayObject* child) const {
    if (!child || child->parent_ != this) return -1;
    const auto found = std::find(children_.begin(), children_.end(), child);
    return static_cast<int>(found - children_.begin());
}

void Container::setChildIndex(DisplayObject* child, int index) {
    const int from = childIndex(child);
    const int to = std::clamp(index, 0, numChildren() - 1);
    if (from < 0 || from == to) return;
    const auto begin = children_.begin();
    if (from < to) {
        // Shifts those in between by one place. From A B C D, moving 1 to 3 gives A C D B, and
        // moving 3 to 1 gives A D B C.
        std::rotate(begin + from, begin + from + 1, begin + to + 1);
    } else {
        std::rotate(begin + to, begin + from, begin + from + 1);
    }
    setRequiresRedraw();
    childrenReordered();
}

void Container::sortChildren(
    const std::function<bool(const DisplayObject&, const DisplayObject&)>& before) {
    const auto order = [&before](const Ref<DisplayObject>& a, const Ref<DisplayObject>& b) {
        return before(*a, *b);
    };
    // A list already in order costs no redraw and tells nobody.
    if (std::is_sorted(children_.begin(), children_.end(), order)) return;
    // Stable, so children that rank the same keep their order from one sort to the next.
    std::stable_sort(children_.begin(), children_.end(), order);
    setRequiresRedraw();
    childrenReordered();
}

void Container::listSubtree(Objects& list) {
    list.push_back(this);
    for (const Ref<DisplayObject>& each : children_) each->listSubtree(list);
}

void Container::dispose() {
    if (disposed()) return;
    // Pooled children leave for their pool while the others are still to come.
    const std::vector<Ref<DisplayObject>> all = children_;
    for (const Ref<DisplayObject>& each : all) each->dispose();
    DisplayObject::dispose();
}

// ---- What they cover.

Rectangle Container::boundsUnder(const Matrix& transform) const {
    // Without children that count, the result is an empty rectangle at the container's own origin.
    Rectangle result{transform.tx, transform.ty, 0, 0};
    // The shift applies to the children before the container's transform does, as in `render`.
    const Matrix inner = Matrix{1, 0, 0, 1, shift_.x, shift_.y}.then(transform);
    bool first = true;
    for (const Ref<DisplayObject>& each : children_) {
        if (each->scaleX_ == 0 || each->scaleY_ == 0 || each->isMask()) continue;
        const Rectangle bounds = each->boundsUnder(each->transform().then(inner));
        // The first child replaces the empty rectangle instead of joining it, or the origin would
        // stretch the bounds.
        result = first ? bounds : result.united(bounds);
        first = false;
    }
    return result;
}

DisplayObject* Container::hitTest(const Point& point) {
    if (!visible() || !touchable() || !maskCovers(point)) return nullptr;
    // The last child is drawn on top, so it is asked first.
    for (auto each = children_.rbegin(); each != children_.rend(); ++each) {
        DisplayObject& child = **each;
        if (!child.touchable_ || !child.shown()) continue;
        if (DisplayObject* hit = child.hitTest(pointInChild(child, point))) {
            // A touch group answers for its children, but only where one of them is hit.
            return touchGroup_ ? this : hit;
        }
    }
    return nullptr;
}

bool Container::covers(const Point& point) const {
    return std::any_of(children_.begin(), children_.end(), [&](const Ref<DisplayObject>& each) {
        return each->shown() && each->covers(pointInChild(*each, point));
    });
}

void Container::setShift(const Point& shift) {
    if (shift_ == shift) return;
    shift_ = shift;
    setRequiresRedraw();
}

void Container::render(Painter& painter) {
    const auto drawChildren = [&] {
        for (const Ref<DisplayObject>& each : children_) painter.draw(*each);
    };
    // Without a shift, the children are drawn directly, with no extra step in the painter.
    if (shift_ == Point()) {
        drawChildren();
    } else {
        painter.drawAt({1, 0, 0, 1, shift_.x, shift_.y}, 1, drawChildren);
    }
}
