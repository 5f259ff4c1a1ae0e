#pragma once

#include <string>
#include <vector>

#include "player/model/inventory/inventory_item_asset.h"
#include "story/model/questTasks/task_of.h"
#include "utils/comparison/comporator.h"

// Tasks that care for the pet.

namespace model::questTasks {

class FeedAsset final : public QuestTaskAsset {
public:
    FeedAsset(assets::IAssetsContainer& container, XmlElement& element);

    bool wants(const inventory::FoodInventoryItemAsset& food) const;
    /// All that counts; empty when any food does.
    std::vector<Ref<inventory::FoodInventoryItemAsset>> foods() const;

    /// Only this food, or null.
    const Ref<inventory::FoodInventoryItemAsset> item;
    /// Without an item: only this taste, or null.
    inventory::FoodEffect* const effect;
    /// The pet gets hungry when the task begins, and wants just that.
    const bool forced;
    /// The player is also shown how to feed.
    const bool forcedHelper;
};

/// Feed the pet.
class FeedTask final : public TaskOf<FeedAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    void destroyListening() override;
    Helper createHelper() override;
    void makeHungry();

    std::vector<Ref<ISuspended>> cravings_;
};

/// Grant the pet's wishes, whatever they are.
class FulfillWishTask final : public TaskOf<> {
public:
    using TaskOf::TaskOf;
    Ref<text::ITextItem> taskText() const override;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
};

/// Have the pet asleep. It gets weary for that. A nap that it took while nobody looked counts, too:
/// it leaves the pet rested, with nothing to tire it again.
class PutToSleepTask final : public TaskOf<> {
public:
    using TaskOf::TaskOf;

private:
    void initPermListening() override;
    Helper createHelper() override;
};

class PropertyScaleAsset final : public QuestTaskAsset {
public:
    PropertyScaleAsset(assets::IAssetsContainer& container, XmlElement& element);

    const std::string scale;
    Comporator* const cmp;
    const double value;
};

/// Bring one of the player's scales to a value. Each update of the scale counts once.
class PropertyScaleTask final : public TaskOf<PropertyScaleAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
};

}  // namespace model::questTasks
