#pragma once

#include "match3/core/progress.h"
#include "match3/creators/prestep_complete_game_object_creator.h"
#include "match3/energy/energy_asset.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"

namespace match3 {

class DestroyPlan;

/// The energy that the destruction of a plan sets free. Of each kind the first object counts once
/// and every further one twice.
int releasedEnergy(DestroyPlan& plan, const EnergyAsset& energy);

/// Gathers the energy that bombs set free. Each full measure turns an item of the stable board into
/// a blender. Tells of "totalUnitsCount".
class EnergyAccumulator final : public IPrestepCompleteGameObjectCreator,
                                public ObservableObject,
                                public IInLevelProgress {
public:
    explicit EnergyAccumulator(LevelScope& scope) : scope_(scope) {}
    void init() override;

    /// How much energy makes one blender.
    int unitsCountToCreateComponent() const;
    /// What is stored at present.
    int totalUnitsCount() const { return units_; }
    /// What it makes.
    GameComponentType componentType() const { return GameComponentType::BLENDER; }
    const std::string& componentId() const;

    GameObjectCreatorType creatorType() const override {
        return GameObjectCreatorType::ENERGY_ACCUMULATOR;
    }
    bool multipleCheck() const override { return true; }
    void checkGameObjectsToCreate() override;

    void saveProgress(ProgressWriter& out) const override;
    void loadProgress(ProgressReader& in) override;

    const PropertyTable* properties() const override;

private:
    void add(int units);

    LevelScope& scope_;
    int units_ = 0;
    /// The level is won: no more energy comes in.
    bool full_ = false;
};

using IEnergyAccumulator = EnergyAccumulator;

}  // namespace match3
