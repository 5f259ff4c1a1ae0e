#pragma once

#include <functional>
#include <string>

#include "platform/display/clock.h"
#include "platform/display/display_object.h"
#include "utils/enum.h"
#include "utils/package.h"

namespace module::display::flyaway {

/// One thing's way through the air.
struct FlyAwayPath {
    /// What is moved, sized and faded. All its motions have it as their target, so that
    /// `Clock::removeTweens` stops them.
    DisplayObject* view;
    Clock* clock;
    /// Seconds until it is its turn.
    double delay = 0;
    /// Where the thing is shown and where it belongs, in the space of the view's parent. It asks
    /// for its target when it sets off: the panel may still be coming back.
    Rectangle start;
    std::function<Rectangle()> target;
    /// It begins to move; it has arrived.
    std::function<void()> onStart;
    std::function<void()> onComplete;
};

/// The manners of flying.
class FlyAwayPathProc final : public Enum<FlyAwayPathProc> {
public:
    static Constant STANDARD, FAST, COMMON_FROM_TRASH, FROM_FOODBOARD_TO_FOODBASKET,
        FROM_SCENE_TO_TRASH;

    using Procedure = void (*)(const FlyAwayPath&);
    FlyAwayPathProc(std::string name, Procedure procedure)
        : Enum(std::move(name)), applyPath(procedure) {}

    /// Puts the view over the thing at once, and sets it on its way.
    const Procedure applyPath;

private:
    static void standard(const FlyAwayPath& path);
    static void fast(const FlyAwayPath& path);
    static void commonFromTrash(const FlyAwayPath& path);
    static void fromFoodboardToFoodbasket(const FlyAwayPath& path);
    static void flyAwayFromSceneToTrash(const FlyAwayPath& path);
};
/// A bump, an arc, and it shrinks into its target.
inline FlyAwayPathProc::Constant FlyAwayPathProc::STANDARD = define("standard", &standard);
/// The same in half the time.
inline FlyAwayPathProc::Constant FlyAwayPathProc::FAST = define("fast", &fast);
/// A swarm: each starts when it likes and swells on a curve of its own.
inline FlyAwayPathProc::Constant FlyAwayPathProc::COMMON_FROM_TRASH =
    define("common_from_trash", &commonFromTrash);
/// It is lifted, and fades as it arrives.
inline FlyAwayPathProc::Constant FlyAwayPathProc::FROM_FOODBOARD_TO_FOODBASKET =
    define("from_foodboard_to_foodbasket", &fromFoodboardToFoodbasket);
/// Off at once and without a sound; it fades as it arrives.
inline FlyAwayPathProc::Constant FlyAwayPathProc::FROM_SCENE_TO_TRASH =
    define("from_scene_to_trash", &flyAwayFromSceneToTrash);

}  // namespace module::display::flyaway
