/*
 * Shows the diary button once the user has pages, marks unread ones with an icon, and offers the
 * button as the landing place for flying pages. A drop request shows it ahead of the count; the
 * arrival sets it by the count again and starts the bump.
 */
#include "story/view/diary/diary_button.h"

#include "platform/display/stage.h"
#include "screens/utils/tween/act.h"
#include "story/model/diary/page_givers.h"
#include "utils/binding/value_handle.h"

namespace view {

void PanelNotifyDiaryMediator::init() {
    hold(make<ValueHandle>(unread_->notifyView(), "notifyCount",
                           [this](int count) { view_->diaryNotifyIcon()->setVisible(count > 0); }));
    hold(make<ValueHandle>(diaries_->user(), "pagesCount",
                           [this](int count) { showButton(count > 0); }));
    view_->diaryButton()->clicked.add(this, [this] { open_->call(); });

    bump_ = make<FlyAwayTargetDropAnimation>(view_->diaryButton());
    hold(make<SuspendedAnimatable>(clock_, bump_));
    targets_->add(this, [this](module::display::flyaway::IFlyAwayTargetRequest& request) {
        if (request.flyAwayDropTargetGroup() != model::diary::PageDropSourceInfo::TARGET) return;
        // The first page finds the button there: without a size, the layout gives it no place.
        showButton(true);
        // Has to come before register_, so that the request finds the button already laid out.
        if (Stage* stage = view_->diaryButton()->stage()) stage->validate();
        request.register_(this);
    });
}

void PanelNotifyDiaryMediator::flyAwayItemReceived(const std::string&) {
    // Takes back the early showing if there is still no page.
    showButton(diaries_->user()->pagesCount() > 0);
    bump_->enableOnce();
}

void PanelNotifyDiaryMediator::showButton(bool shown) {
    view_->diaryButtonContainer()->setScale(shown ? 1 : 0);
}

}  // namespace view
