/*
 * Lays a second image, named after the current one with "_selected" added, over a cell while it is
 * selected.
 */
#include "board/components/barriers/typed_cell_view.h"

namespace view::games {

void TypedCellView::setSelected(bool selected) {
    if (std::exchange(selected_, selected) != selected) showSelection();
}

void TypedCellView::showSelection() {
    // The old overlay goes first in each case, so repeated calls never stack two.
    giveBack(selectedImage_);
    if (!selected_ || !image()) return;
    selectedImage_ = resources().getImage(image()->name() + "_selected");
    addChild(selectedImage_);
}

std::vector<Ref<Object>> TypedCellView::onDestroyerApplied(DestroyerType destroyer,
                                                           const DestroyTarget& target) {
    std::vector<Ref<Object>> spent =
        MultilevelGameComponentView::onDestroyerApplied(destroyer, target);
    // The hit may have changed the image, from whose name the overlay's is built.
    showSelection();
    return spent;
}

void TypedCellView::release() {
    giveBack(selectedImage_);
    MultilevelGameComponentView::release();
}

}  // namespace view::games
