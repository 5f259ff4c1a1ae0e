#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "player/model/inventory/inventory_item_asset.h"
#include "rewards/model/drop/drop_source_info.h"
#include "social/model/social/owner.h"
#include "story/model/questTasks/drop_target.h"
#include "story/model/questTasks/task_of.h"

// Tasks about things that exist only for them, and that drop along with everything else.

namespace model::questTasks {

class GetDropAsset final : public QuestTaskAsset {
public:
    GetDropAsset(assets::IAssetsContainer& container, XmlElement& element);

    const std::function<bool(std::string_view)> bush;
    const double chance;
    const social::Owner* const owner;
};

/// Shake it out of certain bushes.
class GetDropTask final : public TaskOf<GetDropAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
};

class DropAsset final : public QuestTaskAsset {
public:
    DropAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// The picture of the item, or the ones that the record names, one upon the other.
    Ref<displayImage::IImage> picture() const;

    Target* const target;
    /// Only drops of that occasion; empty for any.
    const std::string targetName;
    const double chance;
    /// The drop window shows it.
    const bool display;
    /// What the thing is, and how many the player gets of it. Null when it is only counted.
    const Ref<inventory::InventoryItemAsset> inventoryItem;
    const int giveItems;
    /// Gives the player the items of one thing that has landed, whether or not the task still
    /// counts it.
    void give(const drop::EventContext& context) const;

private:
    const std::string itemImage_;
};

/// Find it wherever it drops.
class DropTask final : public TaskOf<DropAsset> {
public:
    /// The claim of a thing that is still on its way. Its name is the path of the task.
    static constexpr const char* CLAIM = "questDrop";
    using TaskOf::TaskOf;

    /// One thing has landed: gives its items, and counts it.
    void take(const drop::EventContext& context);

private:
    void initListening(Object* listener) override;
    void destroyListening() override;
    Helper createHelper() override;
    social::Owner* helpsAt() const override { return record().target->owner(); }

    Ref<ISuspended> features_;
};

}  // namespace model::questTasks
