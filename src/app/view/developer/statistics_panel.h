#pragma once

#include "platform/controls/label.h"
#include "platform/display/display.h"
#include "platform/display/images.h"

namespace view {

/// How hard the game works, in the lower right corner: for developers.
class StatisticsPanel final : public Container {
public:
    explicit StatisticsPanel(Display& display) : display_(display) {}
    void init() override;

private:
    void update();

    Display& display_;
    const Ref<Quad> paper_ = make<Quad>(1, 1, 0xFFF6E0);
    const Ref<Label> figures_ = make<Label>();
    int pictures_ = 0;
};

}  // namespace view
