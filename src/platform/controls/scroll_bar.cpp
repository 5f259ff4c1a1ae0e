#include "platform/controls/scroll_bar.h"

#include <algorithm>

#include "platform/controls/control_style.h"
#include "platform/display/painter.h"

void ScrollBar::init() {
    setWidth(thickness);
    // Nobody sees it, but it takes the touches.
    const auto track = make<Quad>(1, 1);
    track->setAlpha(0);
    setBackgroundSkin(track);
    thumb_ = make<Quad>(1, 1, ControlStyle::current().borderColor);
    on<TouchEvent>(this, [this](TouchEvent& event) { touched(event); });
}

/// As large a share of the bar as one sees of the content.
double ScrollBar::thumbHeight() const {
    const double whole = scroller_->maxScrollY() + scroller_->height();
    return std::clamp(height() * scroller_->height() / whole, 2 * thickness, height());
}

void ScrollBar::touched(TouchEvent& event) {
    event.stopPropagation();
    if (!scroller_) return;
    for (const Touch& each : event.touches) {
        if (each.phase != Touch::Phase::Began && each.phase != Touch::Phase::Moved) continue;
        const double way = std::max(height() - thumbHeight(), 1.0);
        const double share = (each.location(*this).y - thumbHeight() / 2) / way;
        scroller_->setScrollY(std::clamp(share, 0.0, 1.0) * scroller_->maxScrollY());
    }
}

void ScrollBar::renderContent(Painter& painter) {
    if (!scroller_ || !(scroller_->maxScrollY() > 0)) return;
    constexpr double margin = 6;
    const double share = std::clamp(scroller_->scrollY() / scroller_->maxScrollY(), 0.0, 1.0);
    thumb_->setPosition(margin, margin + share * (height() - thumbHeight()));
    thumb_->setWidth(thickness - 2 * margin);
    thumb_->setHeight(thumbHeight() - 2 * margin);
    painter.draw(*thumb_);
}
