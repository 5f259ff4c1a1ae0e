#pragma once

#include "platform/controls/scroller.h"

/// Shows how far down a scroller stands, for tools with long lists. Wherever it is touched, the
/// scroller goes to that share of its way. Its owner lays it over the scroller's right edge.
class ScrollBar final : public LayoutGroup {
public:
    static constexpr double thickness = 24;

    explicit ScrollBar(Scroller& scroller) : scroller_(&scroller) {}
    void init() override;

protected:
    void renderContent(Painter& painter) override;

private:
    double thumbHeight() const;
    void touched(TouchEvent& event);

    const Weak<Scroller> scroller_;
    Ref<Quad> thumb_;
};
