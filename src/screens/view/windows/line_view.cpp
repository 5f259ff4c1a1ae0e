/*
 * Finds the parts of a line by their names in the clip, sizes the text to fit beside the picture,
 * and lets the line itself decide whether it may close.
 */
#include "screens/view/windows/line_view.h"

#include "platform/display/easing.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "utils/flags/conditional_object_value.h"

namespace view {

// The condition is a lambda so that canClose() is asked when the value is read. A call during
// construction would miss the override of a derived class.
LineWindow::LineWindow(Ref<ClipBinding> clip)
    : LayoutWindow(std::move(clip),
                   make<ConditionalObjectValue>(Value(), [this] { return canClose(); })) {}

Ref<IRectangleFitFromRatio> LineWindow::showEffect() {
    return ShiftRectangle::FromTopToBottom(easing::easeOutBack, easing::easeOut);
}

assets::LocalizableTextField* LineWindow::description() const {
    return clipBinding().getElement<assets::LocalizableTextField>("#description");
}

LayoutGroup* LineWindow::overall() const {
    return clipBinding().getElement<LayoutGroup>("#overallContainer");
}

void LineWindow::fitDescription(double share) {
    // The picture keeps its width and the text gets the rest: in a line of 600 with a picture of
    // 100, a share of 1 leaves 500 and a share of 0.5 leaves 200.
    description()->setWidth(share * windowRoot()->width() - lineDecorImage()->width());
    overall()->validate();
}

void AbstractLineView::init() {
    // Measured while the pictures still show.
    fitDescription(1);
    for (DisplayObject* each :
         {lineLifeImage(), lineLifeUnlimImage(), lineTimeImage(), lineShuffleImage()}) {
        each->setVisible(false);
    }
}

}  // namespace view
