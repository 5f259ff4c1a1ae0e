#pragma once

#include <array>
#include <set>
#include <string>

#include "home/model/locationExoFruits/exo_fruits.h"
#include "player/model/flags/flags.h"
#include "player/model/inventory/inventory.h"
#include "player/model/profile/property_scale.h"
#include "services/model/features/directional_feature.h"

// The pet's body, as the profile keeps it.

namespace model::profile {

using inventory::FoodEffect;
using inventory::FoodInventoryItemAsset;

/// A meal fills the pet, and lowers its liking for that taste.
class ApplyFoodEffect final : public Command {
public:
    explicit ApplyFoodEffect(Inject in);
    void execute() override;

private:
    Ref<IProfilePropertyScale> fed_;
    Ref<IProfilePropertyScale> factor_;
};

/// How much the pet likes each taste.
struct FoodFactor {
    FoodEffect* taste;
    Ref<IProfilePropertyScale> scale;
};
using FoodFactors = std::array<FoodFactor, 3>;

/// What one taste loses, the other two gain, so that together they stay at 100.
class StomachBalance final : public Mediator {
public:
    explicit StomachBalance(Inject in);
    void init() override;

private:
    void balance(const IProfilePropertyScale& changed, IProfilePropertyScale& a,
                 IProfilePropertyScale& b);

    const FoodFactors factors_;
    bool balancing_ = false;
};

/// How the pet answers a food.
class FoodPreferenceType final : public Enum<FoodPreferenceType> {
public:
    static Constant LOVE, NEUTRAL, HATE;
    using Enum::Enum;
};
inline FoodPreferenceType::Constant FoodPreferenceType::LOVE = define("love", 0);
inline FoodPreferenceType::Constant FoodPreferenceType::NEUTRAL = define("neutral", 1);
inline FoodPreferenceType::Constant FoodPreferenceType::HATE = define("hate", 2);

/// What the pet would like to eat. Tells of "preferredFood" and "preferredFoodItem".
class FoodPreferences final : public ObservableObject {
public:
    using Food = inventory::InventoryItemAsset;

    explicit FoodPreferences(Inject in);
    void init() override;

    /// The taste that it likes best; of equals, normal before sweet before vegan.
    FoodEffect* preferredFood() const;
    /// The food that the pet wants now. It chooses anew whenever it gets hungry, mostly an
    /// expensive one.
    const Ref<Food>& preferredFoodItem() const { return preferredFoodItem_; }
    FoodPreferenceType* preferredFoodPower(const Food& food) const;

    /// A quest makes it want this, even if that is still locked.
    Ref<ISuspended> addToPreferences(const Food& food);
    bool isPreferred(const Food& food) const { return forced_.contains(food.name()); }

    const PropertyTable* properties() const override;

private:
    void followTaste();
    void chooseAnew();
    Ref<Food> choose() const;
    double weightOf(const Food& food) const;

    const FoodFactors factors_;
    Ref<flags::IFlag> hungry_;
    Ref<flags::IFlag> full_;
    Ref<inventory::IInventory> inventory_;
    Ref<locationExoFruits::IExoFruitsFacade> fruits_;

    FoodEffect* mostPreferrable_ = nullptr;
    Ref<Food> preferredFoodItem_;
    /// The names of foods that quests make the pet want, once for each quest.
    std::multiset<std::string> forced_;
};
using IFoodPreferences = FoodPreferences;

/// A way to care for the pet. As a rule it is open while the pet has the need and the story has
/// shown how.
class CareFeature : public features::DirectionalFeature {
protected:
    CareFeature(Inject in, const std::string& need, const std::string& goal);

private:
    Ref<ITrigger> createDefaultRule() final { return allTrue(need_, shown_); }

    Ref<ITrigger> need_;
    Ref<ITrigger> shown_;
};

class FeedingEnabledFeature final : public CareFeature {
public:
    explicit FeedingEnabledFeature(Inject in)
        : CareFeature(in, "character_hungry", "character_feeding_enabled") {}
};
using IFeedingEnabledFeature = FeedingEnabledFeature;

class SleepEnabledFeature final : public CareFeature {
public:
    explicit SleepEnabledFeature(Inject in)
        : CareFeature(in, "character_weary", "character_sleeping_enabled") {}
};
using ISleepEnabledFeature = SleepEnabledFeature;

}  // namespace model::profile
