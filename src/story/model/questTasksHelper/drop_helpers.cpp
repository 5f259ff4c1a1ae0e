/*
 * Leads the player to a bush or to a chest. For a bush, find() picks the best of those that
 * usable() lets through, and usable() is where the home and the friend's helper differ. execute()
 * first navigates to the bush's location and, once there, runs a tutorial step that points at its
 * button. Chests need no search: the kind of chest and the amount owned decide what happens.
 */
#include "story/model/questTasksHelper/drop_helpers.h"

#include <utility>

#include "home/model/location/current_location.h"
#include "platform/controls/button.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "rewards/model/chests/chest_tutorials.h"
#include "story/model/diary/replic_navigate.h"
#include "story/model/questTasksHelper/show_in_scene.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "tutorial/model/tutorial/tutorial_locks.h"
#include "utils/trigger/on_triggered.h"

namespace model::questTasksHelper {

using dropBush::IBush;

// An unlocked bush will do even while it rests; find() merely prefers one that is ready.
Ref<IBush> BushHelper::usable(const std::string& name) const {
    const auto own = injector_.get<IBush>(name);
    return own->unlocked() ? own : nullptr;
}

// A friend may have no bush of this name, so has() is asked before get(). Unlike at home, a
// resting bush is refused.
Ref<IBush> FriendBushHelper::usable(const std::string& name) const {
    if (!injector_.has<dropBush::IFriendBush>(name)) return nullptr;
    const auto friends = injector_.get<dropBush::IFriendBush>(name);
    return friends->ready() ? friends : nullptr;
}

Ref<IBush> BushHelper::find() const {
    const auto here = injector_.get<location::ICurrentLocation>()->location();
    // Pairs compare their first part first, so being ready outweighs being near: a ready bush
    // elsewhere (true, false) beats a resting one here (false, true).
    const auto worth = [&](const IBush& each) {
        return std::pair(each.ready(), each.asset()->location() == here);
    };
    Ref<IBush> best;
    for (const auto& each : injector_.get<dropBush::BushAssetsList>()->list()) {
        if (!name_.empty() && each->name() != name_) continue;
        const Ref<IBush> found = usable(each->name());
        // Only a strictly better bush replaces the best so far, so among equals the first in the
        // list wins.
        if (found && (!best || worth(*found) > worth(*best))) best = found;
    }
    return best;
}

void BushHelper::execute() {
    // Call this only while available() holds, as the bush found is used without a check for null.
    const Ref<IBush> bush = find();
    const auto there = make<SuspendedTrigger>();
    diary::ReplicNavigate(injector_, "home " + bush->asset()->location()->name()).execute(*there);
    // Takes the injector and the bush instead of `this`, so the helper may be gone by the time the
    // player arrives.
    onTriggered(nullptr, there, [&injector = injector_, bush] {
        using namespace tutorial;
        injector.get<ITutorial>()->run<TutorialWithCallback>(
            TutorialWithCallback::Guide([&injector, bush](const Ref<ITutorialHandle>& step) {
                // The same name serves the lock and the scene: a bush "rose" is the button
                // "#rose".
                const std::string view = "#" + bush->asset()->name();
                step->setTarget(TypeAndNameLock::of<Button>(view));
                showInScene(injector, *step, view);
                // A touch shakes it. One that rests asks whether he wants to wait, and he is free
                // to answer.
                const auto touched = [step = step.get()] { step->complete(); };
                // Both listeners hang on the step and end with it, which is why `touched` can do
                // with a plain pointer. Whichever comes first completes the step.
                bush->propertyChangedSignal().addOnce(step.get(), touched);
                injector.get<dropBush::NtfRequestBushBuyReady>()->addOnce(step.get(), touched);
            }));
    });
}

void ChestHelper::execute() {
    const auto items = injector_.get<inventory::InventoryItemAssetsList>();
    const auto chest = items->getAsset(golden_ ? "golden_chest" : "timed_chest")->itemInstance();
    // A golden chest is bought, one at a time, whatever the player owns. A timed one is used if he
    // has any; with an amount of 0 he gets the window instead.
    if (golden_) {
        chest->buy(*injector_.get<inventoryExchange::IInventoryExchange>(), 1);
    } else if (chest->amount() > 0) {
        chest->useItem();
    } else {
        injector_.get<chests::IDropFromChestTutorialWindow>()->display(picture_);
    }
}

}  // namespace model::questTasksHelper
