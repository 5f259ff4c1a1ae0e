#pragma once

#include "datafiles/model/text/text_storage.h"
#include "platform/core/context.h"
#include "platform/display/effects.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/module/display/flyaway/fly_away.h"
#include "screens/view/application/application_view.h"
#include "screens/view/screen/screen_working_status.h"
#include "ui/offer_item.h"

namespace model::diary {
class DialogAsset;
}

namespace view::decor {

/// The card of a thing that was locked pops up before the sun, turns round, and is free. Somebody
/// says a word about it, and it flies into the store.
class UnlockScene final : public virtual Object {
public:
    UnlockScene(Inject in, Ref<model::inventory::InventoryItemAsset> item,
                Ref<model::diary::DialogAsset> word);

    /// `done` is released when the card has arrived, whatever happens on the way.
    void play(const Ref<ISuspended>& done);

private:
    void fillCard();
    void turnCard();
    void flyAway(const Ref<ISuspended>& done);

    const Ref<model::inventory::InventoryItemAsset> item_;
    const Ref<model::diary::DialogAsset> word_;
    const Ref<IApplicationView> application_;
    const Ref<IScreenWorkingStatus> working_;
    const Ref<module::display::flyaway::IFlyAway> flyAway_;
    const Ref<model::text::ITextStorage> texts_;
    const Ref<ui::offer_item> card_;
    const Ref<model::displayAnimation::IDisplayAnimation> sun_;
    /// Turns the card.
    const Ref<DepthContainer> stand_ = make<DepthContainer>();
};

}  // namespace view::decor
