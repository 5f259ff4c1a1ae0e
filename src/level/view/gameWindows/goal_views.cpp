#include "level/view/gameWindows/goal_views.h"

#include <algorithm>

#include "board/field/goal_icon.h"
#include "datafiles/model/text/text_storage.h"
#include "match3/level/level_asset.h"
#include "platform/display/images.h"
#include "screens/model/display/screen_assets_group.h"
#include "ui/game_task_ui.h"
#include "ui/game_task_ui_horisontal.h"
#include "ui/game_tasks_line_window_item.h"
#include "utils/text/format.h"

namespace view::gameWindows {
namespace {

using model::display::IScreenAssetsGroup;

Ref<Image> iconOfGoal(ILayoutAssets& pictures, const std::string& icons,
                      const std::string& goalId) {
    const std::string name = games::goalIconName(pictures, icons, goalId);
    // At home the board's own pictures aren't at hand.
    return make<Image>(
        pictures.getTexture(pictures.textureExists(name) ? name : "ui_energy_progress_top"));
}

int wholeOf(const match3::GameTask& goal) {
    return static_cast<int>(goal.progressMaximum());
}

/// Moss and honey grow back, and may leave more to do than there was.
int doneOf(const match3::GameTask& goal) {
    return std::max(0, wholeOf(goal) - static_cast<int>(goal.progressValue()));
}

}  // namespace

TaskUIView::TaskUIView(Inject in, const Ref<ui::I_game_task_ui>& clip,
                       const match3::GameTaskAsset& goal, int count)
    : pictures_(in.get<IScreenAssetsGroup>()),
      clip_(clip),
      goalId_(goal.id),
      count_(std::to_string(count)) {}

TaskUIView::TaskUIView(Inject in, const Ref<ui::I_game_task_ui>& clip, const match3::GameTask& goal)
    : pictures_(in.get<IScreenAssetsGroup>()),
      clip_(clip),
      goalId_(goal.asset().id),
      count_(format("%s/%s", doneOf(goal), wholeOf(goal))),
      reached_(goal.isCompleted()) {}

void TaskUIView::init() {
    setName("#goal_" + goalId_);
    addChild(clip_->clip());
    clip_->taskIconContainer()->addChild(iconOfGoal(*pictures_, games::WINDOW_GOAL_ICONS, goalId_));
    clip_->task_text()->setText(count_);
    clip_->task_text()->setVisible(!reached_);
    clip_->complete_icon()->setVisible(reached_);
}

TasksLineWindowItemView::TasksLineWindowItemView(Inject in,
                                                 const Ref<ui::I_game_tasks_line_window_item>& clip,
                                                 const match3::GameTaskAsset& goal)
    : injector_(in.injector()), clip_(clip), goal_(goal) {}

void TasksLineWindowItemView::init() {
    using namespace model::text;
    addChild(clip_->clip());
    clip_->taskIconContainer()->addChild(
        iconOfGoal(*injector_.get<IScreenAssetsGroup>(), games::WINDOW_GOAL_ICONS, goal_.id));
    const int amount = goal_.getCountFromLevelAsset(*injector_.get<match3::LevelAsset>());
    const auto sentence = injector_.get<ITextStorage>()->getText(goal_.descriptionKey());
    clip_->task_text_field()->setLocalizableText(
        make<SuperTextItem>(sentence)->envConst("amount", amount));
}

void StepsCompleteTaskView::init() {
    const auto clip = ui::game_task_ui_horisontal::create(injector_);
    setName("#goal_" + goal_->asset().id);
    addChild(clip->clip());
    clip->taskIconContainer()->addChild(iconOfGoal(*injector_.get<IScreenAssetsGroup>(),
                                                   games::BOARD_GOAL_ICONS, goal_->asset().id));
    clip->task_max()->setText(std::to_string(doneOf(*goal_)));
    clip->task_text()->setText(std::to_string(wholeOf(*goal_)));
    clip->progress()->setVisible(!goal_->isCompleted());
    clip->complete_icon()->setVisible(goal_->isCompleted());
}

}  // namespace view::gameWindows
