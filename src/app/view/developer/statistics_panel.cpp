#include "app/view/developer/statistics_panel.h"

#include "platform/core/time.h"
#include "platform/system/application.h"
#include "platform/system/machine.h"
#include "utils/text/format.h"

namespace view {

void StatisticsPanel::init() {
    setName("#statistics");
    setTouchable(false);
    setScale(0.4);
    addChild(paper_);
    addChild(figures_);
    display_.application().drawing.add(this, [this] { ++pictures_; });
    display_.stage().on(DisplayEvent::Type::Resize, this, [this] { update(); });
    Timers::every(this, 1000, [this] {
        update();
        pictures_ = 0;
    });
}

void StatisticsPanel::update() {
    figures_->setText(utils::format("%d pictures/s, %d draw calls, %d MB", pictures_,
                                    display_.drawCalls(), int(machine::memoryInUse())));
    paper_->setWidth(figures_->width());
    paper_->setHeight(figures_->height());
    setPosition(display_.stage().stageWidth() - width(), display_.stage().stageHeight() - height());
}

}  // namespace view
