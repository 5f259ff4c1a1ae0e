#include "sight.h"

#include <algorithm>
#include <cstring>

#include "screens/view/windows/window_layout.h"

namespace {

/// Fingers don't hit the middle. Where they land, as shares of what they aim at; the later ones are
/// for things of which only a part shows.
constexpr Point AIMS[] = {{0.38, 0.4}, {0.6, 0.65}, {0.15, 0.5}, {0.85, 0.5}, {0.5, 0.5}};

/// The first aim on the screen where a touch meets the right thing.
template <class IsRight>
std::optional<Point> aimAt(const DisplayObject& object, const IsRight& isRight) {
    if (!isSeen(object)) return {};
    Stage& stage = *object.stage();
    const Rectangle box = object.bounds(&stage);
    for (const Point& aim : AIMS) {
        const Point place{box.x + box.width * aim.x, box.y + box.height * aim.y};
        if (stage.ownBounds().contains(place) && isRight(*stage.hitTest(place), place))
            return place;
    }
    return {};
}

}  // namespace

std::optional<Point> reach(const DisplayObject& object) {
    return aimAt(object, [&](const DisplayObject& hit, const Point&) {
        if (hit.isInside(&object)) return true;
        // A touch on a group is one on its children. One on the frame of a window is one beside it.
        return object.isInside(&hit) && &hit != object.stage() &&
               !dynamic_cast<const view::WindowLayout*>(&hit);
    });
}

std::optional<Point> reachFind(DisplayObject& find, const DisplayObject& scene) {
    return aimAt(find, [&](const DisplayObject& hit, const Point& place) {
        return hit.isInside(&scene) && find.hitTest(find.globalToLocal(place));
    });
}

int pixelsOf(Display& display, DisplayObject& object) {
    const Picture with = display.screenshot();
    const bool shown = object.visible();
    object.setVisible(false);
    const Picture without = display.screenshot();
    object.setVisible(shown);

    int changed = 0;
    for (size_t i = 0; i < with.pixels.size(); i += 4) {
        changed += std::memcmp(&with.pixels[i], &without.pixels[i], 4) != 0 ? 1 : 0;
    }
    return int(changed * 1280.0 * 960 / (double(with.width) * with.height));
}

bool seesWindowMove(Stage& stage) {
    return std::ranges::any_of(lookFor<view::WindowLayout>(stage), [](view::WindowLayout* frame) {
        view::IWindow& window = *frame->window();
        const bool leaves = !window.windowResult().value().isNone();
        return window.windowRoot()->touchable() && (frame->isNew() || leaves);
    });
}

DisplayObject* lookFor(DisplayObject& where, const std::string& name) {
    DisplayObject* found = nullptr;
    lookThrough(where, [&](DisplayObject& each) {
        if (!found && each.name() == name) found = &each;
        return !found;
    });
    return found;
}

bool isSeen(const DisplayObject& object) {
    if (!object.stage()) return false;
    for (const DisplayObject* each = &object; each; each = each->parent()) {
        if (!each->shown() || each->alpha() <= 0) return false;
    }
    return true;
}
