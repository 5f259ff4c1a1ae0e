#include "level/view/gameWindows/line_views.h"

#include <algorithm>

#include "level/view/gameWindows/goal_views.h"
#include "level/view/gameWindows/window_parts.h"
#include "match3/level/level_asset.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/view/windows/window_mediator.h"
#include "ui/game_tasks_line_window.h"
#include "ui/game_tasks_line_window_item.h"

namespace view::gameWindows {

TasksLineWindowView::TasksLineWindowView(Inject in, const Ref<ui::I_game_tasks_line_window>& clip)
    : LayoutWindow(clip), injector_(in.injector()), clip_(clip) {}

void TasksLineWindowView::init() {
    LayoutGroup& list = *clip_->tasksContainer();
    for (const match3::GameTaskAsset& goal : injector_.get<match3::LevelAsset>()->tasks) {
        const auto item =
            createInSkin<ui::I_game_tasks_line_window_item, ui::game_tasks_line_window_item_special,
                         ui::game_tasks_line_window_item_hard,
                         ui::game_tasks_line_window_item_normal>(injector_,
                                                                 "game_tasks_line_window_item");
        list.addChild(injector_.create<TasksLineWindowItemView>(item, goal));
    }
    if (list.numChildren() == 0) return;
    // One goal or five, short words or long ones: they fill the band's paper.
    constexpr double LARGEST = 1.5, PAPER_WIDTH = 1700, PAPER_HEIGHT = 440;
    list.setScale(std::min({LARGEST, PAPER_WIDTH / list.width(), PAPER_HEIGHT / list.height()}));
}

Ref<IRectangleFitFromRatio> TasksLineWindowView::showEffect() {
    return ShiftRectangle::FromTopToBottom(easing::easeOutBack, easing::easeOut);
}

int TasksLineWindowView::autoCloseTimeout() const {
    return static_cast<int>(1000 * getShowEffectDuration(WINDOW_SHOW_SECONDS)) + 3000;
}

void LevelLineView::init() {
    AbstractLineView::init();
    // The picture and the words stand in the middle together.
    description()->setFontSize(110);
    description()->setWidth(description()->textBounds().width + 10);
}

void GameFaultLineView::init() {
    LevelLineView::init();
    (lifeLost_ ? lineLifeImage() : lineLifeUnlimImage())->setVisible(true);
}

void ShuffleLineView::init() {
    LevelLineView::init();
    lineShuffleImage()->setVisible(true);
}

void GameWinnerLineView::init() {
    LevelLineView::init();
    hold(showPet(injector_, *level_->levelsSequence, *clip().imagePlace(), "win"));
}

}  // namespace view::gameWindows
