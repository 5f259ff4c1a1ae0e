/*
 * Decides which objects on the stage a step marks; MarkingLock::test() locks whatever marks()
 * turns down. The tests go by class through dynamic_cast, and where that is too coarse, by the
 * item that the view shows.
 */
#include "tutorial/model/tutorial/tutorial_locks.h"

#include <algorithm>

#include "board/screen/goals_panel.h"
#include "board/screen/steps_count_view.h"
#include "level/view/gameWindows/game_enter_powerup_view.h"
#include "rewards/view/offers/offer_cards.h"

namespace model::tutorial {
namespace {

/// The counters of a level stand at its left, the boosters at the bottom.
const Ref<IPointInRect> FROM_THE_RIGHT = make<PointByRatio>(1, 0.5);
const Ref<IPointInRect> FROM_ABOVE = make<PointByRatio>(0.5, -100);

}  // namespace

bool OfferItemLock::marks(const Object& asking) const {
    const Object* item = &asking;
    if (const auto* button = dynamic_cast<const DisplayObject*>(&asking)) {
        item = nullptr;
        // Climbs from the button to the nearest card that yields an item. Without one, item stays
        // null and matches nothing, unless items_ itself holds a null.
        for (const Container* each = button->parent(); each && !item; each = each->parent()) {
            const auto* card = dynamic_cast<const view::offers::IOfferDIsplayItem*>(each);
            if (card) item = card->data().object<Object>();
        }
    }
    // Compares addresses, so an equal copy of an item doesn't count.
    return std::ranges::any_of(items_, [item](const auto& each) { return each.get() == item; });
}

GameTaskLock::GameTaskLock() : MarkingLock(FROM_THE_RIGHT) {}

bool GameTaskLock::marks(const Object& view) const {
    return dynamic_cast<const view::games::TaskView*>(&view);
}

GameStepsLock::GameStepsLock() : MarkingLock(FROM_THE_RIGHT) {}

bool GameStepsLock::marks(const Object& view) const {
    return dynamic_cast<const view::games::StepsCountView*>(&view);
}

PowerupButtonLock::PowerupButtonLock(Ref<const inventory::InventoryItemAsset> item)
    : MarkingLock(FROM_ABOVE), item_(std::move(item)) {}

bool PowerupButtonLock::marks(const Object& view) const {
    const auto* slot = dynamic_cast<const view::gameWindows::GameEnterPowerupView*>(&view);
    // The cast alone would mark every slot; the item picks out the one.
    return slot && slot->asset().displayItem() == item_;
}

}  // namespace model::tutorial
