#pragma once

#include <optional>

#include "match3/components/game_component_params.h"
#include "story/model/questTasks/task_of.h"

namespace match3 {
class DestroyPlan;
}
namespace model::inventory {
class InventoryItemAsset;
}

// Tasks that count what happens on the board. The fireworks after the winning move don't count.

namespace model::questTasks {

class CollectItemAsset final : public QuestTaskAsset {
public:
    CollectItemAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// None for pieces of every colour.
    const std::optional<match3::GameItemType> item;
};

/// Collect pieces. It counts from the start of its quest, whatever its own rules say.
class CollectItemTask final : public TaskOf<CollectItemAsset> {
public:
    using TaskOf::TaskOf;

    bool hasNotifyIconCounterAnimation() const override;
    Ref<displayAnimation::IDisplayAnimation> notifyIconCounterAnimation(
        displayAnimation::IDisplayAnimationsFactory& factory,
        const Ref<Clock>& clock) const override;

private:
    void initPermListening() override;
    int countIn(const match3::DestroyPlan& plan) const;
};

class CollectComponentAsset final : public QuestTaskAsset {
public:
    CollectComponentAsset(assets::IAssetsContainer& container, XmlElement& element);

    const match3::GameComponentType component;
    /// For ground: only what is dug away, and has this under it.
    const std::optional<match3::HiddenObjectType> hidden;
};

/// Hit board objects of one kind. Blenders count even in the fireworks.
class CollectComponentTask final : public TaskOf<CollectComponentAsset> {
public:
    using TaskOf::TaskOf;

    bool hasNotifyIconCounterAnimation() const override;
    Ref<displayAnimation::IDisplayAnimation> notifyIconCounterAnimation(
        displayAnimation::IDisplayAnimationsFactory& factory,
        const Ref<Clock>& clock) const override;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
    int countIn(const match3::DestroyPlan& plan) const;
};

class CreateMatch3ItemAsset final : public QuestTaskAsset {
public:
    static constexpr int ANY_LEVEL = -1;

    CreateMatch3ItemAsset(assets::IAssetsContainer& container, XmlElement& element);

    bool wants(const match3::GameComponentParams& made) const;

    const match3::GameComponentType component;
    /// The colour of a thunderbolt, and the level of a bomb.
    const std::optional<match3::GameItemType> item;
    const int level;
};

/// Make powerups by matches, or blenders by filling the gauge.
class CreateMatch3ItemTask final : public TaskOf<CreateMatch3ItemAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
};

class UsePowerupAsset final : public QuestTaskAsset {
public:
    UsePowerupAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// Null for any booster.
    const Ref<inventory::InventoryItemAsset> item;
};

/// Use boosters, on the board or at the start of a level.
class UsePowerupTask final : public TaskOf<UsePowerupAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
};

}  // namespace model::questTasks
