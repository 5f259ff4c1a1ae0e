#pragma once

#include "story/model/questTasks/inventory_tasks.h"

namespace model::questTasks {

class PlaceDecorAsset final : public InventoryItemTaskAsset {
public:
    using InventoryItemTaskAsset::InventoryItemTaskAsset;

    /// Counts pieces that the player hasn't had before, rather than those that he has.
    const bool discrete = getFirstBool("discrete", true);
    /// The helper goes on until the purchase is confirmed.
    const bool forcedHelper = getFirstBool("forcedHelper", false);
    /// The helper shows the way from the button of the store.
    const bool detailedHelper = getFirstBool("detailedHelper", false);
};

/// Have so many pieces of a decor in the home or in the storage chest.
class PlaceDecorTask final : public TaskOf<PlaceDecorAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
    void count();
};

}  // namespace model::questTasks
