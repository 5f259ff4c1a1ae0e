#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/display/display.h"

// What a player sees, and what his finger can reach.

/// Whether it is shown, with all that it lies in.
bool isSeen(const DisplayObject& object);

/// Whether a window has just opened or is on its way out: then it swallows all touches.
bool seesWindowMove(Stage& stage);

/// Where a finger lands on it: beside its middle. Nothing when it is hidden, covered by something
/// else or off the screen.
std::optional<Point> reach(const DisplayObject& object);

/// The same for something to find, which may lie behind other things of its scene.
std::optional<Point> reachFind(DisplayObject& find, const DisplayObject& scene);

/// How much of a picture of 1280 × 960 changes when it is taken away, in pixels.
int pixelsOf(Display& display, DisplayObject& object);
/// With fewer, a person doesn't see it.
constexpr int FEWEST_PIXELS = 1500;

/// What is seen inside an object, parents before their children, as long as `visit` says to go on
/// into them.
template <class Visit>
void lookThrough(DisplayObject& object, const Visit& visit) {
    if (!object.shown() || object.alpha() <= 0 || !visit(object)) return;
    auto* container = dynamic_cast<Container*>(&object);
    if (!container) return;
    for (const Ref<DisplayObject>& each : container->children()) lookThrough(*each, visit);
}

/// All things of one kind that are seen there.
template <class Thing>
std::vector<Thing*> lookFor(DisplayObject& where) {
    std::vector<Thing*> found;
    lookThrough(where, [&](DisplayObject& each) {
        if (auto* thing = dynamic_cast<Thing*>(&each)) found.push_back(thing);
        return true;
    });
    return found;
}

/// The first one of that name that is seen there, or null.
DisplayObject* lookFor(DisplayObject& where, const std::string& name);
