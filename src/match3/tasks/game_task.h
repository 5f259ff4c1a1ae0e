#pragma once

#include "match3/core/progress.h"
#include "match3/powerups/bonus_type.h"
#include "match3/tasks/game_task_asset.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"

namespace match3 {

class GameCell;
class LevelScope;

/// One goal of a running level. Kinds of goals count what the board reports and tell how far they
/// are; this is what they share. Each tells of "progressMaximum", "progressValue", "progress" and
/// "isCompleted".
class GameTask : public ObservableObject, public IInLevelProgress {
public:
    GameTask(const GameTaskAsset& asset, LevelScope& scope) : asset_(asset), scope_(scope) {}

    const GameTaskAsset& asset() const { return asset_; }

    /// What is left to do, and all there was.
    double progressValue() const { return value_; }
    double progressMaximum() const { return maximum_; }
    /// The share that is done. It goes over 1 when the last hit took more than was left; a goal
    /// without anything to do never gets anywhere.
    double progress() const { return maximum_ > 0 ? (maximum_ - value_) / maximum_ : 0; }
    /// The same with the layers that still cover a target.
    virtual double preciseProgress() const { return progress(); }
    bool isCompleted() const { return completed_; }

    /// Whether clearing that cell can bring the goal on.
    virtual bool canCellHelpTask(const GameCell&) const { return true; }

    /// Whether a booster would help now, and which one.
    virtual bool needPowerupAlert() const { return !completed_ && value_ == 1; }
    bool ignorePowerupAlert() const { return completed_; }
    virtual BonusType alertingPowerupType() const { return BonusType::HAMMER; }

    void saveProgress(ProgressWriter& out) const override;
    void loadProgress(ProgressReader& in) override;

    const PropertyTable* properties() const override;

protected:
    LevelScope& scope() const { return scope_; }

    void updateProgress(double value, double maximum);
    void complete();

private:
    GameTaskAsset asset_;
    LevelScope& scope_;
    double value_ = 0;
    double maximum_ = 0;
    bool completed_ = false;
};

using IGameTask = GameTask;

}  // namespace match3
