#pragma once

#include "shop/model/store/store.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "tutorial/model/tutorial/tutorial_handle.h"

namespace model::windows {
class WindowCatcher;
}
namespace view::store {
class StoreView;
}

namespace model::questTasksHelper {

/// Takes the player to a thing in the store, and points at its card.
class InventoryItemFromStore final : public IQuestTaskHelper {
public:
    /// How a step goes on once the card is marked. It releases the mark when it moves on, and ends
    /// the step.
    using FollowUp = std::function<void(const Ref<tutorial::ITutorialHandle>& step,
                                        const Ref<ISuspended>& cardMark,
                                        const Ref<inventory::IInventoryItem>& item)>;

    /// `detailed` lets the player find the way himself: the button of the store, then the tab.
    InventoryItemFromStore(Inject in, Ref<inventory::IInventoryItem> item, bool detailed,
                           FollowUp followUp = {});

    /// Points on at the button that confirms the purchase.
    static FollowUp buyDecor(Injector& injector);

    bool available() const override { return tab() != nullptr; }
    void execute() override;

private:
    const store::StoreTab* tab() const;
    void showWay(const Ref<tutorial::ITutorialHandle>& step);
    void pointAtCard(view::store::StoreView& window);

    Injector& injector_;
    const Ref<inventory::IInventoryItem> item_;
    const bool detailed_;
    const FollowUp followUp_;
    const Ref<store::IStore> store_;
    const Ref<windows::WindowCatcher> windows_;
    const Ref<tutorial::ITutorial> tutorial_;
};

}  // namespace model::questTasksHelper
