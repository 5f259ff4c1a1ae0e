#pragma once

#include <memory>
#include <vector>

#include "match3/tasks/game_task.h"

namespace match3 {

/// The goals of a level, in the order of its file. Tells of "isCompleted".
class GameTasksList final : public ObservableObject {
public:
    explicit GameTasksList(LevelScope& scope) : scope_(scope) {}
    /// Makes the goals; each reads the board at once.
    void init() override;

    const std::vector<Ref<GameTask>>& tasks() const { return tasks_; }

    /// The mean of the goals, each at most 1; 0 without goals.
    double progress() const;
    double preciseProgress() const;
    /// Whether all goals are reached. A level without goals never is.
    bool isCompleted() const;
    /// Whether the first goal about `id` is still open, or is there at all.
    bool containsTaskWithId(std::string_view id, bool onlyOpen = true) const;
    /// The bot went back to a position in which the goals were still open.
    void reset() { completed_ = false; }

    const PropertyTable* properties() const override;

protected:
    void onDestroy() override;

private:
    LevelScope& scope_;
    std::vector<Ref<GameTask>> tasks_;
    bool completed_ = false;
};

using IGameTasksList = GameTasksList;

}  // namespace match3
