#include "level/model/gameLevels/level_scale.h"

#include <algorithm>
#include <cmath>

#include "level/model/gameLevels/game_levels.h"
#include "player/model/profile/property_scales.h"
#include "utils/errors.h"

namespace model::gameLevels {
namespace {

using profile::ICredit;
using profile::IProfilePropertyScale;
using profile::ITimeToReachValue;
using profile::ProfilePropertyScaleAsset;
using profile::PropertyScaleMode;

/// The level of the main sequence that the player is on: one past the last when all are won.
class LevelPropertyScale final : public profile::StoredScale {
public:
    LevelPropertyScale(Inject in, Ref<ProfilePropertyScaleAsset> asset)
        : StoredScale(in, std::move(asset)), levels_(in) {}

    double min() const override { return 1; }
    double max() const override { return levels_->mainSequence()->maxLevelIndex() + 1; }
    Ref<ICredit> takeCredit(int) override { throw NotImplementsError(); }

    PropertyScaleMode* mode() const override { return PropertyScaleMode::NONE; }
    double spendPerUnit() const override { return 0; }
    double restPerUnit() const override { return 0; }
    double nextUpdate() const override { return NAN; }
    Ref<ITimeToReachValue> timeToReachValue(double) override { throw NotImplementsError(); }

private:
    /// A player may have got further on a device with more levels, and keeps that.
    double accept(double stored) const override { return std::max(stored, min()); }

    Later<IGameLevels> levels_;
};

}  // namespace

Ref<IProfilePropertyScale> LevelScaleFactory::produce(const Ref<ProfilePropertyScaleAsset>& asset) {
    return injector_.create<LevelPropertyScale>(asset);
}

}  // namespace model::gameLevels
