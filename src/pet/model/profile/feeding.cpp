/*
 * Decides what the pet likes to eat and what a meal does to it. Three scales hold its liking for
 * normal, sweet and vegan food. A meal lowers the one of its own kind, StomachBalance shifts the
 * other two to match, and FoodPreferences follows the highest and chooses the dish to wish for.
 * These classes don't call each other; they meet through the scales and their change signals.
 */
#include "pet/model/profile/feeding.h"

#include <algorithm>
#include <cmath>

#include "services/model/questsGoals/quest_goal.h"
#include "utils/collections/random_wheel.h"
#include "utils/workflow/finally.h"

namespace model::profile {
namespace {

constexpr double LIKING_LOST_BY_A_MEAL = 20;
constexpr double ALL_LIKINGS = 100;

FoodFactors foodFactors(const Inject& in) {
    const auto factor = [&](FoodEffect* taste) {
        return FoodFactor{taste, in.named(taste->factorScaleName()).get<IProfilePropertyScale>()};
    };
    return {factor(FoodEffect::NORMAL), factor(FoodEffect::SWEET), factor(FoodEffect::VEGAN)};
}

}  // namespace

// ---- Eating.

ApplyFoodEffect::ApplyFoodEffect(Inject in)
    : fed_(in.named("fed")),
      factor_(in.named(in.get<FoodInventoryItemAsset>()->foodEffect()->factorScaleName())) {}

void ApplyFoodEffect::execute() {
    fed_->setValue(fed_->max());
    factor_->setValue(factor_->value() - LIKING_LOST_BY_A_MEAL);
}

StomachBalance::StomachBalance(Inject in) : factors_(foodFactors(in)) {}

void StomachBalance::init() {
    for (size_t i = 0; i < factors_.size(); ++i) {
        factors_[i].scale->propertyChangedSignal().add(this, [this, i] {
            // The remainder wraps round the three scales: for i = 1 the others are 2 and 0.
            balance(*factors_[i].scale, *factors_[(i + 1) % 3].scale, *factors_[(i + 2) % 3].scale);
        });
    }
}

// Shares what the changed scale leaves between the other two, in the proportion they had. With
// minimums of 0, if one drops to 30 while the others are 30 and 20, the rest is 70 and they become
// 42 and 28.
void StomachBalance::balance(const IProfilePropertyScale& changed, IProfilePropertyScale& a,
                             IProfilePropertyScale& b) {
    // Setting the other two brings their own signals back here; without this guard each would
    // start another round.
    if (std::exchange(balancing_, true)) return;
    const Finally done([this] { balancing_ = false; });
    const double rest = ALL_LIKINGS + a.min() + b.min() - changed.value();
    const double others = a.value() + b.value();
    // Two likings of zero have no proportion, and dividing by their sum would give NaN, so each
    // gets half.
    const double shareOfA = others == 0 ? 0.5 : a.value() / others;
    a.setValue(rest * shareOfA);
    b.setValue(rest * (1 - shareOfA));
}

// ---- Wanting.

FoodPreferences::FoodPreferences(Inject in)
    : factors_(foodFactors(in)),
      hungry_(in.named("character_hungry")),
      full_(in.named("character_full_of_food")),
      inventory_(in),
      fruits_(in.optional()) {}

void FoodPreferences::init() {
    followTaste();
    for (const FoodFactor& each : factors_) {
        each.scale->propertyChangedSignal().add(this, [this] { followTaste(); });
    }
    hungry_->triggerSignal().add(this, [this] {
        // Each new hunger draws a dish again, even if the favourite kind is the same.
        if (hungry_->triggerValue()) chooseAnew();
    });
}

FoodEffect* FoodPreferences::preferredFood() const {
    // Among equal likings the first wins, so normal comes before sweet, and sweet before vegan.
    return std::ranges::max_element(factors_, {},
                                    [](const FoodFactor& each) { return each.scale->value(); })
        ->taste;
}

void FoodPreferences::followTaste() {
    FoodEffect* taste = preferredFood();
    // The scales change more often than the favourite does; the dish is only drawn again when
    // another kind comes out on top.
    if (std::exchange(mostPreferrable_, taste) == taste) return;
    notify("preferredFood", taste);
    chooseAnew();
}

FoodPreferenceType* FoodPreferences::preferredFoodPower(const Food& food) const {
    if (full_->triggerValue()) return FoodPreferenceType::HATE;
    // Compared by address, so the caller has to pass the asset itself and not a copy.
    return &food == preferredFoodItem_.get() ? FoodPreferenceType::LOVE
                                             : FoodPreferenceType::NEUTRAL;
}

Ref<ISuspended> FoodPreferences::addToPreferences(const Food& food) {
    const auto entry = forced_.insert(food.name());
    chooseAnew();
    // The handle takes back just its own entry and keeps this object alive until then. The dish
    // chosen meanwhile stays until the next choice.
    return make<SuspendedWithCallback>([self = Ref(this), entry] { self->forced_.erase(entry); });
}

void FoodPreferences::chooseAnew() {
    preferredFoodItem_ = choose();
    notify("preferredFoodItem", preferredFoodItem_);
}

Ref<FoodPreferences::Food> FoodPreferences::choose() const {
    const auto all = inventory_->listByCategory(inventory::InventoryCategory::FOOD);
    std::vector<Ref<Food>> open;
    for (const Ref<inventory::IInventoryItem>& each : all) {
        // Asked before the lock, so a preferred dish is taken even while it is locked.
        if (isPreferred(*each->asset())) return each->asset();
        if (!each->locked()) open.push_back(each->asset());
    }
    if (open.empty()) return all.empty() ? nullptr : all.front()->asset();
    const RandomWheel<Ref<Food>> wheel(
        open, [this](const Ref<Food>& food, size_t) { return weightOf(*food); });
    const Ref<Food> drawn = wheel.takeObject();
    // If all weights are zero the wheel may draw nothing, and the first open dish is taken.
    return drawn ? drawn : open.front();
}

double FoodPreferences::weightOf(const Food& food) const {
    const auto tree = fruits_ ? fruits_->getFruitsLocations(food) : nullptr;
    if ((tree && tree->fruitsCount() == 0) || !food.price()->sellable()) return 0;
    // The cube favours dear dishes strongly: one for 20 weighs eight times as much as one for 10.
    return std::pow(food.price()->amount(), 3);
}

const PropertyTable* FoodPreferences::properties() const {
    static const PropertyTable table =
        PropertyTable()
            .add<&FoodPreferences::preferredFood>("preferredFood")
            .add<&FoodPreferences::preferredFoodItem>("preferredFoodItem");
    return &table;
}

CareFeature::CareFeature(Inject in, const std::string& need, const std::string& goal)
    : need_(in.named(need).get<flags::IFlag>()),
      shown_(in.named(goal).get<questsGoals::IQuestGoal>()->completed()) {}

}  // namespace model::profile
