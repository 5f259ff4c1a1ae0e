#pragma once

#include <vector>

#include "player/model/inventory/inventory_item_asset.h"
#include "story/model/questTasks/drop_target.h"
#include "story/model/questTasks/task_of.h"

// Tasks about what the player owns, uses and brews.

namespace model::inventoryRecipes {
class IRecipe;
}

namespace model::questTasks {

class InventoryItemTaskAsset : public QuestTaskAsset {
public:
    InventoryItemTaskAsset(assets::IAssetsContainer& container, XmlElement& element)
        : QuestTaskAsset(container, element),
          item(assetFromStorage<inventory::InventoryItemAssetsList>("item")) {}

    const Ref<inventory::InventoryItemAsset> item;
};

/// Use an item so many times.
class UseInventoryItemTask final : public TaskOf<InventoryItemTaskAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
};

class HaveInventoryItemAsset final : public InventoryItemTaskAsset {
public:
    HaveInventoryItemAsset(assets::IAssetsContainer& container, XmlElement& element)
        : InventoryItemTaskAsset(container, element),
          target(getFirstEnum("target", Target::ANY)),
          targetName(getFirst("targetName", "")) {}

    /// Where the player is sent for it.
    Target* const target;
    const std::string targetName;
};

/// Own so many of an item at one time.
class HaveInventoryItemTask final : public TaskOf<HaveInventoryItemAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
    social::Owner* helpsAt() const override { return record().target->owner(); }
};

class MakeInventoryItemUsedAsset final : public QuestTaskAsset {
public:
    MakeInventoryItemUsedAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// Those whose names fit its pattern, in the order of their file.
    const std::vector<Ref<inventory::InventoryItemAsset>>& items() const { return items_; }
    /// The helper goes on until the purchase of one is confirmed.
    const bool forcedHelper = getFirstBool("forcedHelper", false);

private:
    std::vector<Ref<inventory::InventoryItemAsset>> items_;
};

/// Have so many items of a family in use at one time.
class MakeInventoryItemUsedTask final : public TaskOf<MakeInventoryItemUsedAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
};

class ProduceRecipeAsset final : public QuestTaskAsset {
public:
    ProduceRecipeAsset(assets::IAssetsContainer& container, XmlElement& element)
        : QuestTaskAsset(container, element), recipe(getFirst("recipe")) {}

    const std::string recipe;
};

/// Brew a recipe so many times. One that has nothing more to give counts as brewed.
class ProduceRecipeTask final : public TaskOf<ProduceRecipeAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
    Ref<inventoryRecipes::IRecipe> recipe() const;
};

}  // namespace model::questTasks
