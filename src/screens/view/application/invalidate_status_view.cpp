/*
 * Draws a full-screen cover with an emblem and a progress bar, and shows it for as long as the
 * status trigger is set. New resolutions and progress signals both end in updateBar(), which reads
 * the counts afresh.
 */
#include "screens/view/application/invalidate_status_view.h"

namespace view {

void InvalidateStatusView::init() {
    setBackgroundSkin(make<Quad>(1, 1, 0xFFFFFF));
    // Drawn, not a picture: pictures are what is missing just now.
    emblem_->beginFill(0xE8DCC4);
    // Two ellipses mirrored about the centre: side -1 spans x from -110 to -30, side 1 from 30 to
    // 110.
    for (const double side : {-1.0, 1.0}) emblem_->drawEllipse(side * 70 - 40, -150, 80, 160);
    emblem_->drawCircle(0, 0, 100);
    addChild(emblem_);
    addChild(bar_);
    hold(resolution_->handle(this));
    lost_->propertyChangedSignal().add(this, [this] { updateBar(); });
    hold(make<TriggerHandler>(lost_->invalidateStatus(), [this](bool lost) { setVisible(lost); }));
}

void InvalidateStatusView::updateResolution(const Resolution& resolution) {
    contentWidth_ = resolution.width;
    setScale(resolution.scale);
    setWidth(resolution.width * resolution.scale);
    setHeight(resolution.height * resolution.scale);
    emblem_->setPosition(resolution.width / 2, resolution.height / 2);
    bar_->setHeight(resolution.height * 0.01);
    bar_->setY(resolution.height - bar_->height());
    updateBar();
}

void InvalidateStatusView::updateBar() {
    const int total = lost_->totalResourcesCount();
    // The width is a double and is multiplied first, so nothing is cut to whole numbers: 3 of 4 at
    // width 800 gives 600.
    bar_->setWidth(total == 0 ? 0 : contentWidth_ * lost_->validateResourcesCount() / total);
}

}  // namespace view
