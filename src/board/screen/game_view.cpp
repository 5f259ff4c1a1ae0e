/*
 * Answers each of the screen's interfaces with parts of one layout, which it shares with the
 * mediators through clip(). The pointers it hands out belong to that layout, and destroyScreen()
 * disposes of it, so they are of no use afterwards.
 */
#include "board/screen/game_view.h"

#include "board/screen/goals_panel.h"
#include "ui/game_gui.h"
#include "ui/settings_toggle_short.h"

namespace view::games {

GameView::GameView(Ref<ui::game_gui> clip, Ref<model::gameLevels::ILevelId> level,
                   Injector& injector)
    : clip_(std::move(clip)), level_(std::move(level)), injector_(injector) {}

void GameView::addTaskView(const Ref<TaskView>& view) {
    LayoutGroup& list = *clip_->tasks_list();
    // Measured before the goal joins the list, where the layout or the scale below could change
    // it.
    const double height = view->height();
    list.addChild(view);
    // Two goals have room and air between them; more move together first, and then shrink.
    if (list.numChildren() <= 2) return;
    static_cast<VerticalLayout&>(*list.layout()).setGap(0);
    // Assumes goals of equal height. In a list 300 high, three goals of 120 get 300 / 360, about
    // 0.83, and a fourth brings all to 0.625. The scale is set, not multiplied, so additions don't
    // pile up.
    const double scale = list.height() / (list.numChildren() * height);
    for (const Ref<DisplayObject>& each : list.children()) each->setScale(scale);
}

DisplayObject* GameView::screenRoot() {
    return clip_->clip();
}
Container* GameView::windowsContainer() {
    return clip_->windows_container();
}
ClipBinding* GameView::clipBinding() {
    return clip_.get();
}
Button* GameView::backButton() {
    return clip_->back_button();
}
void GameView::destroyScreen() {
    clip_->dispose();
}

TopPanels GameView::topPanels() const {
    return TopPanels::of(*clip_);
}
location::LocationEnergyPanel GameView::locationEnergy() const {
    return location::LocationEnergyPanel::of(*clip_);
}

DisplayObject* GameView::soundControlsPanel() {
    return clip_->soundControlsPanel();
}
// The text is ignored; only the picture and the command reach the toggle.
Ref<ISuspended> GameView::display(const Ref<model::displayImage::IImage>& image,
                                  const Ref<model::text::ITextItem>&,
                                  std::function<void()> command) {
    return make<SettingsToggleShort>(*clip_->soundControlsPanel(),
                                     ui::settings_toggle_short::create(injector_), image,
                                     std::move(command));
}
Button* GameView::fullscreenButton() {
    return clip_->fullscreen_button();
}
DisplayObject* GameView::fullscreenButtonGroup() {
    return clip_->fullscreen_button_group();
}

}  // namespace view::games
