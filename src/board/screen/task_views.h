#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "board/package.h"
#include "platform/display/display_object.h"

namespace match3 {
struct GameTaskAsset;
}

namespace view::games {

/// One goal in the panel. Its count doesn't follow the model, which is often a whole cascade ahead:
/// it changes when an animation says so.
class ITaskView : public virtual Object {
public:
    virtual const GameTaskAsset& taskAsset() const = 0;
    virtual DisplayObject& taskIcon() const = 0;
    /// What it shows as left to do.
    virtual double currentValue() const = 0;

    /// Takes so many off; a negative number adds. A goal that shows as done stays so.
    virtual void updateCountValue(int count) = 0;
    /// Shows what the model says, whatever it has counted so far.
    virtual void catchUp() = 0;
    /// Lets the icon pulse. If it does already, `onComplete` is called at once.
    virtual void signalizeByIcon(std::function<void()> onComplete) = 0;
};

/// The goals panel. The container gives it while the game screen is shown.
class ITaskViewList : public virtual Object {
public:
    /// The first goal about `id`, or null.
    virtual ITaskView* getTaskView(std::string_view id) const = 0;
    /// Whether the panel still shows something to do for the goal about `id`.
    bool wants(std::string_view id) const {
        const ITaskView* goal = getTaskView(id);
        return goal && goal->currentValue() > 0;
    }
    /// All goals show what the model says: for when a move couldn't be shown.
    virtual void catchUp() = 0;
    /// Above the whole screen.
    virtual Container& flyAnimationContainer() const = 0;

    /// The level is won: the goals make room for the coins that it brings.
    virtual void hideTasksView() = 0;
    virtual void updateEndGameCoinsCounter(int amount) = 0;
    virtual DisplayObject& endGameCoinsIconContaner() const = 0;
};

/// The way of a flight: one that arrives from the side, or one that arrives from above or below.
enum class CurveType : uint8_t { CONVEX, CONCAVE };

/// Something happened on the board that counts for a goal.
struct UpdateTaskViewParameters {
    std::string taskID;
    /// How much nearer it brings the goal.
    int count = 1;

    /// Something flies from a place of the stage to the goal's icon before the count changes.
    bool flyObject = false;
    Point flyGlobalStartPosition = {};
    /// What flies; it is hidden when it has landed. Without it, the goal's picture flies.
    Ref<DisplayObject> objectToFly = nullptr;
    /// Whether what flies takes the size of the icon on its way.
    bool scaleObject = false;
    CurveType curveType = CurveType::CONVEX;
    std::function<void()> preFly = nullptr;

    bool signalizeByIcon = true;
    /// The count has changed and the icon has pulsed. Never called in a level without that goal.
    std::function<void()> onComplete = nullptr;
};
using IUpdateTaskViewParameters = UpdateTaskViewParameters;

/// Where on the stage a coin sets off for the counter of a won level.
struct UpdateGameCompleteCoinsRewardParameters {
    Point flyGlobalStartPosition;
};
using IUpdateGameCompleteCoinsRewardParameters = UpdateGameCompleteCoinsRewardParameters;

// Flights run beside the animation queue and hold its release until they are counted.

class NtfRequestUpdateTaskView final : public Notice<const UpdateTaskViewParameters&> {};
class NtfGameCompleteCoinsRewardUpdateRequest final
    : public Notice<const UpdateGameCompleteCoinsRewardParameters&> {};

/// The panel asks who its goals are, and each answers.
class NtfRequestTaskView final : public Notice<> {};
class NtfResponseTaskView final : public Notice<ITaskView&> {};
/// A goal shows as done now.
class NtfTaskCompletedViewUpdated final : public Notice<ITaskView&> {};

}  // namespace view::games
