#include "story/view/diary/diary_button.h"

#include "screens/utils/tween/act.h"
#include "story/model/diary/page_givers.h"
#include "utils/binding/value_handle.h"

namespace view {

void PanelNotifyDiaryMediator::init() {
    hold(make<ValueHandle>(unread_->notifyView(), "notifyCount",
                           [this](int count) { view_->diaryNotifyIcon()->setVisible(count > 0); }));
    hold(make<ValueHandle>(diaries_->user(), "pagesCount", [this](int count) {
        view_->diaryButtonContainer()->setScale(count > 0 ? 1 : 0);
    }));
    view_->diaryButton()->clicked.add(this, [this] { open_->call(); });

    bump_ = make<FlyAwayTargetDropAnimation>(view_->diaryButton());
    hold(make<SuspendedAnimatable>(clock_, bump_));
    targets_->add(this, [this](module::display::flyaway::IFlyAwayTargetRequest& request) {
        if (request.flyAwayDropTargetGroup() != model::diary::PageDropSourceInfo::TARGET) return;
        request.register_(this);
    });
}

}  // namespace view
