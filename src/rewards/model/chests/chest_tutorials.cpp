/*
 * Shows two picture lessons about chests, one on keys and one on things that drop. Both create a
 * clip, stand item images in it and pass it to a shared helper, which adds the steps and the
 * dialog text.
 */
#include "rewards/model/chests/chest_tutorials.h"

#include "data/dialogs.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "tutorial/view/tutorial/picture_steps_window.h"
#include "ui/dialog_dropchest_tutorial_part.h"
#include "ui/dialog_keys_tutorial_part.h"

namespace model::chests {
namespace {

// Fits the image into its place and aligns it to the bottom edge, so that pictures of different
// heights share a ground line.
void stand(const Ref<displayImage::IImage>& image, Container* place) {
    image->display(place)->withBounds(RectangleFitStragegy::FIT, RectangleAlignStrategy::BOTTOM);
}

// A template because the two clips are separate types that merely share the names of their groups
// and arrows.
template <class Layout>
Ref<view::IOfferHandle> explain(Injector& injector, const Ref<Layout>& clip,
                                const std::string& dialog) {
    // The first step has no arrow; each later one brings the arrow that leads to its group.
    return view::explainPictures(injector, clip,
                                 {{clip->group01(), nullptr, 0.2},
                                  {clip->group02(), clip->arrow1(), 0.4},
                                  {clip->group03(), clip->arrow2(), 0.8}},
                                 dialog);
}

}  // namespace

void ShowChestKeysTutorialWindow::execute() {
    const auto items = injector_.get<inventory::InventoryItemAssetsList>();
    const auto clip = ui::dialog_keys_tutorial_part::create(injector_);
    stand(items->getAsset("chess_key_silver")->image(), clip->itemImageSilver());
    stand(items->getAsset("chess_key_golden")->image(), clip->itemImageGolden());
    // The handle is dropped here, while the drop lesson returns it to its caller.
    explain(injector_, clip, data::Dialogs::Not_enough_golden_keys_tip);
}

Ref<view::IOfferHandle> DropFromChestTutorialWindow::display(
    const Ref<displayImage::IImage>& picture) {
    const auto clip = ui::dialog_dropchest_tutorial_part::create(injector_);
    stand(picture, clip->itemImage());
    return explain(injector_, clip, data::Dialogs::Drop_chest_tutorial);
}

}  // namespace model::chests
