#include "player/view/windows/nutsWindow/nuts_tutorial_window_view.h"

#include "platform/display/tween.h"
#include "ui/dialog_nuts_tutorial_part.h"

namespace view {

NutsTutorialWindowView::NutsTutorialWindowView(const Ref<ui::dialog_nuts_tutorial_part>& layout,
                                               Ref<Clock> clock)
    : LayoutWindow(layout), layout_(*layout), clock_(std::move(clock)) {}

void NutsTutorialWindowView::init() {
    const struct {
        DisplayObject *picture, *arrow;
    } steps[] = {{layout_.group0(), nullptr},
                 {layout_.group1(), layout_.arrow1()},
                 {layout_.group2(), layout_.arrow2()},
                 {layout_.group3(), layout_.arrow3()},
                 {layout_.group4(), layout_.arrow4()}};
    double delay = 0;
    const auto rise = [&](DisplayObject* target) {
        const auto tween = make<Tween>(target, 0.4, easing::easeOutBack);
        tween->setDelay(delay);
        clock_->add(tween);
        return tween;
    };
    for (const auto& [picture, arrow] : steps) {
        delay += 0.2;
        picture->setScale(0);
        rise(picture)->scaleTo(1);
        if (!arrow) continue;
        arrow->setAlpha(0);
        rise(arrow)->fadeTo(1);
    }
}

}  // namespace view
