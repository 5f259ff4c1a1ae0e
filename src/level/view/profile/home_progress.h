#pragma once

#include "platform/core/context.h"
#include "screens/view/effects/presentation.h"
#include "utils/binding/value_change.h"

namespace assets {
class ITextField;
class LabeledLayoutGroup;
}  // namespace assets
namespace model::gameLevels {
class GameLevels;
}
namespace model::profile {
class LumCoinsReward;
}

// What the home screen shows of the player's way.

namespace view {

class RewardZoom;

/// Has the play button.
class ILevelView : public virtual Object {
public:
    virtual assets::ITextField* level() const = 0;
    /// Its children are "normal" and "hard".
    virtual assets::LabeledLayoutGroup* levelFace() const = 0;
};

/// Shows which level comes next, and whether it is a hard one.
class ProfileLevelMediator final : public Mediator {
public:
    explicit ProfileLevelMediator(Inject in);
    void init() override;

private:
    Ref<ILevelView> view_;
    Ref<model::gameLevels::GameLevels> levels_;
};

class ICoinsRewardHintView : public virtual Object {
public:
    virtual DisplayObject* coinsRewardHint() const = 0;
    /// Zooms about its pivot, with the text inside.
    virtual DisplayObject* coinsRewardTextContainer() const = 0;
    virtual assets::ITextField* coinsRewardText() const = 0;
};

/// When the story raises what every level pays, a sign comes down, turns the old number into the
/// new one, and leaves again.
class GameCompleteCoinsHintMediator final : public Mediator {
public:
    explicit GameCompleteCoinsHintMediator(Inject in);
    void init() override;

private:
    void show(const ValueChange& change);
    void zoomOldSumOff();
    void zoomNewSumOn();

    Ref<ICoinsRewardHintView> view_;
    Ref<model::profile::LumCoinsReward> reward_;
    Ref<IActiveClock> clock_;

    IPresentation* presentation_ = nullptr;
    RewardZoom* zoomOff_ = nullptr;
    RewardZoom* zoomOn_ = nullptr;
    int sum_ = 0;
};

}  // namespace view
