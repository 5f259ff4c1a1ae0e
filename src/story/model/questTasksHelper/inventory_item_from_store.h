#pragma once

#include <functional>
#include <utility>

#include "player/model/inventory/inventory_item.h"
#include "shop/model/store/store.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "tutorial/model/tutorial/tutorial_handle.h"

namespace model::questTasksHelper {

/// The step at the end of the way: it points at a thing's card in the store, for a moment or until
/// the player has done what he came for.
class ShowStoreItem final : public Command {
public:
    /// Leads him on from the card, and ends the step.
    using FollowUp = std::function<void(ShowStoreItem& step)>;

    ShowStoreItem(Inject in, Ref<inventory::IInventoryItem> item, FollowUp then)
        : handle_(in), item_(std::move(item)), then_(std::move(then)) {}
    void execute() override;

    /// Points at something else from now on.
    void mark(const Ref<tutorial::ITutorialLock>& lock);
    void complete() { handle_->complete(); }

private:
    const Ref<tutorial::ITutorialHandle> handle_;
    const Ref<inventory::IInventoryItem> item_;
    const FollowUp then_;
    Ref<ISuspended> target_;
};

/// Takes the player to a thing in the store.
class InventoryItemFromStore final : public IQuestTaskHelper {
public:
    using PointerFollowUp = ShowStoreItem::FollowUp;

    /// `detailed` lets him find the way from the store's button on, tab and all.
    InventoryItemFromStore(Inject in, Ref<inventory::IInventoryItem> item, bool detailed = false,
                           PointerFollowUp then = nullptr);

    /// Only when the store has it.
    bool available() const override { return tab_ != nullptr; }
    void execute() override;

    // ---- What may follow.

    /// He buys it.
    static PointerFollowUp buyDecor(Injector& injector);
    /// He buys food, and gives it to the pet.
    static PointerFollowUp feedCharacter(Injector& injector);

private:
    void showWay(const Ref<tutorial::ITutorialHandle>& step);
    void point();

    Injector& injector_;
    const Ref<inventory::IInventoryItem> item_;
    const bool detailed_;
    const PointerFollowUp then_;
    const store::StoreTab* tab_ = nullptr;
};

}  // namespace model::questTasksHelper
